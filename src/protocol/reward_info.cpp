/*
 * Turns URL-encoded item descriptions into RewardInfo records and keeps them by id in a map of the
 * current world. Stake feeds the map through addReward while it checks or reads its items, and the
 * lookups then answer from it without parsing again.
 */
#include "protocol/reward_info.h"

#include "framework/errors/assertions.h"
#include "framework/loading/url_variables.h"
#include "framework/records/from_json.h"
#include "framework/records/qdrjson.h"
#include "protocol/stake.h"

#include <map>

namespace bg {

namespace {

// Declared ahead because Rewards hands its address to the log, while its body needs the rewards
// object defined after that.
Text rewardsText();

struct Rewards {
  Rewards() { log.live(&rewardsText); }
  std::map<Text, RewardInfo> byId;
  Logger log{"Rewards", 3};
};
const PerWorld<Rewards> rewards{};

Text rewardsText() {
  Dict all = Dict::make();
  for (const auto& [id, reward] : rewards->byId) all.set(id, reward);
  return QDRJSON::logText(all);
}

}  // namespace

RewardInfo RewardInfo::create(const Text& id, const Text& urlEncodedData) {
  RewardInfo reward{.urlEncodedData = urlEncodedData, .name = "", .imageURL = "", .id = id};
  if (urlEncodedData == "") {
    reward.isToken = true;
    return reward;
  }
  const Dict variables = RT3_vs_RT2::createURLVariables(urlEncodedData);
  // A missing or empty variable fails the assertion, so a description is either complete or
  // rejected.
  const auto get = [&](const char* key) {
    const auto text = variables[key].as<Text>();
    General::assert_(!text.empty(), "assertAndGet:", key, " of a reward ", id,
                     " can't be empty. url=", variables);
    return text;
  };
  reward.isToken = get("isToken") == "true";
  // Coins need no more than isToken=true; their name and picture stay empty and their value stays
  // 0.
  if (reward.isToken) return reward;
  reward.name = get("name");
  reward.imageURL = get("imageURL");
  reward.value = fromJson<std::int32_t>(get("value"));
  reward.rewardClass = fromJson<std::int32_t>(get("rewardClass"));
  return reward;
}

void RewardDictionary::addReward(const RewardInfo& reward) {
  // The game sends the coins' description on as its own, and any player can send another one.
  if (reward.id == Stake::default_league_stage_id() && getToken()) return;
  rewards->byId[reward.id] = reward;
}

const RewardInfo* RewardDictionary::getReward(const Text& id) {
  const auto found = rewards->byId.find(id);
  // The pointer leads into the map, so a later addReward for the same id changes what it shows.
  return found == rewards->byId.end() ? nullptr : &found->second;
}

const RewardInfo* RewardDictionary::getToken() {
  return getReward(Stake::default_league_stage_id());
}

Text RewardDictionary::getRewardPath(const Text& id) {
  const RewardInfo* reward = getReward(id);
  return reward == nullptr ? "" : reward->imageURL;
}

}  // namespace bg
