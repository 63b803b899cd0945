#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "runtime/data/value.h"
#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

#include <string_view>

namespace bg {

class PopupManager;

/// A panel in front of a screen, with its art drawn around 0,0. A PopupManager shows it, and
/// disposes it when it closes. It wires its art through `ui` in `init()`; LowOnCoinsPopup is the
/// model to copy. A popup may be kept and shown again, and is then wired anew.
class Popup : public Container, public IDisposable {
 public:
  explicit Popup(const Ref<Container>& asset, const Text& withType = "");

  /// The tag by which others find it, one of PopupType's or any other.
  Text type;
  /// For whoever derives from it.
  Dict options = Dict::make();

  /// Called at each showing, when it is on the screen. It may close itself there.
  virtual void init() {}
  /// Lets it close by itself; the seconds count from now, not from when it is shown.
  void setTime(double seconds);
  /// Closes it, if it shows.
  void removeMyself();
  /// Called when the player taps beside it, where it was shown with that wish.
  virtual void onClickBackground() {}
  /// Undoes the wiring. An override must call this one as well.
  void dispose() override;

  // The art's text fields, by name. What is missing is left out.

  Ref<TextField> getField(std::string_view name) const;
  void setFontSize(std::string_view name, double size);
  /// Texts that are too long are made smaller.
  void setText(const Dict& texts);

  /// The manager that shows it; null before and after.
  Ref<PopupManager> msm() const { return msm_.lock(); }
  void setManager(const Ref<PopupManager>& manager);

 protected:
  const Ref<Container>& asset() const { return ui.art(); }
  /// Shows other art in place of this one.
  void setAsset(const Ref<Container>& asset);
  bool isDisposed() const { return isDisposed_; }

  Controls ui;

 private:
  Weak<PopupManager> msm_;
  bool isDisposed_ = false;
};

}  // namespace bg
