#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// The display information of a stake's item.
struct RewardInfo {
  Text urlEncodedData;  ///< as it was received
  Text name;
  Text imageURL;
  Text id;
  std::int32_t value = 0;
  bool isToken = false;  ///< the item is the coins
  std::int32_t rewardClass = 0;

  /// Parses a URL-encoded description; an empty one describes the coins.
  static RewardInfo create(const Text& id, const Text& urlEncodedData);
  const Text& getURLEncode() const { return urlEncodedData; }
};
FIELDS(RewardInfo, urlEncodedData, name, imageURL, id, value, isToken, rewardClass)

/// The latest description of each item that any stake has held; of the coins, the first one.
namespace RewardDictionary {

void addReward(const RewardInfo& reward);
/// Null when no stake held such an item.
const RewardInfo* getReward(const Text& id);
/// The description of the coins.
const RewardInfo* getToken();
/// The empty text when there is no picture.
Text getRewardPath(const Text& id);

}  // namespace RewardDictionary

}  // namespace bg
