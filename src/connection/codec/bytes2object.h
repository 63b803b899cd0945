#pragma once

#include "connection/codec/saved_objects_map.h"
#include "runtime/core/error.h"
#include "runtime/data/value.h"

#include <cstddef>
#include <cstdint>
#include <functional>

namespace bg {

/// The form in which every value travels between client and game server: a version byte, one tagged
/// value that is compressed where that pays, and a checksum.
class Bytes2Object final {
 public:
  static constexpr std::uint8_t VERSION_NUM = 3;
  static constexpr std::uint8_t COMPRESSED_VERSION_NUM = 4;
  static constexpr std::size_t USE_ZLIB_AFTER_BYTES = 100;
  static constexpr std::int32_t MAX_STRING_LEN_TO_SEND_TO_JAVA = 200000;  ///< 16-bit units
  static constexpr std::size_t MAX_BYTES_NUM_TO_SEND_TO_JAVA = 400000;

  // What a peer can make us hold.
  static constexpr std::size_t MAX_INFLATED_BYTES = 32u << 20;
  static constexpr std::size_t MAX_VALUES = 200000;
  static constexpr int MAX_DEPTH = 200;

  /// The cache may be null. When this fails, it is as it was before.
  static Bytes object2ByteArray(const Value& o, const Ref<SavedObjectsMap>& map);
  static Value bytes2object(const Bytes& b, const Ref<SavedObjectsMap>& map);

  using OnRefused = std::function<void(const Error&)>;
  /// The same for what the connection receives: where a message within an envelope has an end but
  /// cannot be rebuilt, since a record in it refuses its content or it holds too much, null takes
  /// its place. Players can make the server pass on such messages.
  static Value bytes2object(const Bytes& b, const Ref<SavedObjectsMap>& map,
                            const OnRefused& onRefused);

  /// A longer text is cut, and says so.
  static Text limitStringForJava(const Text& str);
};

}  // namespace bg
