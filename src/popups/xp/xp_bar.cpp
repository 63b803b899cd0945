/*
 * Keeps two states, the one drawn and the one to reach, and lets a frame listener move the first
 * towards the second. created() draws the first values at once and subscribes to MyXp; a rise that
 * arrives during a fill just moves the goal.
 */
#include "popups/xp/xp_bar.h"

#include "model/player/my_xp.h"
#include "runtime/display/display_event.h"

namespace bg {

XPBar::XPBar(const Ref<Container>& asset) : SpriteWrapper(asset), ui(asset) {
  if (const auto art = ui.find("tooltip_mc")) tooltip_ = ui.own(make<ToolTip>(art, asset));
}

void XPBar::created() {
  SpriteWrapper::created();
  followModel();
  ui.on(MyXp::instance(), MyXpEvent::UPDATE, {this, &XPBar::followModel});
}

void XPBar::followModel() {
  const auto model = MyXp::instance();
  updateXP(model->xp(), model->nextLevelXp(), model->level());
}

void XPBar::updateXP(std::int32_t xp, std::int32_t nextLevelXp, std::int32_t level) {
  nextState_ = {xp, nextLevelXp, level};
  if (!state_) {
    state_ = nextState_;
    render(xp, level, nextLevelXp);
  } else if (state_->level < level || state_->xp < xp) {
    listen(DisplayEvent::FRAME, {this, &XPBar::fillStep});
  }
}

void XPBar::fillStep() {
  XpState& shown = *state_;
  ++shown.xp;
  if (shown.level != nextState_.level) {
    // A level-up goes straight to the newest level: from 98 of 100 to 5 of 150, the bar draws 99,
    // 0, 1 and so on up to 5.
    if (shown.xp >= shown.nextLevelXp) shown = {0, nextState_.nextLevelXp, nextState_.level};
  } else if (shown.xp >= nextState_.xp) {
    shown = nextState_;
    stopFill();
  }
  render(shown.xp, shown.level, shown.nextLevelXp);
}

void XPBar::stopFill() {
  unlisten(DisplayEvent::FRAME, {this, &XPBar::fillStep});
}

void XPBar::dispose() {
  stopFill();
  ui.dispose();
}

}  // namespace bg
