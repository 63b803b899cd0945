/*
 * Plays sounds through OpenAL by keeping a short queue of decoded buffers on one source per sound.
 * Speakers::feed() calls Voice::feed() on each listed voice, which frees the buffers already
 * heard, decodes at most one more piece and restarts a source that ran dry. A voice that returns
 * false leaves the list. Sources need the context, so the list is cleared before the context is
 * destroyed.
 */
#include "runtime/sound/speakers.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>

namespace bg {

namespace {

constexpr int PIECE = 500;  // milliseconds
// At most 4 pieces of 500 ms, or 2 seconds, are queued.
constexpr int PIECES_AHEAD = 4;
constexpr float LOUDEST = 16;

/// Calls a function of the extension ALC_SOFT_pause_device, if there is one.
void callIfPresent(ALCdevice* device, const char* function) {
  const auto address = reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, function));
  if (address != nullptr) address(device);
}

}  // namespace

Voice::Voice(SoundStream stream, double volume) : stream_(std::move(stream)) {
  alGenSources(1, &source_);
  stopped_ = source_ == 0;  // more than the device can mix
  // OpenAL's default maximum gain is 1, which would cap louder volumes.
  alSourcef(source_, AL_MAX_GAIN, LOUDEST);
  setVolume(volume);
  feed();
}

Voice::~Voice() {
  // Stopping marks the queued buffers as processed, so feed() can unqueue and delete them before
  // the source goes.
  stop();
  feed();
  alDeleteSources(1, &source_);
}

void Voice::setVolume(double volume) {
  alSourcef(source_, AL_GAIN, std::clamp(static_cast<float>(volume), 0.0f, LOUDEST));
}

void Voice::stop() {
  stopped_ = true;
  alSourceStop(source_);
}

void Voice::finish() {
  // Each call adds at most one piece, so this fills the queue. Samples left after that mean a long
  // rest, which is cut off.
  for (int i = 0; i < PIECES_AHEAD; ++i) feed();
  if (!stream_.read(PIECE).empty()) stop();
}

bool Voice::feed() {
  ALint state = AL_INITIAL;
  alGetSourcei(source_, AL_SOURCE_STATE, &state);
  ALint heard = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &heard);
  for (; heard > 0; --heard, --queued_) {
    ALuint piece = 0;
    alSourceUnqueueBuffers(source_, 1, &piece);
    alDeleteBuffers(1, &piece);
  }
  if (stopped_) return false;

  const auto samples = queued_ < PIECES_AHEAD ? stream_.read(PIECE) : std::vector<float>();
  if (!samples.empty()) {
    ALuint piece = 0;
    alGenBuffers(1, &piece);
    // OpenAL copies the samples, so the vector may end with this call.
    alBufferData(piece, stream_.channels() == 1 ? AL_FORMAT_MONO_FLOAT32 : AL_FORMAT_STEREO_FLOAT32,
                 samples.data(), static_cast<ALsizei>(samples.size() * sizeof(float)),
                 stream_.rate());
    alSourceQueueBuffers(source_, 1, &piece);
    ++queued_;
  }
  // The source also stops on a buffer underrun.
  if (state != AL_PLAYING) alSourcePlay(source_);
  // A fully decoded stream still counts as playing while pieces are queued.
  return queued_ > 0;
}

std::unique_ptr<Speakers> Speakers::open() {
  ALCdevice* device = alcOpenDevice(nullptr);
  if (device == nullptr) return nullptr;
  ALCcontext* context = alcCreateContext(device, nullptr);
  if (context == nullptr) {
    alcCloseDevice(device);
    return nullptr;
  }
  alcMakeContextCurrent(context);
  return std::make_unique<Speakers>(device, context);
}

Speakers::~Speakers() {
  voices_.clear();
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(context_);
  alcCloseDevice(device_);
}

bool Speakers::areConnected() const {
  // Stays true if the device does not know the query.
  ALCint connected = ALC_TRUE;
  alcGetIntegerv(device_, ALC_CONNECTED, 1, &connected);
  return connected != ALC_FALSE;
}

void Speakers::pause() {
  voices_.clear();
  callIfPresent(device_, "alcDevicePauseSOFT");
}

void Speakers::resume() {
  callIfPresent(device_, "alcDeviceResumeSOFT");
}

void Speakers::setVolume(double volume) {
  alListenerf(AL_GAIN, static_cast<float>(volume));
}

std::shared_ptr<Voice> Speakers::play(SoundStream stream, double volume) {
  // The list shares ownership, so the sound plays on if the caller drops its pointer.
  return voices_.emplace_back(std::make_shared<Voice>(std::move(stream), volume));
}

bool Speakers::feed() {
  std::erase_if(voices_, [](const auto& voice) { return !voice->feed(); });
  return !voices_.empty();
}

}  // namespace bg
