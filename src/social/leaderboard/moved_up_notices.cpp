/*
 * Takes each accepted moved-up event through the life of one notice: movedUp() builds it and fades
 * it in, hide() fades it out after a delay or a click, and remove() detaches it. notice_ stays set
 * for the whole cycle, fade-out included, and events that arrive meanwhile are dropped, not
 * queued.
 */
#include "social/leaderboard/moved_up_notices.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/display/layers.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

constexpr double MARGIN = 20;
constexpr double FADE_SECONDS = 0.15;
constexpr double SHOW_SECONDS = 5;

}  // namespace

Ref<MovedUpNotices> MovedUpNotices::instance() {
  static const PerWorld<MovedUpNotices> notices;
  return &*notices;
}

void MovedUpNotices::start() {
  service()->listen(BGLoaderEvent::TOURNAMENT_MOVED_UP, {this, &MovedUpNotices::movedUp});
}

void MovedUpNotices::movedUp(const BGLoaderEvent& update) {
  if (notice_ || Globals->isGuest) return;
  const bool isOverLobby = Screens::currentStateIs(Screens::LOBBY);
  notice_ = make<LeaderboardMoveUpNotification>(
      fromJson<std::int32_t>(update.data["position"]),
      isOverLobby ? Callback<>(this, &MovedUpNotices::clicked) : nullptr);
  if (isOverLobby) {
    // If a game starts connecting while the notice shows, a click only hides it.
    ui.on(Screens::getState(), AppEvent::START_GAME_CONNECTION,
          {notice_, &LeaderboardMoveUpNotification::disableClickable});
  }

  const Rect port = DisplayPort::instance()->portBox();
  notice_->moveTo(port.x + MARGIN, port.bottom() - MARGIN - notice_->height());
  notice_->setAlpha(0);
  Layers::get(Layers::NOTIFICATIONS)->add(notice_);
  tween(notice_, {.alpha = 1}, FADE_SECONDS);
  // Counted from the start of the fade-in, so the notice begins to fade out after 5.15 seconds.
  ui.later(FADE_SECONDS + SHOW_SECONDS, {this, &MovedUpNotices::hide});
}

void MovedUpNotices::clicked() {
  hide();
  // hide() has only started the fade, so notice_ is still set here.
  if (notice_->isClickable()) App::dispatchEvent(AppEvent::OPEN_LEADERBOARD_TOP);
}

void MovedUpNotices::hide() {
  if (!notice_) return;
  // Also cancels the timer, which would otherwise start a second fade after a click.
  ui.dispose();
  notice_->removeListeners();
  tween(notice_, {.alpha = 0}, FADE_SECONDS, {.complete = {this, &MovedUpNotices::remove}});
}

void MovedUpNotices::remove() {
  notice_->detach();
  notice_ = nullptr;
}

}  // namespace bg
