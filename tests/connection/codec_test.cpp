/*
 * Checks that values and their bytes turn into each other as the server expects, and that bad
 * input ends in an Error or a dropped message. A file of test vectors drives the main test: built
 * makes a value from its notation, play writes and reads it, fail expects an Error, and stream
 * feeds a FrameReader chunk by chunk. The steps of one vector share a SavedObjectsMap, so they
 * must run in order. Several other tests make payloads by hand, and bufferOf puts the version and
 * the sum around them.
 */
#include "connection/codec/bytes2object.h"
#include "connection/transport/frame_reader.h"
#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"
#include "protocol/catalogue.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/compression.h"
#include "runtime/formats/json.h"
#include "tests/support/long_runs.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

#include <bit>
#include <charconv>
#include <fstream>

namespace bg {
namespace {

using ::testing::HasSubstr;

/// A record that is no message, as the room framework has it.
struct TableInfo {
  Text autoMatch;
  Stake minStakes;
  bool isSentInvitation = false;
};
FIELDS(TableInfo, autoMatch, minStakes, isSentInvitation)

Bytes fromHex(std::string_view hex) {
  // Two digits make one byte, so a single digit left over at the end is ignored.
  std::vector<std::uint8_t> bytes(hex.size() / 2);
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    std::from_chars(hex.data() + 2 * i, hex.data() + 2 * i + 2, bytes[i], 16);
  }
  return Bytes(std::move(bytes));
}

std::string toHex(const Bytes& bytes) {
  std::string hex;
  for (const std::uint8_t byte : bytes) {
    hex += "0123456789ABCDEF"[byte >> 4];
    hex += "0123456789ABCDEF"[byte & 15];
  }
  return hex;
}

/// `size` incompressible bytes.
Bytes noise(std::size_t size) {
  std::vector<std::uint8_t> bytes(size);
  std::uint32_t x = 1;
  for (std::uint8_t& byte : bytes) {
    // A linear congruential generator with a fixed start, so the bytes are the same in each run.
    // The first state is 1103527590, and shifted right by 16 bits its low byte is 0xC6. The higher
    // bits are used because the low bits of such a generator repeat after a few steps.
    x = (x * 1103515245u + 12345u) & 0x7FFFFFFFu;
    byte = static_cast<std::uint8_t>(x >> 16);
  }
  return Bytes(std::move(bytes));
}

/// Parses a value in the vectors' notation: a list that starts with its kind.
Value built(const Value& told) {
  const auto parts = told.as<List<Value>>();
  const auto kind = parts[0].as<Text>();
  if (kind == "null") return {};
  if (kind == "bool" || kind == "int") return parts[1];
  if (kind == "double") {
    std::uint64_t bits = 0;
    // The hex digits give the bits of the double with the highest byte first: 3FF0000000000000 is
    // 1.0.
    for (const std::uint8_t byte : fromHex(parts[1].as<Text>())) bits = bits << 8 | byte;
    return std::bit_cast<double>(bits);
  }
  if (kind == "text") {
    std::string text;
    for (std::size_t i = 1; i < parts.size(); ++i) {
      // A number repeats the text before it and counts the copy that is already there. ["text",
      // "ab", 3] adds "ab" once for the text and then 3 - 1 = 2 times for the number, which gives
      // "ababab".
      const auto times = parts[i].isNumber() ? parts[i].as<std::int32_t>() - 1 : 1;
      const auto piece = parts[parts[i].isNumber() ? i - 1 : i].as<Text>();
      for (int left = times; left > 0; --left) text += piece;
    }
    return text;
  }
  if (kind == "bytes") return fromHex(parts[1].as<Text>());
  if (kind == "noise") return noise(static_cast<std::size_t>(parts[1].as<std::int32_t>()));
  if (kind == "enum") {
    for (const EnumType* type :
         {&EnumPlayType::enumType(), &EnumOperationAnswer::enumType(), &EnumSupervisor::enumType(),
          &EnumMatchOver::enumType(), &EnumSeverity::enumType(), &EnumGameKind::enumType(),
          &EnumObjectType::enumType()}) {
      if (type->name == parts[1].as<Text>()) return type->find(parts[2].as<Text>());
    }
  }
  if (kind == "list") {
    auto values = List<Value>::make();
    for (std::size_t i = 1; i < parts.size(); ++i) values.add(built(parts[i]));
    return values;
  }
  Dict fields = Dict::make();
  // The fields are pairs of a name and a value in the same notation. They start at index 1 for an
  // object. For a record they start at index 2, because its class name stands at index 1.
  const std::size_t first = kind == "object" ? 1 : 2;
  for (std::size_t i = first; i < parts.size(); ++i) {
    fields.set(parts[i][0].as<Text>(), built(parts[i][1]));
  }
  if (kind == "object") return fields;
  // The nested values have already been built by the recursion above, so only this one level is
  // left to turn into a record.
  fields.set(SerializableClass::CLASS_NAME_FIELD, parts[1]);
  return SerializableClass::shallowDeserialize(fields);
}

/// Values with their exact bytes, and malformed input.
std::vector<Value> vectors() {
  std::vector<Value> lines;
  std::ifstream file("tests/connection/wire.jsonl");
  for (std::string line; std::getline(file, line);) lines.push_back(parseJson(line));
  return lines;
}

/// A buffer around any payload, as a peer might make it.
Bytes bufferOf(std::vector<std::uint8_t> payload, bool isCompressed = false) {
  // Compression comes first because the sum is the XOR of the bytes as they are sent. The version
  // is put in front only after the sum is taken, so it does not count: a payload of 1 and 2 has
  // the sum 3.
  if (isCompressed) payload = compress(payload);
  std::uint8_t sum = 0;
  for (const std::uint8_t byte : payload) sum ^= byte;
  payload.insert(payload.begin(),
                 isCompressed ? Bytes2Object::COMPRESSED_VERSION_NUM : Bytes2Object::VERSION_NUM);
  payload.push_back(sum);
  return Bytes(std::move(payload));
}

class Codec : public WorldTest {
 protected:
  Codec() {
    Catalogue::registerAll();
    // TableInfo is registered here in addition to the catalogue, so that buffers can name it as a
    // class.
    SerializableClass::registerAll<TableInfo>();
  }

  // Runs one step of a vector. A value from the client is first written and compared with the
  // expected buffer, and then our own bytes are read back. For other steps the given buffer is
  // read. The result must equal `back` if the step has it, otherwise the value itself. A step that
  // has `fails` goes to fail instead.
  static void play(const Value& step, const Ref<SavedObjectsMap>& map) {
    const Value value = step["value"].isNull() ? Value() : built(step["value"]);
    if (!step["fails"].isNull()) return fail(step, value, map);
    Bytes buffer = fromHex(step["buffer"].as<Text>());
    if (step["from"] == Value("client")) {
      const Bytes written = Bytes2Object::object2ByteArray(value, map);
      // A step with `keys` is not compared byte by byte, but its bytes must still read back to the
      // right value.
      if (step["keys"].isNull()) expectSame(written, buffer);
      buffer = written;
    }
    const Value read = Bytes2Object::bytes2object(buffer, map);
    EXPECT_TRUE(read == (step["back"].isNull() ? value : built(step["back"])))
        << QDRJSON::stringify(read).substr(0, 500);
  }

  // Without a buffer the writing has to fail, with one the reading. The error must contain the
  // text in `says`, so that a failure for another reason does not pass.
  static void fail(const Value& step, const Value& value, const Ref<SavedObjectsMap>& map) {
    try {
      if (step["buffer"].isNull()) {
        Bytes2Object::object2ByteArray(value, map);
      } else {
        Bytes2Object::bytes2object(fromHex(step["buffer"].as<Text>()), map);
      }
      ADD_FAILURE() << "It did not fail";
    } catch (const Error& error) {
      EXPECT_THAT(error.message(), HasSubstr(step["says"].as<Text>()));
    }
  }

  static void expectSame(const Bytes& ours, const Bytes& theirs) {
    if (theirs.first() != Bytes2Object::COMPRESSED_VERSION_NUM) {
      EXPECT_EQ(toHex(ours), toHex(theirs));
      return;
    }
    // Two compressors may pack the same data into different bytes, so only the inflated payloads
    // are compared. The span leaves out the version in front and the sum at the end, which are not
    // compressed.
    const auto inflated = [](const Bytes& buffer) {
      return decompress(std::span(buffer.items()).subspan(1, buffer.size() - 2), 1u << 20);
    };
    EXPECT_EQ(ours.first(), theirs.first());
    EXPECT_TRUE(inflated(ours) == inflated(theirs));
  }

  // payloads[i] lists the frames that are complete once chunk i has been added, which may be none.
  // After them the reader must return null until more bytes come.
  static void stream(const Value& line) {
    FrameReader reader;
    const auto chunks = line["chunks"].as<List<Text>>();
    const auto payloads = line["payloads"].as<List<Value>>();
    for (std::size_t i = 0; i < chunks.size(); ++i) {
      reader.add(fromHex(chunks[i]));
      // Chunks beyond the list of payloads are those at which the reader must throw.
      if (i >= payloads.size()) {
        EXPECT_THROW(reader.next(), Error);
        continue;
      }
      for (const Value& payload : payloads[i].as<List<Value>>()) {
        const Bytes next = reader.next();
        ASSERT_FALSE(next.isNull());
        EXPECT_EQ(toHex(next), payload.as<Text>());
      }
      EXPECT_TRUE(reader.next().isNull());
    }
  }
};

TEST_F(Codec, AgreesWithTheServer) {
  const std::vector<Value> lines = vectors();
  // A vector file that cannot be opened gives no lines, and the loop below would then pass without
  // checking anything.
  ASSERT_GT(lines.size(), 100u);
  for (const Value& line : lines) {
    SCOPED_TRACE(line["name"].as<Text>());
    if (!line["chunks"].isNull()) {
      stream(line);
      continue;
    }
    // A line that has a `cache` entry runs without a map. For the others one map serves all steps,
    // since a later step may refer to a text that an earlier one saved.
    const bool isCached = line["cache"].isNull();
    const auto map = isCached ? make<SavedObjectsMap>() : nullptr;
    for (const Value& step : line["steps"].as<List<Value>>()) play(step, map);
  }
}

TEST_F(Codec, RollsBackTheCacheForUnsentData) {
  const auto map = make<SavedObjectsMap>();
  // The date cannot be written, so the call fails after the repeated text has already gone through
  // the map. The peer never gets that buffer. If the map kept its notes, the next buffer could
  // refer to a text the peer does not know.
  const List<Value> unsendable{"seeds", "seeds", "seeds", "seeds", Date{1}};
  EXPECT_THROW(Bytes2Object::object2ByteArray(unsendable, map), Error);
  EXPECT_EQ(toHex(Bytes2Object::object2ByteArray(List<Value>{"seeds", "seeds", "seeds"}, map)),
            "030A1601187365656473011873656564730F45011873656564732B");
}

TEST_F(Codec, DropsOnlyTheMessageThatIsBroken) {
  // One message names an unknown class, the other a known class with a number where autoMatch
  // needs a text. As plain dicts both can be written, and they fail only when they are read.
  const Dict broken{{SerializableClass::CLASS_NAME_FIELD, "NoSuchRecord"}};
  const Dict halfBroken{{SerializableClass::CLASS_NAME_FIELD, "TableInfo"}, {"autoMatch", 1}};
  const auto chat = [](const Value& line) {
    return Record(TopGotApiMessage{1, Record(Got_chat{.chat_line = line})});
  };
  const MainMessages envelope{.seqNum = 7,
                              .msgs = {chat("a"), chat(broken), chat(halfBroken),
                                       Record(TopAliveMessage{}), chat("saved")}};
  const Bytes buffer = Bytes2Object::object2ByteArray(envelope, nullptr);
  EXPECT_THROW(Bytes2Object::bytes2object(buffer, nullptr), Error);

  int refused = 0;
  const auto read = Bytes2Object::bytes2object(buffer, nullptr, [&](const Error&) { ++refused; })
                        .as<Record>()
                        .as<MainMessages>();
  // With a handler each broken message is reported and leaves a null in its place. The list keeps
  // its size of 5, and the messages after the broken ones are still read correctly.
  EXPECT_EQ(refused, 2);
  EXPECT_EQ(read.seqNum, 7);
  ASSERT_EQ(read.msgs.size(), 5u);
  EXPECT_TRUE(read.msgs[1].isNull() && read.msgs[2].isNull());
  EXPECT_TRUE(Value(read.msgs[4]) == Value(envelope.msgs[4]));

  // The handler helps only with single messages: an error in the envelope itself still throws,
  // even when a handler is given.
  const Bytes numberedByText = bufferOf({12, 2, 0xAD, 1, 20, 'a', 19, 19, 19, 10, 20, 0});
  EXPECT_THROW(Bytes2Object::bytes2object(numberedByText, nullptr, [](const Error&) {}), Error);
}

TEST_F(Codec, SkipsInvalidValuesRelayedFromPeers) {
  std::vector<std::uint8_t> deep;
  for (int i = 0; i < 100000; ++i) deep.insert(deep.end(), {10, 20});
  deep.push_back(0);
  std::vector<std::uint8_t> many(200007);
  const std::vector<std::uint8_t> size{10, 4, 0, 3, 0x0D, 0x42};  // 200002
  std::copy(size.begin(), size.end(), many.begin());
  // The first 6 bytes are the header, and the size in it is 3 * 65536 + 0x0D42 = 200002. One byte
  // less and two zeros more make 200008 bytes, which leaves exactly 200002 after the header.
  many.pop_back();
  many.insert(many.end(), 2, 0);
  const std::vector<std::uint8_t> unknownEnumeration{13, 27, 19};

  for (const auto& value : {deep, many, unknownEnumeration}) {
    // An envelope of two messages: a list of a saved text and that value, and TopAliveMessage.
    std::vector<std::uint8_t> envelope{12, 2,  0xAD, 19, 19, 19, 19,  10,  21,
                                       10, 21, 15,   30, 1,  22, 'a', 'b', 'c'};
    // The bad value stands between a saved text and the next message. The reader must find its
    // exact end, or TopAliveMessage behind it could not be read.
    envelope.insert(envelope.end(), value.begin(), value.end());
    envelope.insert(envelope.end(), {12, 2, 0xAE});
    const auto map = make<SavedObjectsMap>();
    int refused = 0;
    const auto read =
        Bytes2Object::bytes2object(bufferOf(envelope), map, [&](const Error&) { ++refused; })
            .as<Record>()
            .as<MainMessages>();
    EXPECT_EQ(refused, 1);
    ASSERT_EQ(read.msgs.size(), 2u);
    EXPECT_TRUE(read.msgs[1].is<TopAliveMessage>());
    // The text came with the refused message but must stay in the map, because the peer has saved
    // it too and may refer to it later.
    EXPECT_EQ(map->translate(11), "abc");
  }
}

TEST_F(Codec, GivesListsThatCanOnlyBeRead) {
  const Got_stored_user_data data{.user_id = 1, .pairs = {StringEntry{"a", List<Value>{1}}}};
  const auto read =
      Bytes2Object::bytes2object(Bytes2Object::object2ByteArray(data, nullptr), nullptr)
          .as<Record>()
          .as<Got_stored_user_data>();
  // The copy is not const, so add compiles, and the Error shows that the list itself refuses the
  // change. The same holds for a list nested in a pair.
  EXPECT_THROW(List(read.pairs).add({}), Error);
  EXPECT_THROW(read.pairs[0].value.as<List<Value>>().add(2), Error);
}

TEST_F(Codec, LimitsAllocationsCausedByAPeer) {
  const auto map = make<SavedObjectsMap>();
  // Payloads are compressed by default: these repeat themselves, so a small buffer from a peer
  // could otherwise demand a lot of memory.
  const auto refuse = [&](const std::vector<std::uint8_t>& payload, bool isCompressed = true) {
    EXPECT_THROW(Bytes2Object::bytes2object(bufferOf(payload, isCompressed), map), Error);
  };
  std::vector<std::uint8_t> nested;
  for (int i = 0; i < 100000; ++i) nested.insert(nested.end(), {10, 20});
  refuse(nested);

  std::vector<std::uint8_t> nulls(200005);
  const std::vector<std::uint8_t> manyItems{10, 4, 0, 3, 0x0D, 0x40};  // 200000 of them
  std::copy(manyItems.begin(), manyItems.end(), nulls.begin());
  refuse(nulls);

  // Inflated, this is a single byte more than 32 MiB.
  refuse(std::vector<std::uint8_t>((32u << 20) + 1));

  const std::string text(100000, 'a');
  // The bytes 0xFF, 0x4C are -180 as a signed 16-bit number, the id under which the text is saved
  // here. Each use takes 4 bytes, so a payload of 4 + 4 * 1000 = 4004 bytes would stand for 100
  // million characters.
  map->read(text, -180);
  std::vector<std::uint8_t> uses{10, 3, 0x03, 0xE8};  // a thousand times the saved text
  for (int i = 0; i < 1000; ++i) uses.insert(uses.end(), {14, 3, 0xFF, 0x4C});
  refuse(uses);
}

TEST_F(Codec, MakesAValueOrAnErrorOfAnyFrame) {
  const int FRAMES = runSize(5000, 1000000);
  std::vector<std::vector<std::uint8_t>> payloads;
  for (const Value& line : vectors()) {
    // Only first steps that succeed are taken, since a later step may need a map filled by the
    // steps before it.
    if (line["steps"].isNull() || !line["steps"][0]["fails"].isNull()) continue;
    const Bytes buffer = fromHex(line["steps"][0]["buffer"].as<Text>());
    if (buffer.size() > 2000) continue;
    // The version and the sum are cut off, because bufferOf makes new ones after the changes. A
    // changed frame is thus never refused just for a wrong sum.
    payloads.emplace_back(buffer.begin() + 1, buffer.end() - 1);
    if (buffer.first() != Bytes2Object::COMPRESSED_VERSION_NUM) continue;
    // The inflated form is added too, so that changes also reach the values inside and do not
    // merely break the compression.
    payloads.push_back(decompress(payloads.back(), 1u << 20));
  }
  // The fixed seed makes a failing frame come back in the next run.
  Random random(1);
  const auto below = [&](std::size_t limit) {
    return static_cast<std::size_t>(random.below(static_cast<std::int32_t>(limit)));
  };
  int values = 0;
  for (int i = 0; i < FRAMES; ++i) {
    std::vector<std::uint8_t> payload = payloads[below(payloads.size())];
    for (std::size_t changes = below(4); changes > 0; --changes) {
      // Up to three bytes are changed. About half of the new values are below 20, the others may
      // be any byte.
      payload[below(payload.size())] = static_cast<std::uint8_t>(below(random.below(2) ? 256 : 20));
    }
    // One frame in four is cut to a random length of at least one byte, or keeps its full length.
    if (random.below(4) == 0) payload.resize(1 + below(payload.size()));
    try {
      Bytes2Object::bytes2object(bufferOf(payload, random.below(8) == 0), make<SavedObjectsMap>(),
                                 [](const Error&) {});
      ++values;
    } catch (const Error& error) {
      ASSERT_FALSE(error.message().empty());
    }
  }
  // Both outcomes must occur, or the changes were too harsh or too mild to test anything. With
  // 5000 frames, more than 250 must give a value and at least one an error.
  EXPECT_GT(values, FRAMES / 20);
  EXPECT_LT(values, FRAMES);
}

}  // namespace
}  // namespace bg
