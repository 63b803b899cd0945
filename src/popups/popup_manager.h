#pragma once

#include "popups/notices/general_popup.h"

namespace bg {

/// How a popup is shown.
struct ShowOptions {
  bool background = false;              ///< dims the screen and blocks taps
  bool closeOnClickBackground = false;  ///< calls onClickBackground() on taps on the dim area
  bool tween = false;                   ///< scales in
  Text type;                            ///< becomes the popup's tag, once it is shown
};

/// Shows popups on one layer, one at a time: a new one closes the current one. Dispatches
/// PopupEvent::ON_CLOSED after a popup has closed.
///
///     msm_ = make<PopupManager>(popupsLayer_);
///     msm_->showPopup(make<SettingsPopup>(), {.background = true});
class PopupManager final : public EventDispatcher, public IDisposable {
 public:
  /// The layer must be on the stage.
  explicit PopupManager(const Ref<Container>& container);

  /// Does nothing for null or for the current popup.
  void showPopup(Ref<Popup> popup, const ShowOptions& options = {});
  /// Shows a notice on the general art.
  Ref<GeneralPopup> showGeneralPopup(const GeneralPopupOptions& popupOptions,
                                     const ShowOptions& showOptions = {});

  Ref<Popup> getCurrentPopup() const { return current_; }
  bool isShowing() const { return current_ != nullptr; }
  /// Whether a popup is closing to make room for another. A popup shown now would close at once.
  bool isReplacing() const { return isReplacing_; }

  /// Closes the current popup. `TapShield` then protects the screen, unless the player closed it.
  void clear();
  /// Closes the popup if it is one of these: a tag, the popup itself, or a class.
  ///
  ///     msm_->closePopup(PopupType::WAIT, Tag<SearchPopup>());
  template <class... Wanted>
  void closePopup(const Wanted&... any) {
    if (current_ && (matches(any) || ...)) clear();
  }

  /// Whether the layer is visible.
  bool visible() const;
  void setVisible(bool visible);

  /// Closes the current popup; later popups are not shown.
  void dispose() override;

 private:
  bool matches(const Text& type) const { return current_->type == type; }
  bool matches(const Ref<Popup>& popup) const { return current_ == popup; }
  template <class Class>
  bool matches(Tag<Class>) const {
    return current_.is<Class>();
  }

  void close();  // without TapShield
  void makeRoom();
  void put(const Ref<Popup>& popup, const ShowOptions& options);
  void cover();
  void fit();
  void backgroundClicked();

  Weak<Container> container_;
  Ref<Container> background_;
  Ref<Popup> current_;
  bool closeOnClickBackground_ = false;
  int closingStep_ = 0;
  bool isPassing_ = false;  // shown during a replacement, which will close it again
  bool isReplacing_ = false;
  bool isSettling_ = false;  // new popups are refused
};

}  // namespace bg
