/*
 * Keeps the ordered list of locations and works out which of them a player may enter. initLevels
 * ties each location to its room, fills the shared list and picks the current one; the lookups
 * then scan that list and give null while it is empty. The configuration with its rooms has to be
 * loaded before initLevels runs, since the rooms come from there.
 */
#include "config/locations/level.h"

#include "app/app.h"
#include "app/debug/test_unit.h"
#include "app/services/java_script.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

#include <algorithm>
#include <ranges>

namespace bg {

namespace {

const std::vector<Ref<Level>>& all() {
  return Level::locations->allLevels.items();
}

/// The first element that satisfies the condition, or null.
template <class Range, class Condition>
Ref<Level> firstOf(Range&& levels, const Condition& condition) {
  const auto found = std::ranges::find_if(levels, condition);
  return found == levels.end() ? nullptr : *found;
}

// Both tests have to pass, since enough coins do not open a location whose XP level is still too
// high. ACCESS_ALL_LEVELS satisfies both at once.
bool isOpen(const Ref<Level>& level, std::int32_t coins, std::int32_t xpLevel) {
  return level->canPlay(coins) && !level->isLocked(xpLevel);
}

}  // namespace

bool Level::canPlay(std::int32_t coins) const {
  return coins >= minBet || TestUnit::isActive(TestUnitsEnum::ACCESS_ALL_LEVELS);
}

bool Level::isLocked(std::int32_t xpLevel) const {
  // With minXPLevel 5, a player at level 5 gets in, while one at level 4 needs the purchase or the
  // test unit.
  return xpLevel < minXPLevel && !unlockPurchased &&
         !TestUnit::isActive(TestUnitsEnum::ACCESS_ALL_LEVELS);
}

std::int32_t Level::position() const {
  return static_cast<std::int32_t>(locations->allLevels.indexOf(this));
}

void Level::initLevels(const List<Ref<Level>>& levels) {
  // While the list is filled, a further call changes nothing, so currentLevel is kept and the
  // callback is not added again.
  if (!all().empty()) return;
  for (const Ref<Level>& level : levels) {
    // An unknown room id is an Error here, before the list is set, so the list stays empty.
    level->room = StaticConfig->getRoomXML(level->roomId);
    locations->MIN_BET = std::min(locations->MIN_BET, level->minBet);
  }
  locations->allLevels = levels.copy();
  // getFirst() reads allLevels, so the list must be set first; an empty list makes this null.
  locations->currentLevel = getFirst();
  JavaScript::addCallback("gotLevelUnlockPurchased",
                          {&*locations, &Locations::gotLevelUnlockPurchased});
}

std::int32_t Level::totalLevels() {
  return static_cast<std::int32_t>(all().size());
}

Ref<Level> Level::getLevel(std::int32_t id) {
  return firstOf(all(), [=](const Ref<Level>& level) { return level->id == id; });
}

Ref<Level> Level::getLevelByIndex(std::int32_t index) {
  // Without this return the upper bound below would be -1, under the lower bound 0, which clamp
  // does not allow.
  if (all().empty()) return nullptr;
  return all()[static_cast<std::size_t>(std::clamp(index, 0, totalLevels() - 1))];
}

Ref<Level> Level::getFirstAvailable(std::int32_t coins, std::int32_t xpLevel) {
  return firstOf(all(), [=](const Ref<Level>& level) {
    return isOpen(level, coins, xpLevel) && !level->invite;
  });
}

Ref<Level> Level::getLastAvailable(std::int32_t coins, std::int32_t xpLevel) {
  // Searching backwards makes the first match the last in the list. Unlike getFirstAvailable, this
  // can return a location for friends.
  return firstOf(all() | std::views::reverse,
                 [=](const Ref<Level>& level) { return isOpen(level, coins, xpLevel); });
}

Ref<Level> Level::getHighestAvailable(std::int32_t coins, std::int32_t xpLevel) {
  Ref<Level> highest;
  for (const Ref<Level>& level : all()) {
    if (!isOpen(level, coins, xpLevel) || level->invite) continue;
    // On equal stakes the later location wins: minimum bets of 10, 50 and 50 give the third.
    if (!highest || level->minBet >= highest->minBet) highest = level;
  }
  return highest;
}

Ref<Level> Level::getFirstNotPWF() {
  const auto found = firstOf(all(), [](const Ref<Level>& level) { return !level->invite; });
  return found ? found : getLast();
}

Ref<Level> Level::getInviteLevel() {
  const auto found = firstOf(all(), [](const Ref<Level>& level) { return level->invite; });
  return found ? found : getFirst();
}

void Level::iOS_Reset() {
  // The empty list is what lets initLevels build everything again.
  locations->allLevels = List<Ref<Level>>::make();
  locations->currentLevel = nullptr;
}

void Level::Locations::gotLevelUnlockPurchased(const Value& levelId) {
  const Ref<Level> level = getLevel(fromJson<std::int32_t>(levelId));
  if (!level) return;
  // Set before the event goes out, so that a listener calling isLocked() already gets false.
  level->unlockPurchased = true;
  App::dispatchEvent(AppEvent::UNLOCK_LOCATION, level->id);
}

}  // namespace bg
