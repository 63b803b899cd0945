#pragma once

#include "app/i_disposable.h"
#include "runtime/display/container.h"
#include "runtime/display/text_field.h"
#include "runtime/tween/delayed_call.h"
#include "runtime/value.h"

#include <string_view>

namespace bg {

class PopupManager;

/// A panel in front of a screen. Its art is drawn around its middle; a PopupManager shows it, once,
/// and disposes it when it closes.
///
///     class OpponentLeftPopup final : public Popup {
///      public:
///       OpponentLeftPopup() : Popup(Factory::getInstance()->getAssets()->newOpponentLeftPopup())
///       {} void init() override { setText({{"title", I18n::getVar("OPPONENT LEFT")}}); }
///     };
class Popup : public Container, public IDisposable {
 public:
  explicit Popup(const Ref<Container>& asset, const Text& withType = "");

  /// The tag by which others find it, one of PopupType's or any other.
  Text type;
  /// For whoever derives from it.
  Dict options = Dict::make();

  /// Called once, when it is on the screen. It may close itself there.
  virtual void init() {}
  /// Lets it close by itself; the seconds count from now, not from when it is shown.
  void setTime(double seconds);
  /// Closes it, if it shows.
  void removeMyself();
  /// Called when the player taps beside it, where it was shown with that wish.
  virtual void onClickBackground() {}
  /// Lets go of all that it holds. Whoever overrides it calls this one as well.
  void dispose() override;

  // The art's text fields, by name. What is missing is left out.

  Ref<TextField> getField(std::string_view name) const;
  void setFontSize(std::string_view name, double size);
  /// Texts that are too long are made smaller.
  void setText(const Dict& texts);

  /// The manager that shows it; null before and after.
  Ref<PopupManager> msm() const { return msm_.lock(); }
  void setManager(const Ref<PopupManager>& manager) { msm_ = manager; }

 protected:
  const Ref<Container>& asset() const { return asset_; }
  /// Shows other art in place of this one.
  void setAsset(const Ref<Container>& asset);
  bool isDisposed() const { return isDisposed_; }

 private:
  Ref<Container> asset_;
  Weak<PopupManager> msm_;
  Pending closing_;
  bool isDisposed_ = false;
};

}  // namespace bg
