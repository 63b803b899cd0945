#pragma once

#include "runtime/core/event.h"
#include "runtime/data/list.h"

#include <filesystem>
#include <string>
#include <string_view>

namespace bg {

struct HttpAnswer;

/// A piece of music or an effect: an MP3, Ogg, FLAC or WAV file. World::sound() plays it.
class Recording final : public EventDispatcher {
 public:
  /// The download has succeeded or failed.
  static constexpr const char* LOADED = "loaded";

  /// The name is used in error messages.
  Recording(std::string name, Bytes file) : name_(std::move(name)), file_(std::move(file)) {}
  static Ref<Recording> ofFile(const std::filesystem::path& path);
  /// Starts the download at once.
  static Ref<Recording> ofAddress(std::string_view url);

  const std::string& name() const { return name_; }
  /// Null until a valid file has arrived.
  const Bytes& file() const { return file_; }
  /// Whether there is a file, and it can be decoded.
  bool isPlayable() const;

  /// Downloads the file if it is missing; dispatches LOADED in a later step.
  void fetch();

 private:
  void got(const HttpAnswer& answer);

  std::string name_;  // the address, where there is one
  Bytes file_;
  bool fetching_ = false;
};

}  // namespace bg
