/*
 * Obtains sound files from disk or by download, and keeps a downloaded one only if it can be
 * decoded.
 */
#include "runtime/sound/recording.h"

#include "runtime/network/http.h"
#include "runtime/sound/sound_stream.h"

#include <fstream>
#include <iterator>

namespace bg {

Ref<Recording> Recording::ofFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw Error("There is no sound " + path.string());
  return make<Recording>(path.string(), Bytes({std::istreambuf_iterator<char>(file), {}}));
}

Ref<Recording> Recording::ofAddress(std::string_view url) {
  const auto recording = make<Recording>(std::string(url), nullptr);
  recording->fetch();
  return recording;
}

bool Recording::isPlayable() const {
  if (!file_) return false;
  try {
    // Opening a temporary stream is the test: its constructor throws when it cannot play the file.
    SoundStream(file_, name_, 0, 0);
    return true;
  } catch (const Error&) {
    return false;
  }
}

void Recording::fetch() {
  if (fetching_) return;
  fetching_ = true;
  HttpRequest{.url = name_, .mayQueue = true}.send({this, &Recording::got});
}

void Recording::got(const HttpAnswer& answer) {
  fetching_ = false;
  if (answer.failure.isNull() && answer.status == 200) file_ = answer.body;
  // Also drops an answer with status 200 that is no sound. LOADED follows in either case, so
  // listeners have to check file().
  if (!isPlayable()) file_ = nullptr;
  dispatch(Event(LOADED));
}

}  // namespace bg
