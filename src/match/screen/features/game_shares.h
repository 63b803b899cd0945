#pragma once

#include "popups/popup.h"

namespace bg {

/// What the game screen needs of the stories that players share. By default there are none.
class GameShares : public Object {
 public:
  virtual void clearShares() {}
  virtual void addLevelUp(std::int32_t /*level*/) {}
  virtual bool hasShares() const { return false; }
  virtual Ref<Popup> newSharePopup(const Callback<>& /*onClose*/) { return nullptr; }
};

}  // namespace bg
