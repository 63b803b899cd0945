#pragma once

#include "runtime/data/list.h"
#include "runtime/display/display_object.h"
#include "runtime/network/http.h"
#include "runtime/tween/frame_clock.h"

#include <cstdint>

namespace bg {

/// The reason why a load failed.
struct ErrorEvent final : Event {
  ErrorEvent(const char* type, Text why) : Event(type), text(std::move(why)) {}
  const Text text;
};

/// Loads one picture or drawing: from memory, from the device, or from its address with one retry.
///
///     loader_ = make<XLoader>();
///     loader_->listen(XLoader::COMPLETE, {this, &Avatar::loaded});
///     loader_->load(url);
///
/// A load completes even if the loader is dropped, so that the file gets cached.
class XLoader final : public EventDispatcher {
 public:
  static constexpr const char* PROGRESS = "progress";  ///< more of the file has arrived
  static constexpr const char* COMPLETE = "complete";
  static constexpr const char* ERROR = "error";  ///< as an ErrorEvent

  /// One that is awaited does not queue behind other art: the player cannot go on without it.
  explicit XLoader(bool isAwaited = false) : isAwaited_(isAwaited) {}

  /// Cancels the current load. Events come in a later step.
  void load(const Text& url);
  /// Cancels the load; no event follows.
  void close();

  const Text& originalURL() const { return originalURL_; }
  /// A Bitmap, or a Clip for a drawing; the caller may keep it. Null until the load is complete.
  const Ref<DisplayObject>& content() const { return content_; }
  /// The same, for a loader that outlives its content.
  Ref<DisplayObject> takeContent() { return std::exchange(content_, nullptr); }

 private:
  void fetch();
  void got(const HttpAnswer& answer);
  void decode();
  void failed(const Text& why);

  const bool isAwaited_;
  Text originalURL_;
  Text url_;                  // the address being loaded
  std::int32_t fetches_ = 0;  // requests made for this load
  Bytes bytes_;
  Ref<DisplayObject> content_;
  Ref<HttpCall> call_;
  Pending decoding_;
};

}  // namespace bg
