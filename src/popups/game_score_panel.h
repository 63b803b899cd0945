#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

#include <cstdint>

namespace bg {

/// The running score against one opponent. The art stays in place; its owner shows or hides it.
class GameScorePanel final : public Object, public IDisposable {
 public:
  /// The scores are the player's own and the opponent's.
  GameScorePanel(Ref<Container> asset, std::int32_t opponentId,
                 const List<std::int32_t>& scores = {});

  void setScore(const List<std::int32_t>& scores);
  void dispose() override { ui.dispose(); }

 private:
  void shareClicked();

  Controls ui;
  std::int32_t opponentId_;
  List<std::int32_t> scores_;
};

}  // namespace bg
