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
  /// It has arrived, or will not.
  static constexpr const char* LOADED = "loaded";

  /// The name is for errors.
  Recording(std::string name, Bytes file) : name_(std::move(name)), file_(std::move(file)) {}
  static Ref<Recording> ofFile(const std::filesystem::path& path);
  /// Fetches it right away.
  static Ref<Recording> ofAddress(std::string_view url);

  const std::string& name() const { return name_; }
  /// Null while it has not arrived, also when something else came in its place.
  const Bytes& file() const { return file_; }
  /// Whether there is a file, and it can be decoded.
  bool isPlayable() const;

  /// Fetches one that has an address and is not there; tells LOADED in a later step.
  void fetch();

 private:
  void got(const HttpAnswer& answer);

  std::string name_;  // the address, where there is one
  Bytes file_;
  bool fetching_ = false;
};

}  // namespace bg
