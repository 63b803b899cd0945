#pragma once

#include "match/screen/game_session.h"

#include <optional>

namespace bg {

/// A bonus that the server has granted. One that comes between matches waits until the player moves
/// on from the result.
class SpecialBonus final : public ScreenPart {
 public:
  explicit SpecialBonus(Ref<GameSession> shared);

  void gotBonusOfTheDay(double amount);
  void clear() { pending_.reset(); }
  bool isPending() const { return pending_.has_value(); }
  /// Shows the pending bonus, which is then no longer pending.
  void showSpecialBonusPopup(const Callback<>& onClose = {});

 private:
  struct Bonus {
    const char* text;
    double amount;
  };
  void gotNewMessages();

  std::optional<Bonus> pending_;
};

}  // namespace bg
