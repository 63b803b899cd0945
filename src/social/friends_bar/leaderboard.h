#pragma once

#include "app/services/social_event.h"
#include "runtime/display/container.h"

#include <vector>

namespace bg {

class BGLoaderEvent;
namespace FriendsBar {
class Controller;
}

/// The web lobby's bar of friends, ranked by level and coins. It gathers its list once a session,
/// and stays empty until that has arrived; each lobby asks again for a list that has not.
class Leaderboard final : public Container {
 public:
  /// Raised in the mobile edition when the strip shows.
  static constexpr const char* COMPLETE = "complete";

  /// Creates the single bar, unless there is one that has its list.
  static void init();
  /// Null before `init`.
  static Ref<Leaderboard> getInstance();
  /// Drops the single bar.
  static void dispose();

  Leaderboard();
  ~Leaderboard() override;

  void updateLevel(std::int32_t level);
  void setBalance(std::int32_t coins);

 private:
  void gotFriends(const SocialEvent& answer);
  void gotDetails(const Value& reply);
  void gotList(const BGLoaderEvent& loaded);

  std::vector<Friend> players_;  // friends who have the game
  std::vector<Friend> others_;
  Ref<FriendsBar::Controller> strip_;
};

}  // namespace bg
