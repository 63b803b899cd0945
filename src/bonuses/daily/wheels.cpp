#include "bonuses/daily/wheels.h"

#include "framework/logs/logger.h"
#include "runtime/display/pixels.h"

namespace bg {

namespace {

const PerWorld<Logger> log{"Wheels", 10};

constexpr double WHEEL_DISTANCE = 129;
constexpr Point MIDDLE_WHEEL{-50, -45};
constexpr double STOP_INTERVAL = 0.2;  // seconds between two reels
constexpr double BLUR = 40;

Wheel::Strip stripOf(const std::vector<Ref<Prize>>& prizes) {
  const auto count = static_cast<std::int32_t>(prizes.size());
  const std::int32_t height = Wheel::CELL * (count + 1);
  const Wheel::Strip strip{make<Pixels>(Wheel::CELL, height), make<Pixels>(Wheel::CELL, height),
                           count};
  for (std::size_t cell = 0; cell <= prizes.size(); ++cell) {
    strip.sharp->copy(*prizes[cell % prizes.size()]->bitmapData(), {0, 0, Wheel::CELL, Wheel::CELL},
                      {0, static_cast<double>(cell) * Wheel::CELL});
  }
  strip.blurred->copy(*strip.sharp, strip.sharp->bounds(), {});
  strip.blurred->blur(0, BLUR);
  log->log("strip ", Wheel::CELL, " x ", height);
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
  for (const Ref<Wheel>& wheel : wheels_) wheel->spinSlow(++velocity);
}

void Wheels::rollTo(std::int32_t id, const Callback<>& onRollComplete) {
  const std::int32_t index = indexOfPrize(id);
  onRollComplete_ = onRollComplete;
  stopped_ = 0;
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
