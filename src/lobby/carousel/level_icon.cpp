/*
 * Shows one level in the carousel: its art, a lock, two rows of values and a picture that arrives
 * later. The owner fills the rows and updates the lock from the player's level; a click on an
 * unlocked icon dispatches a `LevelIconEvent` with the level's id.
 */
#include "lobby/carousel/level_icon.h"

#include "app/debug/test_unit.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/sounds/sound_manager.h"
#include "model/player/level_icon_event.h"
#include "runtime/inject/inject.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr double ART_WIDTH = 232;
constexpr double ROW_GAP = 6;
constexpr Point PICTURE_PLACE{24, 83};
constexpr std::size_t PICTURE_INDEX = 2;

}  // namespace

LevelIcon::LevelIcon(const Ref<Level>& level, const Ref<Container>& art) : ui(art), level_(level) {
  setName("location_" + std::to_string(level->id));
  add(art);
  setChildrenEnabled(false);
  // The shape is hidden but still decides where the icon can be hit.
  setHitArea(ui.get<DisplayObject>("hit"));
  ui.hide("hit");
  setLocked(false);
  if (Environment::isMobile()) {
    art->setScale(Environment::isAndroidTablet() ? DisplayPort::TABLET_LEVEL_SCALE
                                                 : DisplayPort::PHONE_LEVEL_SCALE);
  }
  // Listens before loading, so that an early completion is not missed.
  ui.on(loader_, XLoader::COMPLETE, {this, &LevelIcon::pictureLoaded});
  if (!level->icon.empty()) loader_->load(level->icon);
}

void LevelIcon::setRows(const Row& first, const Row& second) {
  double width = 0;
  for (const Row& row : {first, second}) {
    const auto field = ui.get<TextField>(row.field);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(row.value);
    width = std::max(width, ROW_GAP + ui.get<TextField>(row.label)->width() + field->width());
  }
  // The wider row is centred and both share its columns. Labels of 50 with values of 40 and 64
  // give widths 96 and 120, so labels start at 56 and values at 112.
  const double left = std::trunc((ART_WIDTH - width) / 2);
  const double column = left + ui.get<TextField>(first.label)->width() + ROW_GAP;
  for (const Row& row : {first, second}) {
    ui.get<TextField>(row.label)->setX(left);
    ui.get<TextField>(row.field)->setX(column);
  }
}

void LevelIcon::pictureLoaded() {
  hasPicture_ = true;
  loader_->content()->moveTo(PICTURE_PLACE);
  // Goes above the first two children and below the rest.
  ui.art()->addAt(loader_->content(), PICTURE_INDEX);
}

void LevelIcon::updateLock(std::int32_t xpLevel) {
  level_->isLocked(xpLevel) ? lock() : unlock();
}

void LevelIcon::lock() {
  // With this test unit active the icon keeps its state, which is unlocked from the constructor
  // on.
  if (!TestUnit::isActive(TestUnitsEnum::ACCESS_ALL_LEVELS)) setLocked(true);
}

void LevelIcon::unlock() {
  setLocked(false);
}

void LevelIcon::setLocked(bool locked) {
  isLocked_ = locked;
  ui.show("lock", locked);
  setHandCursor(!locked);
}

void LevelIcon::click() {
  if (!isLocked_) Inject<EventDispatcher>()->dispatch(LevelIconEvent(levelId()));
}

void LevelIcon::playHoverSound() {
  SoundManager::instance()->playSoundSfx("bg_mouse_over_woodbox");
}

}  // namespace bg
