// The mega bonus: five stages in a ring. A stage's "delay" is the wait before it can be collected,
// its "cooldown" the time after it for which the widget is off. A new player's first stage is
// ready.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

struct BonusStage {
  std::int32_t bonus = 0;
  double delay = 0;
  double cooldown = 0;
};
FIELDS(BonusStage, bonus, delay, cooldown)

/// The moments are seconds since 1970.
struct MegaBonusProgress {
  std::int32_t stage = 1;
  double readyAt = 0;
  double offUntil = 0;
};
FIELDS(MegaBonusProgress, stage, readyAt, offUntil)

/// A longer wait, in seconds, comes from a clock that once ran ahead.
constexpr double LONGEST_WAIT = 24 * 60 * 60;

double secondsNow() {
  return dateNow() / 1000;
}

List<BonusStage> stagesOf(const Call& call) {
  return fromJson<List<BonusStage>>(call.config["megabonus"]["stages"]);
}

MegaBonusProgress progressOf(const Call& call) {
  demand(call.get<std::int32_t>("user_id") == call.account.id(), "A mega bonus is the caller's");
  auto progress = call.account.load<MegaBonusProgress>();
  if (progress.readyAt > secondsNow() + LONGEST_WAIT) progress.readyAt = progress.offUntil = 0;
  return progress;
}

Value getMegaBonusStage(const Call& call) {
  const MegaBonusProgress progress = progressOf(call);
  return Dict{{"stage", progress.stage},
              {"delay", std::max(progress.readyAt - secondsNow(), 0.0)},
              {"cooldown", std::max(progress.offUntil - secondsNow(), 0.0)}};
}

Value collectMegaBonusStage(const Call& call) {
  const MegaBonusProgress progress = progressOf(call);
  if (secondsNow() < progress.readyAt) return Dict{{"success", false}};
  const List<BonusStage> stages = stagesOf(call);
  const auto index = static_cast<std::size_t>(progress.stage - 1);
  const std::size_t next = (index + 1) % stages.size();
  const double offUntil = secondsNow() + stages[index].cooldown;
  call.account.credit(stages[index].bonus, "mega bonus");
  call.account.save(MegaBonusProgress{.stage = static_cast<std::int32_t>(next) + 1,
                                      .readyAt = offUntil + stages[next].delay,
                                      .offUntil = offUntil});
  return Dict{{"success", true}};
}

/// mega?stage=5&delay=10
void setMegaBonus(const Call& call) {
  const auto stages = static_cast<std::int32_t>(stagesOf(call).size());
  call.account.save(MegaBonusProgress{.stage = std::clamp(call.get("stage", 1), 1, stages),
                                      .readyAt = secondsNow() + call.get("delay", 0)});
}

}  // namespace

void addMegaBonus(Api& api) {
  api.add("getMegaBonusStage", getMegaBonusStage);
  api.add("collectMegaBonusStage", collectMegaBonusStage);
  api.addOrder("mega", setMegaBonus);
}

}  // namespace bg::local
