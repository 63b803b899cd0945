/*
 * Turns bytes that arrive in arbitrary pieces into whole payloads, and wraps a payload as a frame
 * for the way out. add appends to one buffer, decoding Base64 first if the stream began with that
 * marker, and next cuts one frame from it per call. After each add, next has to be called until it
 * returns null, since one piece may complete several frames.
 */
#include "connection/transport/frame_reader.h"

#include "runtime/core/error.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/base64.h"

namespace bg {

namespace {

constexpr std::size_t HEADER_BYTES = 5;

// The length follows the marker byte, high byte first: 0, 0, 1, 2 gives 1 * 256 + 2 = 258.
std::uint32_t lengthIn(const std::uint8_t* header) {
  std::uint32_t length = 0;
  for (std::size_t i = 1; i < HEADER_BYTES; ++i) length = length << 8 | header[i];
  return length;
}

}  // namespace

void FrameReader::add(const Bytes& arrived) {
  std::string_view chars = charsOf(arrived);
  if (mode_ == Mode::None && !chars.empty()) {
    mode_ = chars[0] == HEX_HEADER_STR ? Mode::Text : Mode::Binary;
    if (mode_ == Mode::Text) chars.remove_prefix(1);
    // For a binary stream the first byte has to be the frame marker; otherwise next throws and
    // quotes what came instead.
    isStream_ = mode_ == Mode::Text || chars[0] == OBJECT_HEADER;
  }
  if (mode_ == Mode::Binary) {
    arrived_.insert(arrived_.end(), chars.begin(), chars.end());
    return;
  }
  text_ += chars;
  // Base64 is decoded in groups of four characters: of 10 characters, 8 are decoded now and 2 wait
  // for the next arrival.
  const std::size_t whole = text_.size() / 4 * 4;
  const Bytes bytes = base64Bytes(std::string_view(text_).substr(0, whole));
  arrived_.insert(arrived_.end(), bytes.begin(), bytes.end());
  text_.erase(0, whole);
}

Bytes FrameReader::next() {
  if (!isStream_) {
    constexpr std::size_t SHOWN = 100;
    const auto size = std::min(SHOWN, arrived_.size());
    throw Error("No frames come, but: " +
                validText({reinterpret_cast<const char*>(arrived_.data()), size}));
  }
  const std::size_t left = arrived_.size() - read_;
  if (left <= HEADER_BYTES) return waitForMore();
  const std::uint8_t* header = arrived_.data() + read_;
  if (header[0] != OBJECT_HEADER) {
    throw Error("arrivedBytes Must start with OBJECT_HEADER, not " + std::to_string(header[0]));
  }
  const std::uint32_t length = lengthIn(header);
  // Tested before waiting for the payload, so a broken length fails at once instead of gathering
  // bytes without end.
  if (length > MAX_FRAME_BYTES) {
    throw Error("Illegal frame length=" + std::to_string(static_cast<std::int32_t>(length)));
  }
  if (left < HEADER_BYTES + length) return waitForMore();
  read_ += HEADER_BYTES + length;
  const std::uint8_t* payload = header + HEADER_BYTES;
  return Bytes(std::vector<std::uint8_t>(payload, payload + length));
}

// Bytes already read are erased only here, so several frames from one arrival cost a single move
// of the buffer.
Bytes FrameReader::waitForMore() {
  arrived_.erase(arrived_.begin(), arrived_.begin() + static_cast<std::ptrdiff_t>(read_));
  read_ = 0;
  return nullptr;
}

Bytes frameOf(const Bytes& payload) {
  const auto length = static_cast<std::uint32_t>(payload.size());
  std::vector<std::uint8_t> frame;
  frame.reserve(HEADER_BYTES + payload.size());
  frame.push_back(FrameReader::OBJECT_HEADER);
  for (int shift = 24; shift >= 0; shift -= 8) {
    frame.push_back(static_cast<std::uint8_t>(length >> shift));
  }
  frame.insert(frame.end(), payload.begin(), payload.end());
  return Bytes(std::move(frame));
}

}  // namespace bg
