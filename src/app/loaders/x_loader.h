#pragma once

#include "runtime/data/list.h"
#include "runtime/display/display_object.h"
#include "runtime/network/http.h"
#include "runtime/tween/frame_clock.h"

#include <cstdint>

namespace bg {

/// Why a load has failed.
struct ErrorEvent final : Event {
  ErrorEvent(const char* type, Text why) : Event(type), text(std::move(why)) {}
  const Text text;
};

/// Loads one picture or drawing: from memory, from the device, or from its address, which is asked
/// twice.
///
///     loader_ = make<XLoader>();
///     loader_->listen(XLoader::COMPLETE, {this, &Avatar::loaded});
///     loader_->load(url);
///
/// It goes on when nobody holds it, so that the next one finds the file.
class XLoader final : public EventDispatcher {
 public:
  static constexpr const char* COMPLETE = "complete";
  static constexpr const char* ERROR = "error";  ///< as an ErrorEvent

  /// Ends the load that runs. What it tells comes in a later step.
  void load(const Text& url);
  /// Nobody hears of the load any more.
  void close();

  const Text& originalURL() const { return originalURL_; }
  /// A Bitmap, or a drawing as a Clip; the receiver's own. Null until it is complete.
  const Ref<DisplayObject>& content() const { return content_; }
  /// The same, for a loader that outlives its content.
  Ref<DisplayObject> takeContent() { return std::exchange(content_, nullptr); }

 private:
  void fetch();
  void got(const HttpAnswer& answer);
  void decode();
  void failed(const Text& why);

  Text originalURL_;
  Text url_;                  // that is asked now
  std::int32_t fetches_ = 0;  // in this load
  Bytes bytes_;
  Ref<DisplayObject> content_;
  Ref<HttpCall> call_;
  Pending decoding_;
};

}  // namespace bg
