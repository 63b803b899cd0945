#pragma once

#include "app/i_disposable.h"
#include "app/widgets/sprite_wrapper.h"
#include "framework/logs/logger.h"
#include "runtime/display/clip.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/text/text_field.h"

#include <string_view>

namespace bg {

/// The base of all buttons: art whose frames show the state, and a label that is kept across
/// frames.
class ArtButton : public SpriteWrapper, public IDisposable {
 public:
  /// Null when the art has no field "label".
  Text label() const;
  /// A label that is too long is shrunk, and never grows back.
  void setLabel(const Text& label);
  void setFontSize(double size);
  virtual Ref<TextField> getTextField() const { return asset_->child<TextField>("label"); }

  /// Lets a finger hit this much around the art as well. The button measures as before.
  void growHitArea(double left, double right, double along);

  bool enabled() const { return enabled_; }
  bool takesTaps() const override { return enabled_; }
  const Ref<Clip>& getAsset() const { return asset_; }
  /// It no longer reacts to the pointer; a disabled one still swallows clicks.
  void dispose() override;

 protected:
  ArtButton(const Ref<Clip>& asset, const Text& name);

  /// Receives pointer events before any other listener.
  virtual void pointed(PointerEvent& event) = 0;
  /// Logs a click and returns whether it counts. A disabled button stops the event.
  bool takesClick(PointerEvent& click, Logger& log, const Text& label);
  void show(std::string_view frame);

  static constexpr const char* CLICK_SOUND = "bg_mouse_click";
  static constexpr const char* OVER_SOUND = "bg_mouse_over";
  static void playSound(const char* sound);

  bool enabled_ = true;
  Text labelStr_;  // null until it is set

 private:
  void heard(PointerEvent& event);

  Ref<Clip> asset_;
  bool isDisposed_ = false;
};

}  // namespace bg
