#pragma once

#include "runtime/data/list.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace bg {

/// Decodes a sound file incrementally, from an offset to its end, with repetitions.
class SoundStream {
 public:
  /// An Error names the sound when it cannot be decoded.
  SoundStream(Bytes file, const std::string& name, std::int64_t start, std::int32_t repeats);
  ~SoundStream();
  SoundStream(SoundStream&&) noexcept;
  SoundStream& operator=(SoundStream&&) noexcept;

  /// The total duration, repetitions included.
  std::int64_t milliseconds() const;
  int channels() const;
  int rate() const;

  /// Skips that much of the total duration. Call it before the first read().
  void skip(std::int64_t milliseconds);
  /// The next interleaved samples; empty at the end.
  std::vector<float> read(std::int64_t milliseconds);

 private:
  struct File;
  bool nextRound();

  std::unique_ptr<File> file_;
  std::int64_t start_;  // in samples of one channel
  std::int32_t repeats_;
  bool heard_ = false;  // whether this repetition has produced samples
};

}  // namespace bg
