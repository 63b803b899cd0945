#pragma once

#include "social/lists/list_popup.h"

namespace bg {

class BGLoaderEvent;

/// Lists the gifts that friends have sent. It closes by itself when there are none.
class CollectGiftsPopup final : public ListPopup {
 public:
  CollectGiftsPopup();
  void init() override;

 private:
  void gotGifts(const BGLoaderEvent& result);
  void showGifts();
  void sendGifts();
  void close();
};

}  // namespace bg
