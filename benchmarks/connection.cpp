/*
 * Compares two ways of sending one match message and reading it back: the app's own byte encoding,
 * and JSON text compressed with zlib. Both start from stateMessage, and toJson translates it for
 * the second. Each benchmark times the whole round trip and reports its encoded size as "bytes",
 * so speed and size can be weighed together.
 */
#include "connection/codec/bytes2object.h"
#include "framework/records/serializable_class.h"
#include "protocol/catalogue.h"
#include "runtime/formats/compression.h"
#include "runtime/world/world.h"

#include <benchmark/benchmark.h>
#include <boost/json.hpp>

namespace bg {
namespace {

/// What both players of a match receive after a move.
MainMessages stateMessage() {
  // Twenty-four signed counts, one for each point of the board.
  auto points = List<Value>::make();
  for (const int count :
       {2, 0, 0, 0, 0, -5, 0, -3, 0, 0, 0, 5, -5, 0, 0, 0, 3, 0, 5, 0, 0, 0, 0, -2}) {
    points.add(count);
  }
  const Dict board{{"red_user_id", 123456}, {"green_user_id", 234567}, {"move_number", 17},
                   {"whosOn", "red"},       {"red_dice", 2},           {"green_dice", 4},
                   {"bar_red", 0},          {"bar_green", 1},          {"off_red", 0},
                   {"off_green", 3},        {"points", points}};
  const auto entry = [](const Value& key, const Value& value) {
    return ServerEntry{key, value, 123456, nullptr, 345678};
  };
  const API_GotStateChanged change{
      31,
      {entry("move", List<Value>{List<Value>{8, 4}, List<Value>{6, 4}}),
       entry("boardState", board)}};
  // The change is wrapped twice, as a record inside an API message and that inside the main
  // message, so the codec has nested records to handle.
  return {101, 77, 345678, 345600, {Record(TopGotApiMessage{1, Record(change)})}};
}

// Converts recursively. A kind without a case of its own is read as text.
boost::json::value toJson(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Null:
      return nullptr;
    case Value::Kind::Flag:
      return value.as<bool>();
    // Numbers go through a 32-bit integer, which suits the whole numbers in this message.
    case Value::Kind::Number:
      return value.as<std::int32_t>();
    case Value::Kind::List: {
      boost::json::array array;
      for (const Value& item : value.as<List<Value>>()) array.push_back(toJson(item));
      return array;
    }
    case Value::Kind::Dict: {
      boost::json::object object;
      for (const auto& [key, item] : value.as<Dict>()) {
        // The class name is left out at each level, so it adds nothing to the JSON size.
        if (key != SerializableClass::CLASS_NAME_FIELD) object[key] = toJson(item);
      }
      return object;
    }
    default:
      return boost::json::string(value.as<Text>());
  }
}

void stateAsValue(benchmark::State& state) {
  SystemClock clock;
  World world({clock});
  world.run([&] {
    const Value message = stateMessage();
    std::size_t size = 0;
    for (auto _ : state) {
      const Bytes buffer = Bytes2Object::object2ByteArray(message, nullptr);
      benchmark::DoNotOptimize(Bytes2Object::bytes2object(buffer, nullptr));
      size = buffer.size();
    }
    state.counters["bytes"] = static_cast<double>(size);
  });
}
BENCHMARK(stateAsValue);

void stateAsJsonWithZlib(benchmark::State& state) {
  SystemClock clock;
  World world({clock});
  world.run([&] {
    // Conversion to a JSON tree happens once, before the loop; what is timed is printing,
    // compressing, decompressing and parsing.
    const auto message = toJson(SerializableClass::serializable2Object(stateMessage()));
    std::size_t size = 0;
    for (auto _ : state) {
      const std::string text = boost::json::serialize(message);
      const auto stream =
          compress(std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
      const auto back = decompress(stream, 1u << 20);
      benchmark::DoNotOptimize(
          boost::json::parse({reinterpret_cast<const char*>(back.data()), back.size()}));
      // The compressed length is reported, not that of the text.
      size = stream.size();
    }
    state.counters["bytes"] = static_cast<double>(size);
  });
}
BENCHMARK(stateAsJsonWithZlib);

}  // namespace
}  // namespace bg
