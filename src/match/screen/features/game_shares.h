#pragma once

#include "popups/popup.h"

namespace bg {

/// What the game screen needs of the stories that players share. By default there are none.
class GameShares : public Object {
 public:
  struct Win {
    std::int32_t winType = 1;
    std::int32_t opponentId = 0;
    bool isInvite = false;  ///< against a person, at a table opened by a sent invitation
  };

  virtual void clearShares() {}
  virtual void addLevelUp(std::int32_t /*level*/) {}
  virtual void addWin(const Win&) {}
  virtual bool hasShares() const { return false; }
  virtual Ref<Popup> newSharePopup(const Callback<>& /*onClose*/) { return nullptr; }
};

}  // namespace bg
