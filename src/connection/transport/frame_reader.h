#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <string>

namespace bg {

/// Splits a server's socket stream into frames: a marker, a four-byte length, the payload. The
/// first byte tells whether the stream is binary or Base64.
class FrameReader final {
 public:
  static constexpr std::uint8_t OBJECT_HEADER = 1;
  static constexpr std::uint8_t HEX_HEADER_STR = 'X';
  static constexpr std::size_t MAX_FRAME_BYTES = 8u << 20;

  void add(const Bytes& arrived);
  /// The next complete payload, or null. Throws when the stream is invalid or broken; it cannot be
  /// read further then.
  Bytes next();

 private:
  enum class Mode { None, Binary, Text };

  Bytes waitForMore();

  Mode mode_ = Mode::None;
  bool isStream_ = true;  ///< the first byte was valid for a game server
  std::string text_;      ///< an incomplete Base64 group
  std::vector<std::uint8_t> arrived_;
  std::size_t read_ = 0;
};

/// The payload as a frame.
Bytes frameOf(const Bytes& payload);

}  // namespace bg
