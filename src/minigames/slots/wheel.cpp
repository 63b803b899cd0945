/*
 * Simulates an endless reel with a few cells. The clip slides down by one cell height, then jumps
 * back while the symbols move on by one cell, which looks like continuous motion. Wraps are
 * counted only after the result or an error is known, so the reel rolls at full speed for as long
 * as the answer takes. The count then sets the slowdown, the entry of the final symbols and the
 * stop, which is announced by an event.
 */
#include "minigames/slots/wheel.h"

#include "app/helpers/static_gui.h"
#include "app/sounds/sound_manager.h"
#include "runtime/world/world.h"

#include <cmath>
#include <string>
#include <utility>

namespace bg::Slots {

namespace {

constexpr double CELL_HEIGHT = 41;
constexpr Rect WINDOW{0, 0, 60, 122};
constexpr std::int32_t FIRST_FINAL_WRAP = 17;
constexpr std::int32_t SLOWDOWN_WRAPS[] = {15, 17, 19};
constexpr std::int32_t SOUND_LOOPS = 100;

}  // namespace

Wheel::Wheel(std::int32_t id, const Ref<Container>& clip, std::vector<Symbol> symbols)
    : clip_(clip), symbols_(std::move(symbols)), sound_("RollSFX" + std::to_string(id)) {
  setName("wheel_" + std::to_string(id));
  // The wheel takes over the position of the clip, so this must be read before the clip is moved
  // to its own origin below.
  moveTo(clip->x(), clip->y() + CELL_HEIGHT);
  add(clip);
  clip->moveTo(0, -CELL_HEIGHT);
  const auto window = make<Container>();
  StaticGUI::drawRect(window->drawing(), WINDOW, 0);
  add(window);
  clip->setMask(window);

  for (std::size_t cell = 0; cell < cells_.size(); ++cell) {
    cells_[cell] = clip->child<Container>("slot_" + std::to_string(cell));
    put(cell, randomSymbol().mc());
  }
  SoundManager::instance()->attachSoundSfx("slot_roll", sound_);
}

void Wheel::roll() {
  isSpinning_ = true;
  clip_->setY(-CELL_HEIGHT);
  speed_ = ALLSPEEDS[0];
  wraps_ = 0;
  SoundManager::instance()->playSoundSfx(sound_, 1, 0, SOUND_LOOPS);
}

void Wheel::addFinalSymbols(const std::array<std::int32_t, 3>& ids) {
  finalSymbols_.emplace(ids.begin(), ids.end());
}

void Wheel::updatePosition(bool isSpinError) {
  if (!isSpinning_) return;
  clip_->setY(clip_->y() + speed_);
  if (clip_->y() >= 0) wrap(isSpinError);
}

/// The clip has moved a whole cell: the symbols move down instead, and it jumps back.
void Wheel::wrap(bool isSpinError) {
  if (finalSymbols_ || isSpinError) ++wraps_;
  // Stops before the symbols shift again, so that the last final symbol remains in cell 0, the top
  // row.
  if (finalSymbols_ && finalSymbols_->empty() && wraps_ == SPIN_LIMIT) return stop();

  symbolIn(cells_.size() - 1)->detach();
  // Runs from the last cell upwards, so each cell has given its symbol away before it receives the
  // next.
  for (std::size_t cell = cells_.size() - 1; cell > 0; --cell) put(cell, symbolIn(cell - 1));
  put(0, nextSymbol(isSpinError));
  clip_->setY(-CELL_HEIGHT);

  for (std::size_t i = 0; i < std::size(SLOWDOWN_WRAPS); ++i) {
    // Wrap 15 selects ALLSPEEDS[1], wrap 17 ALLSPEEDS[2] and wrap 19 ALLSPEEDS[3].
    if (wraps_ == SLOWDOWN_WRAPS[i]) speed_ = ALLSPEEDS[i + 1];
  }
  if (wraps_ == SPIN_LIMIT) stop();
}

Ref<DisplayObject> Wheel::nextSymbol(bool isSpinError) {
  // Symbols enter at the top, so they are taken from the back: for ids 4, 5, 6 the 6 enters at
  // wrap 17, then 5, then 4, which ends up above the others.
  if (wraps_ >= FIRST_FINAL_WRAP && finalSymbols_ && !finalSymbols_->empty()) {
    const auto index = static_cast<std::size_t>(finalSymbols_->back() - 1);
    finalSymbols_->pop_back();
    return symbols_.at(index).mc();
  }
  // After an error the reel has to come to rest on sharp pictures, not blurred ones.
  if (isSpinError) return randomSymbol().mc();
  return randomSymbol().imgBlured();
}

const Symbol& Wheel::randomSymbol() const {
  const auto count = static_cast<std::int32_t>(symbols_.size());
  return symbols_[static_cast<std::size_t>(World::current().random().below(count))];
}

void Wheel::put(std::size_t cell, const Ref<DisplayObject>& symbol) {
  const Ref<DisplayObject> background = cells_[cell]->at(0);
  // Truncated to whole pixels.
  symbol->moveTo(std::trunc((background->width() - symbol->width()) / 2),
                 std::trunc((background->height() - symbol->height()) / 2));
  cells_[cell]->add(symbol);
}

void Wheel::stop() {
  // Clears the final symbols before listeners hear of the stop; otherwise the next roll would
  // begin with an old result and count wraps at once.
  dispose();
  dispatch(Event(SlotsEvent::SPIN_DONE));
}

void Wheel::animateSymbol(std::size_t row) {
  // Rows count from 1, cells from 0. A blurred picture is a Bitmap, so the cast yields null and it
  // is passed over.
  if (const Ref<Clip> symbol = symbolIn(row - 1).as<Clip>()) symbol->playFrom(1);
}

void Wheel::stopAnimation() {
  for (std::size_t cell = 0; cell < cells_.size(); ++cell) {
    if (const Ref<Clip> symbol = symbolIn(cell).as<Clip>()) symbol->stopAt(1);
  }
}

void Wheel::dispose() {
  finalSymbols_.reset();
  isSpinning_ = false;
  SoundManager::instance()->stopSoundSfx(sound_);
}

}  // namespace bg::Slots
