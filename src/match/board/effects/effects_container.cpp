/*
 * Decides when a rolled double is answered with one of the level's two possible effects, and shows
 * it over the board. Effects have to be loaded before a roll can show one. The count of doubles is
 * shared by the containers of a world, while the number to wait for belongs to each container. An
 * effect is attached for its playback and detached by its hide callback.
 */
#include "match/board/effects/effects_container.h"

#include "app/services/kont_agent.h"
#include "config/locations/level.h"
#include "match/board/effects/board_effect.h"
#include "rules/dice/dices.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

/// Outlives the containers, so that short matches add up.
struct Doubles {
  std::int32_t numDoubleEvents = 0;
};
const PerWorld<Doubles> doubles{};

std::int32_t drawDoublesToWaitFor() {
  // The draw adds 0 or 1, so the wait is for 3 or 4 doubles.
  return 3 + World::current().random().below(2);
}

Text effectUrl(const Level& level, std::size_t slot) {
  return level.effects && slot < level.effects.size() ? level.effects[slot].url : nullptr;
}

}  // namespace

bool EffectsContainer::isEffectsAvailable(const Ref<Level>& level) {
  return level && (!effectUrl(*level, 0).isNull() || !effectUrl(*level, 1).isNull());
}

EffectsContainer::EffectsContainer(const Ref<Level>& level)
    : level_(level), randomDoubleNum_(drawDoublesToWaitFor()) {
  // The player goes on moving pieces below an effect.
  setPointerEnabled(false);
  setChildrenEnabled(false);
}

EffectsContainer::~EffectsContainer() = default;

void EffectsContainer::loadEffects() {
  for (std::size_t slot = 0; slot < effects_.size(); ++slot) {
    const Text url = effectUrl(*level_, slot);
    if (url.isNull()) continue;
    effects_[slot] = make<BoardEffect>();
    effects_[slot]->load(url, {});
  }
}

void EffectsContainer::checkDicesForDouble(const Dices& dices) {
  if (!dices.isDouble()) return;
  ++doubles->numDoubleEvents;
  // A double six is counted but does not restart the count. With 3 to wait for, double 2, double 6
  // and double 4 trigger on the 6 and again on the 4, when the count reaches 3.
  if (dices.biggerDice == 6) return showRandomEffect();
  if (doubles->numDoubleEvents < randomDoubleNum_) return;
  doubles->numDoubleEvents = 0;
  randomDoubleNum_ = drawDoublesToWaitFor();
  showRandomEffect();
}

void EffectsContainer::showRandomEffect() {
  const auto isLoaded = [&](std::size_t slot) {
    return effects_[slot] && effects_[slot]->getContent();
  };
  if (!isLoaded(0) && !isLoaded(1)) return;
  // The random draw is made only when both effects are loaded; otherwise the loaded one is taken.
  const bool takesSecond = isLoaded(1) && (!isLoaded(0) || World::current().random().below(2) == 1);
  const Ref<BoardEffect> effect = effects_[takesSecond ? 1 : 0];
  add(effect);
  effect->showEffect({this, [](const Ref<BoardEffect>& ended) { ended->detach(); }});
  KontAgent::trackEvent(
      level_->name, std::string("Number events of VXF ") + (takesSecond ? "2" : "1") + " was shown",
      std::to_string(effect->showCount()));
}

void EffectsContainer::dispose() {
  for (Ref<BoardEffect>& effect : effects_) {
    if (effect) effect->dispose();
    effect = nullptr;
  }
  removeAll();
}

}  // namespace bg
