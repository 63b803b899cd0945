#pragma once

#include "popups/popup.h"

namespace bg {

/// A popup that sells something in front of a picture from the server. It shows a loading icon
/// until the picture is there, and gives up when it fails or takes too long.
class ShowcasePopup : public Popup {
 public:
  void dispose() override;

 protected:
  using Popup::Popup;

  /// Shows the loading icon, and starts the time-out anew.
  void showLoading();
  /// Ends in showcaseLoaded() or loadingFailed(). It replaces a load that is running.
  void loadShowcase(const Text& url);
  virtual void showcaseLoaded(const Ref<DisplayObject>& picture) = 0;
  virtual void loadingFailed() { removeMyself(); }

 private:
  void stopLoading();

  Ref<DisplayObject> loadingIcon_;
  Ref<XLoader> loader_;
};

}  // namespace bg
