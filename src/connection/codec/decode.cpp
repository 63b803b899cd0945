/*
 * Turns a received buffer back into a value, as the counterpart of the encoder. The version byte
 * and the checksum are checked first, a compressed payload is inflated, and one Decoder then reads
 * from front to back, each function consuming its bytes from a shared remainder. Counters for
 * depth, values and text limit what a small buffer can make us allocate. With a handler for
 * refused messages, an envelope is read message by message, so that a bad one is reported and
 * skipped while the string cache stays in step with the peer.
 */
#include "connection/codec/bytes2object.h"
#include "connection/codec/compression_statistics.h"
#include "connection/codec/wire.h"
#include "framework/errors/assertions.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/serializable_class.h"
#include "framework/texts.h"
#include "protocol/catalogue.h"
#include "runtime/formats/compression.h"

#include <algorithm>
#include <bit>

namespace bg {

namespace {

/// Reads one value.
class Decoder {
 public:
  Decoder(std::span<const std::uint8_t> bytes, const Ref<SavedObjectsMap>& map)
      : rest_(bytes), map_(map) {}

  // Nested values come back through here, so depth_ is the current nesting. An exception leaves it
  // raised, which readOrPassOver repairs by restoring its copy.
  Value read() {
    if (++depth_ > Bytes2Object::MAX_DEPTH) throw Error("Nested too deeply");
    const Value value = readBehind(integer<std::uint8_t>());
    --depth_;
    return value;
  }

  /// Reads an envelope, isolating failures of single messages.
  Value readEnvelope(const Bytes2Object::OnRefused& onRefused) {
    const RecordType& envelope = recordType<MainMessages>();
    const Record record = envelope.make();
    integer<std::uint8_t>();
    compact();
    // The fields before the last are read strictly: an error in one of them refuses the whole
    // buffer. The last one must be msgs, whose elements are read one at a time below.
    for (const Field& field : envelope.fields().first(envelope.fields().size() - 1)) {
      field.set(record.data(), read());
    }
    auto& messages = record.as<MainMessages>().msgs;
    if (integer<std::uint8_t>() != EnumObjectType::HD_ARRAY) throw Error("msgs must be an array");
    messages = List<Record>::make();
    for (std::size_t left = values(count(1)); left > 0; --left) {
      // A refused message leaves a null in its place, so the list keeps the length and the
      // positions that the peer sent.
      messages.add(readOrPassOver(onRefused));
    }
    messages.freeze();
    return record;
  }

  // Looks at the front through a second decoder, so this one consumes nothing. That decoder needs
  // no map, since only a tag and an integer are read.
  bool isEnvelope() const {
    Decoder ahead(rest_, nullptr);
    return ahead.integer<std::uint8_t>() == EnumObjectType::HD_MY_CLASS &&
           ahead.compact() == recordType<MainMessages>().id;
  }

  bool isAtEnd() const { return rest_.empty(); }

 private:
  Record readOrPassOver(const Bytes2Object::OnRefused& onRefused) {
    // The copy holds the position and the counters, so what a refused message used up is given
    // back before the next one. The map is shared, not copied: passOver records the numbered texts
    // of the refused message again, which replaces them under the same numbers.
    const Decoder before = *this;
    try {
      return read().as<Record>();
    } catch (const Error& error) {
      Decoder past(before.rest_, map_);
      // If the bytes can't even be skipped, the error leaves this catch block and the whole buffer
      // fails, since the start of the next message is unknown.
      past.passOver();
      *this = before;
      rest_ = past.rest_;
      onRefused(error);
      return nullptr;
    }
  }

  /// Skips a value of any depth and size. Only the texts that the peer has numbered are kept, since
  /// later values may refer to them.
  void passOver() {
    // Counts the values still to skip instead of recursing, so nested arrays cost no stack. For an
    // array of two strings, left goes from 1 to 3 at the array, then to 2, 1 and 0 as the array
    // and each string are done.
    for (std::size_t left = 1; left > 0; --left) {
      const auto tag = integer<std::uint8_t>();
      switch (tag) {
        case EnumObjectType::HD_STRING:
        case EnumObjectType::HD_BYTE_ARRAY:
          take(count(1));
          break;
        case EnumObjectType::HD_ARRAY:
          left += count(1);
          break;
        case EnumObjectType::HD_Object:
          left += 2 * count(2);
          break;
        case EnumObjectType::HD_MY_CLASS:
          left += Catalogue::type(compact()).fields().size();
          break;
        case EnumObjectType::HD_MY_ENUM:
          compact();
          compact();
          break;
        case EnumObjectType::HD_SAVED_OBJECT:
          translated();
          break;
        default:
          readBehind(tag);
      }
    }
  }

  Value readBehind(std::uint8_t tag) {
    switch (tag) {
      case EnumObjectType::HD_NULL:
        return {};
      case EnumObjectType::HD_STRING:
        return held(validText(characters()));
      case EnumObjectType::HD_Float:
        return std::bit_cast<float>(integer<std::uint32_t>());
      case EnumObjectType::HD_Double:
        return std::bit_cast<double>(integer<std::uint64_t>());
      case EnumObjectType::HD_TRUE:
        return true;
      case EnumObjectType::HD_FALSE:
        return false;
      case EnumObjectType::HD_BYTE_ARRAY: {
        const auto bytes = take(count(1));
        return Bytes(std::vector<std::uint8_t>(bytes.begin(), bytes.end()));
      }
      case EnumObjectType::HD_ARRAY:
        return readList();
      case EnumObjectType::HD_Object:
        return readObject();
      case EnumObjectType::HD_MY_CLASS:
        return readMessage(Catalogue::type(compact()));
      case EnumObjectType::HD_MY_ENUM:
        return readMember();
      case EnumObjectType::HD_SAVED_OBJECT:
        return held(translated());
      case EnumObjectType::HD_DO_SAVE_OBJECT:
        return readSaved();
      default:
        return compactBehind(tag);
    }
  }

  Value readList() {
    std::vector<Value> items;
    const std::size_t size = values(count(1));
    items.reserve(size);
    while (items.size() < size) items.push_back(read());
    return List<Value>(std::move(items)).freeze();
  }

  Value readObject() {
    Dict object = Dict::make();
    for (std::size_t left = values(2 * count(2)); left > 0; left -= 2) {
      // The key is read in a statement of its own, because C++ doesn't fix the order in which the
      // arguments of a call are evaluated.
      const Value key = read();
      object.set(StaticFunctions::textOf(key), read());
    }
    return SerializableClass::shallowDeserialize(object);
  }

  // Fields carry no names on the wire, so both ends must agree on their order and their number.
  Value readMessage(const RecordType& type) {
    const Record record = type.make();
    values(type.fields().size());
    for (const Field& field : type.fields()) field.set(record.data(), read());
    return type.finish == nullptr ? Value(record) : type.finish(record.data());
  }

  Value readMember() {
    const std::int32_t number = compact();
    const std::int32_t ordinal = compact();
    const EnumType* type = enumerationOf(number);
    if (type == nullptr) throw Error("getEnums: illegal type=" + std::to_string(number));
    // An ordinal beyond the known names yields an empty value rather than an error: with three
    // names, 0 to 2 give a member and 3 gives none.
    if (ordinal < 0 || ordinal >= std::ssize(type->names)) return {};
    return EnumMember{type, ordinal};
  }

  Value readSaved() {
    const std::int32_t id = compact();
    const Value value = read();
    if (!value.isText()) {
      throw Error("Vexel currently only supports saving Strings! got object=" +
                  RT3_vs_RT2::getClassName(value));
    }
    if (map_) map_->read(value.as<Text>(), id);
    return value;
  }

  const Text& translated() {
    StaticFunctions::assert_(bool(map_), "map was null and we had HD_SAVED_OBJECT");
    return map_->translate(compact());
  }

  /// Counts a cached text against the limit: it is short on the wire, but each use is a copy.
  Text held(Text text) {
    textBytes_ += text.size();
    if (textBytes_ > Bytes2Object::MAX_INFLATED_BYTES) throw Error("Too much text");
    return text;
  }

  std::string_view characters() {
    const auto bytes = take(count(1));
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
  }

  /// Reads an element count, checked against the minimum size of an element.
  std::size_t count(std::size_t smallest) {
    const std::int32_t number = compact();
    // The length is checked before anything is allocated for it. With 9 bytes left and entries of
    // at least 2 bytes, at most 4 entries are accepted.
    if (number < 0 || static_cast<std::size_t>(number) > rest_.size() / smallest) {
      throw Error("Illegal length=" + std::to_string(number));
    }
    return static_cast<std::size_t>(number);
  }

  /// Counts further values against the limit before they are allocated.
  std::size_t values(std::size_t size) {
    values_ += size;
    if (values_ > Bytes2Object::MAX_VALUES) throw Error("Too many values");
    return size;
  }

  std::int32_t compact() { return compactBehind(integer<std::uint8_t>()); }

  std::int32_t compactBehind(std::uint8_t tag) {
    // The cast to the signed type of the same width restores the sign: HD_Byte with 0xF6 is -10,
    // and HD_Short with 0xFF38 is -200.
    if (tag == EnumObjectType::HD_Byte) return static_cast<std::int8_t>(integer<std::uint8_t>());
    if (tag == EnumObjectType::HD_Short) return static_cast<std::int16_t>(integer<std::uint16_t>());
    if (tag == EnumObjectType::HD_INT) return static_cast<std::int32_t>(integer<std::uint32_t>());
    const std::int32_t small = tag - SMALL_START;
    if (small < SMALL_MIN || small > SMALL_MAX) {
      throw Error("Illegal code in readObject=" + std::to_string(static_cast<std::int8_t>(tag)));
    }
    return small;
  }

  template <class Number>
  Number integer() {
    Number number = 0;
    for (const std::uint8_t byte : take(sizeof(Number))) {
      number = static_cast<Number>(std::uint64_t{number} << 8 | byte);
    }
    return number;
  }

  std::span<const std::uint8_t> take(std::size_t size) {
    if (size > rest_.size()) throw Error("The data ends within a value");
    const auto taken = rest_.first(size);
    rest_ = rest_.subspan(size);
    return taken;
  }

  std::span<const std::uint8_t> rest_;
  Ref<SavedObjectsMap> map_;
  std::size_t values_ = 0;
  std::size_t textBytes_ = 0;
  int depth_ = 0;
};

/// The bytes for the log, if they are few. Compressed buffers are useless there, and the
/// handshake's answer holds a secret.
Text shown(const Bytes& b) {
  constexpr std::size_t FEW = 1000;
  // The class tag and the message's id, in the form that the encoder gives to an id that needs
  // HD_Byte, such as 101 to 127. One match anywhere hides the whole buffer.
  constexpr std::uint8_t HANDSHAKE[] = {
      EnumObjectType::HD_MY_CLASS, EnumObjectType::HD_Byte,
      static_cast<std::uint8_t>(messageId(Tag<TopGotConnected>()))};
  const bool isSecret =
      std::search(b.begin(), b.end(), std::begin(HANDSHAKE), std::end(HANDSHAKE)) != b.end();
  if (isSecret || b.size() > FEW || b.first() == Bytes2Object::COMPRESSED_VERSION_NUM) {
    return "(" + std::to_string(b.size()) + " bytes)";
  }
  return RT3_vs_RT2::byteArr2Str(b);
}

std::span<const std::uint8_t> payloadOf(const Bytes& b) {
  if (b.size() < 2) throw Error("A buffer of " + std::to_string(b.size()) + " bytes");
  const std::uint8_t version = b.first();
  StaticFunctions::assert_(
      version == Bytes2Object::VERSION_NUM || version == Bytes2Object::COMPRESSED_VERSION_NUM,
      "Header=" + std::to_string(version) +
          " must be either VERSION_NUM=3 or COMPRESSED_VERSION_NUM=4");
  // Leaves out the version byte in front and the checksum at the end, so a buffer of 5 bytes has a
  // payload of 3. The checksum covers the payload as it was sent, so it is verified before
  // inflating.
  const auto payload = std::span(b.items()).subspan(1, b.size() - 2);
  const std::uint8_t expected = checksum(payload);
  if (expected != b.last()) {
    ErrorLog::log("expectedCheckSum=", expected, "givenCheckSum=", b.last(), "arr=", shown(b));
    StaticFunctions::assert_(false,
                             "Bytes2Object, expectedCheckSum and givenCheckSum are not equal");
  }
  return payload;
}

std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> payload) {
  CompressionStatistics& totals = compressionTotals->uncompressStat;
  const CompressionTime time(totals);
  std::vector<std::uint8_t> bytes = decompress(payload, Bytes2Object::MAX_INFLATED_BYTES);
  // The encoder keeps a compressed form only if it is shorter, and the peer is held to the same
  // rule.
  StaticFunctions::assert_(bytes.size() > payload.size(), "Uncompress didn't make it shorter");
  totals.add(bytes.size(), payload.size());
  return bytes;
}

}  // namespace

Value Bytes2Object::bytes2object(const Bytes& b, const Ref<SavedObjectsMap>& map) {
  return bytes2object(b, map, {});
}

Value Bytes2Object::bytes2object(const Bytes& b, const Ref<SavedObjectsMap>& map,
                                 const OnRefused& onRefused) {
  std::span<const std::uint8_t> payload = payloadOf(b);
  std::vector<std::uint8_t> held;
  // held owns the inflated bytes while payload and the decoder only look into them, so it has to
  // live until decoding is done.
  if (b.first() == COMPRESSED_VERSION_NUM) payload = held = inflated(payload);

  Decoder decoder(payload, map);
  const Value value =
      onRefused && decoder.isEnvelope() ? decoder.readEnvelope(onRefused) : decoder.read();
  if (!decoder.isAtEnd()) throw Error("We didn't read the entire ByteArray, b=" + shown(b));
  return value;
}

}  // namespace bg
