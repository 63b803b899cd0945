#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "runtime/data/value.h"
#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

#include <string>
#include <string_view>

namespace bg {

class PopupManager;

/// A panel in front of a screen, with its art drawn around 0,0. A PopupManager shows it, and
/// disposes it when it closes. It wires its art through `ui` in `init()`; LowOnCoinsPopup is the
/// model to copy. A popup may be kept and shown again, and is then wired anew.
class Popup : public Container, public IDisposable {
 public:
  explicit Popup(const Ref<Container>& asset, const Text& withType = "");

  /// The tag by which the popup is found: a PopupType or any other text.
  Text type;
  /// Free for use by subclasses.
  Dict options = Dict::make();

  /// Called at each showing, when it is on the screen. It may close itself there.
  virtual void init() {}
  /// Closes the popup after `seconds`, counted from this call rather than from its showing.
  void setTime(double seconds);
  /// Closes the popup, if it is showing.
  void removeMyself();
  /// Called on a tap on the dim background, if it was shown with `closeOnClickBackground`.
  virtual void onClickBackground() {}
  /// Undoes the wiring. An override must call this one as well.
  void dispose() override;

  // Text fields of the art, by name. Missing fields are ignored.

  Ref<TextField> getField(std::string_view name) const;
  void setFontSize(std::string_view name, double size);
  /// Texts that are too long are shrunk.
  void setText(const Dict& texts);

  /// The manager that shows it; null while it is not showing.
  Ref<PopupManager> msm() const { return msm_.lock(); }
  void setManager(const Ref<PopupManager>& manager);

  /// The scale at which all of its art fits the page when it stands at `place`. It depends on the
  /// drawings alone, not on what they hide or lists contain.
  double fittingScale(Point place = {}) const;
  /// Puts it there at that scale. Call this when art was added while it shows: to the popup itself,
  /// since what is added to a drawing does not change that one's box.
  void fit(Point place = {});
  /// Lets it grow to that scale in the middle of the page.
  void popIn();
  bool isPoppingIn() const { return !popIn_.isOver(); }
  /// Popups hide their art while they load what it needs.
  bool isArtVisible() const { return ui.art() && ui.art()->visible(); }

 protected:
  /// Shows a button that costs coins, and comes by itself where an impatient player may still be
  /// tapping: once he has paused. It takes taps as soon as he can have seen it.
  void showOnceCalm(const std::string& path, const Callback<>& onShown = {});

  const Ref<Container>& asset() const { return ui.art(); }
  /// Replaces the art.
  void setAsset(const Ref<Container>& asset);
  bool isDisposed() const { return isDisposed_; }

  Controls ui;

 private:
  Weak<PopupManager> msm_;
  Pending popIn_;
  bool isDisposed_ = false;
};

}  // namespace bg
