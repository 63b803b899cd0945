#pragma once

#include "store/coins/showcase_popup.h"

namespace bg {

/// A sale's art, which stays hidden until the server's picture can stand behind it.
class SalePopup : public ShowcasePopup {
 protected:
  explicit SalePopup(const Ref<Container>& art) : ShowcasePopup(art) { art->setVisible(false); }

  void showcaseLoaded(const Ref<DisplayObject>& picture) override {
    picture->moveTo(-picture->width() / 2, -picture->height() / 2);
    addAt(picture, 0);
    asset()->setVisible(true);
  }
};

}  // namespace bg
