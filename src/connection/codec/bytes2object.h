#pragma once

#include "connection/codec/saved_objects_map.h"
#include "runtime/core/error.h"
#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>
#include <functional>

namespace bg {

/// The wire format of every value between client and game server: a version byte, one tagged value
/// (compressed if that is shorter), and a checksum.
class Bytes2Object final {
 public:
  static constexpr std::uint8_t VERSION_NUM = 3;
  static constexpr std::uint8_t COMPRESSED_VERSION_NUM = 4;
  static constexpr std::size_t USE_ZLIB_AFTER_BYTES = 100;
  static constexpr std::int32_t MAX_STRING_LEN_TO_SEND_TO_JAVA = 200000;  ///< 16-bit units
  static constexpr std::size_t MAX_BYTES_NUM_TO_SEND_TO_JAVA = 400000;

  // Limits on what a peer can make us allocate.
  static constexpr std::size_t MAX_INFLATED_BYTES = 32u << 20;
  static constexpr std::size_t MAX_VALUES = 200000;
  static constexpr int MAX_DEPTH = 200;

  /// The cache may be null. On failure it is left unchanged.
  static Bytes object2ByteArray(const Value& o, const Ref<SavedObjectsMap>& map);
  static Value bytes2object(const Bytes& b, const Ref<SavedObjectsMap>& map);
  /// The size before compression of a value that lies so deep in a message. Throws when it cannot
  /// be encoded there.
  static std::size_t encodedSize(const Value& o, int depth);

  using OnRefused = std::function<void(const Error&)>;
  /// The same for received data. A message in an envelope that is delimited but cannot be rebuilt
  /// (a record refuses its content, or it is too large) becomes null, since other players can make
  /// the server relay such messages.
  static Value bytes2object(const Bytes& b, const Ref<SavedObjectsMap>& map,
                            const OnRefused& onRefused);

  /// Truncates a longer text and marks it as truncated.
  static Text limitStringForJava(const Text& str);
};

}  // namespace bg
