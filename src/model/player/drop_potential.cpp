#include "model/player/drop_potential.h"

#include "app/edition/globals.h"
#include "app/helpers/utils.h"
#include "app/services/kont_agent.h"

#include <string>

namespace bg {

namespace {

/// The share of the coins that may be left at most for a loss to be heavy, by the coins before it.
constexpr Utils::Bucket LIMITS[] = {
    {0, "25%"}, {1000, "50%"}, {10000, "75%"}, {100000, "90%"}, {500000, "94%"}};

const PerWorld<bool> droppedBelow100;

}  // namespace

void DropPotential::analyze(std::int32_t tokensHad, std::int32_t tokensLeft) {
  *droppedBelow100 = tokensHad > 100 && tokensLeft < 100;
  const char* limit = Utils::getCloserValueAndLabel(tokensHad, LIMITS).label;
  if (tokensHad <= 0 || 100.0 * tokensLeft / tokensHad > std::stoi(limit)) return;
  Globals->openStoreAfterDropPotential = true;
  KontAgent::trackEvent("Drop_Potential", limit);
}

bool DropPotential::isDrop100() {
  return *droppedBelow100;
}

}  // namespace bg
