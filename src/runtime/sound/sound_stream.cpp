/*
 * Decodes a sound file held in memory into samples, from an offset and with repetitions. The
 * constructor opens the bytes through File's callbacks and turns the offset into frames; read()
 * then draws frames and has nextRound() return to the offset whenever a round is used up. skip()
 * moves ahead as if that time had been played. Callers count in milliseconds, the stream in
 * frames, which hold one sample per channel.
 */
#include "runtime/sound/sound_stream.h"

#include "runtime/core/error.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>

namespace bg {

namespace {

// A header that claims a longer duration is broken.
constexpr sf_count_t LONGEST = 24 * 3600;  // seconds
constexpr int HIGHEST_RATE = 192000;

}  // namespace

/// The bytes as a virtual file for libsndfile.
struct SoundStream::File {
  explicit File(Bytes file) : bytes(std::move(file)) {}
  ~File() { sf_close(sound); }

  bool open() {
    SF_VIRTUAL_IO io{};
    io.get_filelen = [](void* self) { return of(self).size(); };
    io.seek = [](sf_count_t offset, int whence, void* self) {
      return of(self).seek(offset, whence);
    };
    io.read = [](void* into, sf_count_t count, void* self) { return of(self).read(into, count); };
    io.write = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; };
    io.tell = [](void* self) { return of(self).place; };
    // libsndfile keeps this pointer for its callbacks, so a File must not move while it is open.
    // SoundStream holds it by unique_ptr and can itself be moved.
    sound = sf_open_virtual(&io, SFM_READ, &info, this);
    // The rate is checked before it serves as a divisor.
    return sound != nullptr && info.samplerate > 0 && info.samplerate <= HIGHEST_RATE &&
           info.frames >= 0 && info.frames / info.samplerate < LONGEST;
  }

  static File& of(void* self) { return *static_cast<File*>(self); }
  sf_count_t size() const { return static_cast<sf_count_t>(bytes.size()); }
  sf_count_t seek(sf_count_t offset, int whence) {
    const sf_count_t from = whence == SEEK_CUR ? place : whence == SEEK_END ? size() : 0;
    // Keeping the place between 0 and the size means that read() never computes a negative
    // remainder.
    return place = std::clamp<sf_count_t>(from + offset, 0, size());
  }
  sf_count_t read(void* into, sf_count_t count) {
    const sf_count_t taken = std::clamp<sf_count_t>(count, 0, size() - place);
    if (taken > 0) std::memcpy(into, bytes.items().data() + place, static_cast<std::size_t>(taken));
    place += taken;
    return taken;
  }

  Bytes bytes;
  sf_count_t place = 0;
  SF_INFO info{};
  SNDFILE* sound = nullptr;
};

SoundStream::SoundStream(Bytes file, const std::string& name, std::int64_t start,
                         std::int32_t repeats)
    : file_(std::make_unique<File>(std::move(file))), repeats_(std::max(repeats, 0)) {
  if (!file_->open()) throw Error("Cannot play " + name + ": " + sf_strerror(file_->sound));
  if (channels() > 2) throw Error("Cannot play " + name + ": it has more than two channels");
  // Clamped before the multiplication, which therefore cannot overflow. 500 ms at 44100 Hz give
  // frame 22050; an offset past the end leaves an empty round.
  start_ = std::clamp<std::int64_t>(start, 0, LONGEST * 1000) * rate() / 1000;
  start_ = std::min(start_, file_->info.frames);
  sf_seek(file_->sound, start_, SEEK_SET);
}

SoundStream::~SoundStream() = default;
SoundStream::SoundStream(SoundStream&&) noexcept = default;
SoundStream& SoundStream::operator=(SoundStream&&) noexcept = default;

std::int64_t SoundStream::milliseconds() const {
  // 66150 frames at 44100 Hz last 1500 ms, and with 2 repeats 4500 ms. Adding 1.0 rather than 1
  // avoids overflow at the highest count.
  const double round = static_cast<double>(file_->info.frames - start_) * 1000 / rate();
  return static_cast<std::int64_t>(round * (repeats_ + 1.0));
}
int SoundStream::channels() const {
  return file_->info.channels;
}
int SoundStream::rate() const {
  return file_->info.samplerate;
}

// Counts from the offset, not from the current place, so it suits a stream that has not been read
// yet. With rounds of 1000 frames and 2 repeats, skipping 2500 uses up both repeats and lands 500
// frames into the last round; skipping 5000 lands at its end.
void SoundStream::skip(std::int64_t milliseconds) {
  const std::int64_t round = file_->info.frames - start_;
  if (round <= 0) return;
  const std::int64_t skipped = milliseconds * rate() / 1000;
  const std::int64_t rounds = std::min<std::int64_t>(skipped / round, repeats_);
  repeats_ -= static_cast<std::int32_t>(rounds);
  sf_seek(file_->sound, start_ + std::min(skipped - rounds * round, round), SEEK_SET);
  heard_ = true;
}

std::vector<float> SoundStream::read(std::int64_t milliseconds) {
  const sf_count_t wanted = milliseconds * rate() / 1000;
  std::vector<float> samples(static_cast<std::size_t>(wanted * channels()));
  sf_count_t done = 0;
  // One call can span several rounds. The result is shorter than asked only when the stream ends,
  // and empty when nothing was left.
  while (done < wanted) {
    const sf_count_t count =
        sf_readf_float(file_->sound, samples.data() + done * channels(), wanted - done);
    if (count == 0 && !nextRound()) break;
    if (count > 0) heard_ = true;
    done += count;
  }
  samples.resize(static_cast<std::size_t>(done * channels()));
  return samples;
}

// A round that gave no frames ends the stream; otherwise an empty one would be repeated until the
// count ran out. A failed seek ends it too.
bool SoundStream::nextRound() {
  if (repeats_ == 0 || !heard_) return false;
  --repeats_;
  heard_ = false;
  return sf_seek(file_->sound, start_, SEEK_SET) == start_;
}

}  // namespace bg
