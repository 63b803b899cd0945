/*
 * Reads and changes the setting that lets an offer skip its button, and sends the side bets'
 * analytics events.
 */
#include "bonuses/side_bets/betting_options.h"

#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg::BettingOptions {

namespace {

constexpr const char* SKIP_KEY = "isSkipFeelLuckyGB";

}  // namespace

bool skipsButton() {
  return fromJson<bool>(StaticConfig->config->features[SKIP_KEY]);
}

void saveSkipsButton(bool skips) {
  if (skips == skipsButton()) return;
  Value& features = StaticConfig->config->features;
  // The key can be set on a dictionary only, so anything else is replaced by an empty one.
  if (!features.isDict()) features = Dict::make();
  features.as<Dict>().set(SKIP_KEY, skips);
  service()->setVxfFeature(SKIP_KEY, skips);
}

void track(const char* action, const char* label) {
  KontAgent::trackEvent("In Game Betting", action, label);
}

}  // namespace bg::BettingOptions
