#pragma once

#include "app/services/promise.h"
#include "popups/popup.h"

namespace bg {

/// A popup that shows a loading icon until its list has arrived. It closes when the list fails or
/// does not come.
class ListPopup : public Popup {
 public:
  using Popup::Popup;
  void dispose() override;

 protected:
  /// Hides the art, shows the icon and starts the time-out.
  void showLoading();
  /// Removes the icon and shows the art.
  void showLoaded();
  /// Starts the time-out anew.
  void awaitAnswer();
  /// A promise of the social network that closes the popup on failure, and ends with the popup.
  Ref<Promise> promise(const Promise::Answer& onSuccess);

 private:
  Ref<DisplayObject> loadingIcon_;
};

}  // namespace bg
