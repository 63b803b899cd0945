#pragma once

#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace bg {

/// Decodes a sound file bit by bit, from an offset to its end, as many times as asked.
class SoundStream {
 public:
  /// An Error names the sound when it cannot be decoded.
  SoundStream(Bytes file, const std::string& name, std::int64_t start, std::int32_t repeats);
  ~SoundStream();
  SoundStream(SoundStream&&) noexcept;
  SoundStream& operator=(SoundStream&&) noexcept;

  /// How long all rounds take.
  std::int64_t milliseconds() const;
  int channels() const;
  int rate() const;

  /// The next samples of all channels in turn; none at the end.
  std::vector<float> read(std::int64_t milliseconds);

 private:
  struct File;
  bool nextRound();

  std::unique_ptr<File> file_;
  std::int64_t start_;  // in samples of one channel
  std::int32_t repeats_;
  bool heard_ = false;  // anything, in this round
};

}  // namespace bg
