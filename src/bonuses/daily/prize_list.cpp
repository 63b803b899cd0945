/*
 * Builds the prizes from the configuration, shuffles them, waits for their pictures and finds them
 * by id. An index from getIndex holds only until the list is filled or mixed again.
 */
#include "bonuses/daily/prize_list.h"

#include "bonuses/daily/wheel.h"
#include "runtime/display/pixels.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <random>

namespace bg {

namespace {

/// A strip of more prizes, with the first one repeated, would be higher than a picture can be.
constexpr std::size_t MAX_PRIZES = Pixels::MAX_SIDE / Wheel::CELL_PIXELS - 1;

}  // namespace

void PrizeList::initPrizes(const List<Value>& prizesArr) {
  prizes_.clear();
  for (const Value& json : prizesArr) {
    // Prizes beyond the limit are dropped without notice.
    if (prizes_.size() < MAX_PRIZES) prizes_.push_back(make<Prize>(json));
  }
}

void PrizeList::mixPrizes() {
  // The engine's seed is drawn from the world's random source, so that source determines the
  // order.
  std::mt19937 engine(static_cast<std::uint32_t>(World::current().random().below(INT32_MAX)));
  std::shuffle(prizes_.begin(), prizes_.end(), engine);
}

void PrizeList::loadAll(const Callback<>& loadAllComplete) {
  loadAllComplete_ = loadAllComplete;
  // Set to zero before the first load, so that a callback that comes at once is counted. Only
  // pictureFinished calls back, which is why an empty list would never complete.
  finished_ = 0;
  for (const Ref<Prize>& prize : prizes_) prize->load({this, &PrizeList::pictureFinished});
}

void PrizeList::pictureFinished() {
  if (++finished_ == prizes_.size()) loadAllComplete_();
}

Ref<Prize> PrizeList::getPrize(std::int32_t id) const {
  const std::int32_t index = getIndex(id);
  return index < 0 ? nullptr : prizes_[static_cast<std::size_t>(index)];
}

// The first match wins if two prizes share an id.
std::int32_t PrizeList::getIndex(std::int32_t id) const {
  const auto found = std::ranges::find_if(prizes_, [id](const auto& it) { return it->id == id; });
  return found == prizes_.end() ? -1 : static_cast<std::int32_t>(found - prizes_.begin());
}

Text PrizeList::toString() const {
  std::string text;
  for (const Ref<Prize>& prize : prizes_) text += (text.empty() ? "" : ",") + prize->toString();
  return text;
}

}  // namespace bg
