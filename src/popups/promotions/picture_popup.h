#pragma once

#include "popups/popup.h"

namespace bg {

class XLoader;

/// A popup whose background is a picture from the server. A loading icon stands in for its art
/// until the picture has come.
class PicturePopup : public Popup {
 public:
  ~PicturePopup() override;
  void dispose() override;

 protected:
  explicit PicturePopup(const Ref<Container>& art);

  /// Centres the picture behind the art, then shows both. An empty address, an error and a time-out
  /// are failures.
  void loadBackground(const Text& url);
  virtual void backgroundLoaded(const Ref<Container>& /*picture*/) {}
  virtual void backgroundFailed(const Text& /*why*/) { removeMyself(); }

  /// Adds a button that is not part of the popup's symbol.
  Ref<Button> addButton(const Ref<Clip>& art, Point place, const Text& id,
                        const Controls::Listener& onClick);

 private:
  void loaded();
  void failed(const Text& why);
  void stopLoading();

  Ref<XLoader> loader_;
  Ref<DisplayObject> loadingIcon_;
  Ref<Container> picture_;
};

}  // namespace bg
