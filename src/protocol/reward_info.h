#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// What the player sees of an item of a stake.
struct RewardInfo {
  Text urlEncodedData;  ///< as it was received
  Text name;
  Text imageURL;
  Text id;
  std::int32_t value = 0;
  bool isToken = false;  ///< the item is the coins
  std::int32_t rewardClass = 0;

  /// Reads a URL-encoded description; an empty one is the coins'.
  static RewardInfo create(const Text& id, const Text& urlEncodedData);
  const Text& getURLEncode() const { return urlEncodedData; }
};
FIELDS(RewardInfo, urlEncodedData, name, imageURL, id, value, isToken, rewardClass)

/// The descriptions of all items of which a stake was ever built; the latest of each.
namespace RewardDictionary {

void addReward(const RewardInfo& reward);
/// Null when no stake held such an item.
const RewardInfo* getReward(const Text& id);
/// That of the coins.
const RewardInfo* getToken();
/// The empty text when there is no picture.
Text getRewardPath(const Text& id);

}  // namespace RewardDictionary

}  // namespace bg
