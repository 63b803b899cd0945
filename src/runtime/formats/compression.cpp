/*
 * Packs and unpacks whole zlib streams in memory. Compression sizes its output in advance, while
 * decompression grows its buffer round by round up to the caller's limit. Once zlib is
 * initialised, a unique_ptr on the local z_stream frees its inner state, also when an exception
 * leaves the function.
 */
#include "runtime/formats/compression.h"

#include <zlib.h>

#include <algorithm>
#include <memory>

namespace bg {

namespace {

/// Uses a window no larger than the data: for small data, setting up a large one dominates the
/// cost.
int windowFor(std::size_t size) {
  // For 1000 bytes, 512 is too small and 1024 suffices, which gives 10 bits; the range is 9 to 15.
  int bits = 9;
  while (bits < MAX_WBITS && std::size_t{1} << bits < size) ++bits;
  return bits;
}

}  // namespace

std::vector<std::uint8_t> compress(std::span<const std::uint8_t> bytes) {
  const int window = windowFor(bytes.size());
  z_stream state{};
  if (deflateInit2(&state, Z_DEFAULT_COMPRESSION, Z_DEFLATED, window, std::min(window - 6, 8),
                   Z_DEFAULT_STRATEGY) != Z_OK) {
    throw Error("Out of memory for compression");
  }
  const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&state, &deflateEnd);
  // Room for the worst case, so that one Z_FINISH call can write the whole stream.
  std::vector<std::uint8_t> stream(deflateBound(&state, bytes.size()));
  state.next_in = const_cast<Bytef*>(bytes.data());
  state.avail_in = static_cast<uInt>(bytes.size());
  state.next_out = stream.data();
  state.avail_out = static_cast<uInt>(stream.size());
  deflate(&state, Z_FINISH);
  stream.resize(state.total_out);
  return stream;
}

std::vector<std::uint8_t> decompress(std::span<const std::uint8_t> stream, std::size_t limit) {
  z_stream state{};
  if (inflateInit(&state) != Z_OK) throw Error("Out of memory for decompression");
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&state, &inflateEnd);
  state.next_in = const_cast<Bytef*>(stream.data());
  state.avail_in = static_cast<uInt>(stream.size());

  std::vector<std::uint8_t> bytes(std::min(limit, stream.size() * 4 + 64));
  while (true) {
    state.next_out = bytes.data() + state.total_out;
    state.avail_out = static_cast<uInt>(bytes.size() - state.total_out);
    const int result = inflate(&state, Z_NO_FLUSH);
    if (result == Z_STREAM_END) break;
    // Z_OK with room left over means that the input ended before the stream did.
    if (result != Z_OK || state.avail_out > 0) throw Error("Broken zlib stream");
    if (bytes.size() == limit) throw Error("A zlib stream holds too much");
    // A 10-byte stream with a limit of 1000 gets 104, 416 and then 1000 bytes.
    bytes.resize(std::min(limit, bytes.size() * 4));
  }
  if (state.avail_in > 0) throw Error("Bytes left behind a zlib stream");
  bytes.resize(state.total_out);
  return bytes;
}

}  // namespace bg
