/*
 * Builds one strip of prize pictures, shares it among three reels and drives them together. rollTo
 * starts a roll on each reel with a growing delay; wheelStopped counts the reels that have settled
 * and runs the caller's callback at the third. A prize id is turned into its index on the strip
 * before any reel moves, so an unknown id throws and leaves the reels as they were.
 */
#include "bonuses/daily/wheels.h"

#include "framework/logs/logger.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> wheelsLog{"Wheels", 10};

constexpr double WHEEL_DISTANCE = 129;
constexpr Point MIDDLE_WHEEL{-50, -45};
constexpr double STOP_INTERVAL = 0.2;  // seconds between two reels
constexpr double BLUR = 40;

/// A picture that is wider than a cell is scaled to it, and so stays sharp on a dense screen.
Ref<Pixels> cellOf(const Ref<Pixels>& picture) {
  const auto cell = make<Pixels>(Wheel::CELL_PIXELS, Wheel::CELL_PIXELS);
  // A picture narrower than 100 counts as 100 wide and so stays smaller than the cell: one of 50
  // is doubled to 100 pixels, while one of 400 is halved to 200.
  const double scale = 1.0 * Wheel::CELL_PIXELS / std::max(picture->width(), Wheel::CELL);
  cell->draw(*make<Bitmap>(picture), Matrix::of({}, scale, scale));
  return cell;
}

// Needs at least one prize, as the index is taken modulo the count. Ten prizes give eleven cells,
// 200 x 2200 pixels, and cell 10 wraps to prize 0.
Wheel::Strip stripOf(const std::vector<Ref<Prize>>& prizes) {
  const auto count = static_cast<std::int32_t>(prizes.size());
  constexpr std::int32_t SIDE = Wheel::CELL_PIXELS;
  const std::int32_t height = SIDE * (count + 1);
  const Wheel::Strip strip{make<Pixels>(SIDE, height), make<Pixels>(SIDE, height), count};
  for (std::size_t cell = 0; cell <= prizes.size(); ++cell) {
    strip.sharp->copy(*cellOf(prizes[cell % prizes.size()]->bitmapData()), {0, 0, SIDE, SIDE},
                      {0, static_cast<double>(cell) * SIDE});
  }
  strip.blurred->copy(*strip.sharp, strip.sharp->bounds(), {});
  // Blurs only along the strip, the way the reel moves.
  strip.blurred->blur(0, BLUR * Wheel::DENSITY);
  wheelsLog->log("strip ", SIDE, " x ", height);
  return strip;
}

}  // namespace

Wheels::Wheels(const Ref<PrizeList>& prizes) : prizes_(prizes) {
  const Wheel::Strip strip = stripOf(prizes->prizes());
  std::int32_t id = 0;
  for (Ref<Wheel>& wheel : wheels_) {
    wheel = make<Wheel>(id, strip);
    wheel->moveTo(MIDDLE_WHEEL + Point{(id - 1) * WHEEL_DISTANCE, 0});
    add(wheel);
    ++id;
  }
}

void Wheels::spinFast() {
  for (const Ref<Wheel>& wheel : wheels_) wheel->spinFast();
}

void Wheels::spinSlow() {
  std::int32_t velocity = 0;
  // The reels turn at 1, 2 and 3 units per frame, so they drift apart.
  for (const Ref<Wheel>& wheel : wheels_) wheel->spinSlow(++velocity);
}

void Wheels::rollTo(std::int32_t id, const Callback<>& onRollComplete) {
  const std::int32_t index = indexOfPrize(id);
  onRollComplete_ = onRollComplete;
  stopped_ = 0;
  // The delays are 0, 0.2 and 0.4 seconds; as each roll takes 0.5, the reels settle after about
  // 0.5, 0.7 and 0.9.
  double delay = 0;
  for (const Ref<Wheel>& wheel : wheels_) {
    wheel->rollTo(index, delay, {this, &Wheels::wheelStopped});
    delay += STOP_INTERVAL;
  }
}

void Wheels::wheelStopped() {
  if (++stopped_ == wheels_.size()) onRollComplete_();
}

void Wheels::jumpTo(std::int32_t id) {
  const std::int32_t index = indexOfPrize(id);
  for (const Ref<Wheel>& wheel : wheels_) wheel->jumpTo(index);
}

std::int32_t Wheels::indexOfPrize(std::int32_t id) const {
  const std::int32_t index = prizes_->getIndex(id);
  if (index >= 0) return index;
  throw Error("prizeId " + std::to_string(id) +
              " doesn't exist, available prizes are: " + prizes_->toString());
}

void Wheels::dispose() {
  for (const Ref<Wheel>& wheel : wheels_) wheel->dispose();
}

}  // namespace bg
