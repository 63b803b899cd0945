#pragma once

#include "protocol/message.h"

namespace bg {

/// One item of a stake. The description is its reward's, URL-encoded.
struct StakeElementData {
  Text id;
  std::int32_t quantity = 0;
  Text description;
};
MESSAGE(15, StakeElementData, id, quantity, description)

/// The wire form of a stake.
struct StakeData {
  List<StakeElementData> stakeElements;
};
MESSAGE(-70, StakeData, stakeElements)

struct Stake : StakeData {};
FIELDS_OF(Stake, StakeData)

}  // namespace bg
