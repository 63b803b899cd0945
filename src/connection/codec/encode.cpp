/*
 * Turns a value into the buffer that is sent: a version byte, the value and a checksum. An Encoder
 * walks the value recursively, with a put overload for each kind of content, and asks the map
 * whether a text can go out as a number. A long result is compressed if that makes it shorter, and
 * only then gets its checksum. Encoding changes the map as texts are counted and numbered, so it
 * runs inside a Draft that takes the changes back if the buffer is never finished.
 */
#include "connection/codec/bytes2object.h"
#include "connection/codec/compression_statistics.h"
#include "connection/codec/wire.h"
#include "framework/errors/assertions.h"
#include "framework/records/qdrjson.h"
#include "framework/records/serializable_class.h"
#include "runtime/formats/compression.h"

#include <bit>

namespace bg {

namespace {

/// Writes one value after the version byte.
class Encoder {
 public:
  explicit Encoder(const Ref<SavedObjectsMap>& map, int depth = 0) : map_(map), depth_(depth) {
    bytes_.reserve(512);
    bytes_.push_back(Bytes2Object::VERSION_NUM);
  }

  void write(const Value& value) {
    if (++depth_ > Bytes2Object::MAX_DEPTH) throw Error("Nested too deeply to be sent");
    std::visit([this](const auto& held) { put(held); }, value.data());
    --depth_;
  }

  std::vector<std::uint8_t> take() { return std::move(bytes_); }

 private:
  void put(std::monostate) { tag(EnumObjectType::HD_NULL); }
  void put(bool flag) { tag(flag ? EnumObjectType::HD_TRUE : EnumObjectType::HD_FALSE); }
  void put(double number) {
    // Whole numbers take the integer forms: 7.0 is sent as one byte, 7.5 as a tag and eight bytes.
    if (isInteger(number)) return compact(static_cast<std::int32_t>(number));
    tag(EnumObjectType::HD_Double);
    bigEndian(std::bit_cast<std::uint64_t>(number));
  }

  void put(const Text& text) {
    if (text.isNull()) return tag(EnumObjectType::HD_NULL);
    if (text.size() < Bytes2Object::MAX_STRING_LEN_TO_SEND_TO_JAVA) return putCut(text);
    // The cut comes before the cache, so the map numbers exactly the text that the peer receives.
    putCut(Bytes2Object::limitStringForJava(text));
  }

  void putCut(const Text& text) {
    if (const auto saved = map_ ? map_->write(text) : std::nullopt) {
      tag(saved->isSaved ? EnumObjectType::HD_SAVED_OBJECT : EnumObjectType::HD_DO_SAVE_OBJECT);
      compact(saved->id);
      // A text that has just got its number goes on below, because the peer needs the text behind
      // the number to record the pair. Later uses end here with the number alone.
      if (saved->isSaved) return;
    }
    tag(EnumObjectType::HD_STRING);
    counted(text);
  }

  void put(const Bytes& bytes) {
    tag(EnumObjectType::HD_BYTE_ARRAY);
    counted(bytes.items());
  }

  void put(const List<Value>& values) {
    tag(EnumObjectType::HD_ARRAY);
    count(values.size());
    for (const Value& value : values) write(value);
  }

  void put(const Dict& object) {
    tag(EnumObjectType::HD_Object);
    count(object.size());
    for (const auto& [key, value] : object) {
      put(key);
      write(value);
    }
  }

  void put(const Record& record) {
    const RecordType& type = record.type();
    if (type.id == 0) return put(SerializableClass::toObject(record));
    tag(EnumObjectType::HD_MY_CLASS);
    compact(type.id);
    for (const Field& field : type.fields()) write(field.get(record.data()));
  }

  void put(EnumMember member) {
    const std::int32_t type = wireNumber(*member.type);
    if (type < 0) refuse(member);
    tag(EnumObjectType::HD_MY_ENUM);
    compact(type);
    compact(member.ordinal);
  }

  void put(Date date) { refuse(date); }
  void put(const Ref<Object>& object) { refuse(object); }
  [[noreturn]] static void refuse(const Value& value) {
    throw Error("Illegal type for object=" + QDRJSON::logText(value));
  }

  void tag(EnumObjectType::Member type) { bytes_.push_back(static_cast<std::uint8_t>(type)); }

  void count(std::size_t number) { compact(static_cast<std::int32_t>(number)); }

  template <class Characters>
  void counted(const Characters& characters) {
    count(characters.size());
    bytes_.insert(bytes_.end(), characters.begin(), characters.end());
  }

  /// An integer in the shortest of its four forms.
  void compact(std::int32_t number) {
    // 100 is a single byte, and 101 is HD_Byte with 0x65. 200 would turn into -56 in 8 bits, so it
    // takes HD_Short with 0x00 0xC8, and 40000 needs HD_INT.
    if (number >= SMALL_MIN && number <= SMALL_MAX) {
      bytes_.push_back(static_cast<std::uint8_t>(number + SMALL_START));
    } else if (number == static_cast<std::int8_t>(number)) {
      tag(EnumObjectType::HD_Byte);
      bigEndian(static_cast<std::uint8_t>(number));
    } else if (number == static_cast<std::int16_t>(number)) {
      tag(EnumObjectType::HD_Short);
      bigEndian(static_cast<std::uint16_t>(number));
    } else {
      tag(EnumObjectType::HD_INT);
      bigEndian(static_cast<std::uint32_t>(number));
    }
  }

  template <class Number>
  void bigEndian(Number number) {
    for (int shift = 8 * (sizeof(Number) - 1); shift >= 0; shift -= 8) {
      bytes_.push_back(static_cast<std::uint8_t>(number >> shift));
    }
  }

  // Only a reference, so the caller's Ref has to outlive the encoder; a temporary passed to the
  // constructor would dangle.
  const Ref<SavedObjectsMap>& map_;
  std::vector<std::uint8_t> bytes_;
  int depth_;
};

/// Compresses the value after the version byte if that makes it shorter.
void shorten(std::vector<std::uint8_t>& buffer) {
  CompressionStatistics& totals = compressionTotals->compressStat;
  const CompressionTime time(totals);
  const std::span<const std::uint8_t> value(buffer.begin() + 1, buffer.end());
  const std::vector<std::uint8_t> stream = compress(value);
  // The time is counted even if the attempt is dropped here, the sizes only if the stream is used.
  if (stream.size() >= value.size()) return;
  totals.add(value.size(), stream.size());
  buffer.assign(1, Bytes2Object::COMPRESSED_VERSION_NUM);
  buffer.insert(buffer.end(), stream.begin(), stream.end());
}

}  // namespace

Bytes Bytes2Object::object2ByteArray(const Value& o, const Ref<SavedObjectsMap>& map) {
  SavedObjectsMap::Draft draft(map);
  Encoder encoder(map);
  encoder.write(o);
  std::vector<std::uint8_t> buffer = encoder.take();
  if (buffer.size() > USE_ZLIB_AFTER_BYTES) shorten(buffer);
  buffer.push_back(checksum({buffer.begin() + 1, buffer.end()}));
  if (buffer.size() > MAX_BYTES_NUM_TO_SEND_TO_JAVA) {
    constexpr std::size_t SHOWN = 10000;
    throw Error("Create an byteArray that is bigger than MAX_BYTES_NUM_TO_SEND_TO_JAVA! object=" +
                fromUnits(toUnits(QDRJSON::logText(o)).substr(0, SHOWN)));
  }
  // Reached only when the buffer is complete. After an earlier exception, the draft's destructor
  // undoes the counts and numbers given here.
  draft.keep();
  return Bytes(std::move(buffer));
}

// Measures a value without counting or numbering its texts, since there is no map. The size
// includes the version byte, but neither the checksum nor a gain from compression. The given depth
// is added to the value's own nesting, so the limit applies as it does to a value inside others.
std::size_t Bytes2Object::encodedSize(const Value& o, int depth) {
  const Ref<SavedObjectsMap> noMap;
  Encoder encoder(noMap, depth);
  encoder.write(o);
  return encoder.take().size();
}

Text Bytes2Object::limitStringForJava(const Text& str) {
  return StaticFunctions::cutString(str, MAX_STRING_LEN_TO_SEND_TO_JAVA);
}

}  // namespace bg
