#pragma once

#include "app/widgets/counter.h"
#include "app/widgets/dice.h"
#include "app/widgets/level_up_animation.h"
#include "app/widgets/tab_button.h"
#include "gallery/preview.h"

#include <cstddef>
#include <vector>

namespace bg {

/// A few pages of live widgets, which behave as in the game. Pictures come from the local server.
class Showroom final : public Container {
 public:
  static constexpr std::size_t PAGES = 3;
  static constexpr double WIDTH = 960;
  static constexpr double HEIGHT = 600;

  Showroom(std::size_t page, Wording wording);

 private:
  void showButtons();
  void showLists();
  void showSmallViews();
  void tabClicked(const Event& event);
  void count() { counter_->setCount(counter_->count() * 3 + 1); }
  void roll() { dice_->roll(6, 3); }
  void levelUp() { LevelUpAnimation::show(this, 12, 1500); }

  Wording wording_;
  std::vector<Ref<TabButton>> tabs_;
  Ref<Counter> counter_;
  Ref<Dice> dice_;
};

}  // namespace bg
