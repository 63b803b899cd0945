#pragma once

#include "app/widgets/controls.h"

namespace bg {

class LobbyView;

/// The lobby's side of the rankings: the top leaderboard and, outside the mobile edition, the
/// friends bar and the achievement popup.
class LobbyLeaderboards final : public Object, public IDisposable {
 public:
  explicit LobbyLeaderboards(const Ref<LobbyView>& view);
  ~LobbyLeaderboards() override;
  void dispose() override;

 private:
  void addFriendsBar();
  void showAchievement();
  void openTop();
  void placeTop();
  void closeTop();

  const Ref<LobbyView> view_;
  Controls ui;
};

}  // namespace bg
