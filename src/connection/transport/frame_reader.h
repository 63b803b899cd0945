#pragma once

#include "runtime/core/text.h"
#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <string>

namespace bg {

/// Cuts what a server sends over a socket into frames: a marker, the length in four bytes, the
/// payload. The first byte of the stream tells whether it comes as it is or as Base64 text.
class FrameReader final {
 public:
  static constexpr std::uint8_t OBJECT_HEADER = 1;
  static constexpr std::uint8_t HEX_HEADER_STR = 'X';
  static constexpr std::size_t MAX_FRAME_BYTES = 8u << 20;

  void add(const Bytes& arrived);
  /// The next payload that is there whole, or null. An Error tells that the stream is no such
  /// stream, or broken; nothing more can be read from it then.
  Bytes next();

 private:
  enum class Mode { None, Binary, Text };

  Bytes waitForMore();

  Mode mode_ = Mode::None;
  bool isStream_ = true;  ///< the first byte was one that a game server sends
  std::string text_;      ///< of a group of four that is not whole yet
  std::vector<std::uint8_t> arrived_;
  std::size_t read_ = 0;
};

/// The payload as a frame.
Bytes frameOf(const Bytes& payload);

}  // namespace bg
