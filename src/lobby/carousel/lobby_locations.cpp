/*
 * Fills the lobby's carousel with one icon for each location that passes a filter, and keeps the
 * same icons in a list so that locks and the highlight can be set on them later. A rebuild takes
 * the old icons out, adds new ones, sets their locks by the player's XP level, and last has the
 * view update its range and buttons.
 */
#include "lobby/carousel/lobby_locations.h"

#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "config/static_config.h"
#include "model/player/my_xp.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

constexpr std::int32_t BEGINNERS_LOCATION_ID = 1;

// Locations that carry an invite get no icon, and location 1 loses its icon once the player's
// level reaches the configured limit.
bool isShown(const Level& level) {
  const bool isOutgrown = level.id == BEGINNERS_LOCATION_ID &&
                          MyXp::instance()->level() >= StaticConfig->config->remove_board_min_level;
  return !level.invite && !isOutgrown;
}

}  // namespace

LobbyLocations::LobbyLocations(const Ref<LobbyView>& view) : view_(view) {
  rebuild();
}

void LobbyLocations::rebuild() {
  dispose();
  for (const Ref<Level>& level : Level::locations->allLevels) {
    if (!isShown(*level)) continue;
    icons_.push_back(make<LocationIcon>(level));
    view_->carousel()->addElement(icons_.back());
  }
  updateLocks();
  view_->updateCarouselRange();
  view_->updateCarouselButtons();
}

void LobbyLocations::updateLocks() {
  for (const auto& icon : icons_) icon->updateLock(MyXp::instance()->level());
}

void LobbyLocations::removeLocks() {
  for (const auto& icon : icons_) icon->unlock();
}

void LobbyLocations::scrollTo(const Ref<Level>& level) {
  if (!level || TestUnit::isActive(TestUnitsEnum::DISABLE_CAROUSEL_AUTO_SCROLL)) return;
  const Ref<Carousel>& carousel = view_->carousel();
  std::int32_t index = level->position();
  if (Environment::isAndroidPhone()) index = std::min(index, carousel->totalElements() - 2);
  // The strip moves left as the index grows: index 1 gives offset 0, and index 3 gives minus two
  // icon widths.
  carousel->moveTo((1 - index) * view_->iconWidth());
  view_->updateCarouselButtons();
}

void LobbyLocations::highlight(const Ref<Level>& level) {
  highlighted_ = level;
  for (const auto& icon : icons_) icon->highlight(icon->levelId() == level->id);
}

void LobbyLocations::dispose() {
  // The list is emptied before the loop starts, so a second call finds nothing to remove.
  for (const auto& icon : std::exchange(icons_, {})) {
    view_->carousel()->removeElement(icon);
    icon->dispose();
  }
}

}  // namespace bg
