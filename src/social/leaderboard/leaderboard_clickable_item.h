#pragma once

#include "app/widgets/controls.h"
#include "social/leaderboard/leaderboard_records.h"

namespace bg {

class BGLoaderEvent;

/// An entry of the top leaderboard. A tap on its avatar shows the player's level and balance, which
/// are fetched at the first tap.
class LeaderboardClickableItem : public SpriteWrapper {
 public:
  void setUserId(std::int32_t id) { userId_ = id; }
  void makeClickable(bool on);
  void showUserInfo(bool on);
  /// Makes the entry unclickable, and forgets its info.
  void deactivateItem();

  bool isUserInfoShowed() const { return isInfoShown_; }
  bool isClickable() const { return isClickable_; }
  /// Whether the avatar is pressed, or was clicked and is still under the pointer.
  bool isActive() const { return isActive_; }

 protected:
  enum class Kind { PODIUM_CARD, ROW };
  LeaderboardClickableItem(const Ref<Container>& art, std::int32_t userId, Kind kind);

  /// Shows the first word of the name, or a stand-in for a missing one.
  void showName(const Text& name);

  Controls ui;

 private:
  enum class Info { MISSING, LOADING, LOADED };

  void setActive(bool active);
  void gotInfo(const BGLoaderEvent& result);

  const Kind kind_;
  std::int32_t userId_;
  Info info_ = Info::MISSING;
  bool isClickable_ = false;
  bool isActive_ = false;
  bool isInfoShown_ = true;
};

}  // namespace bg
