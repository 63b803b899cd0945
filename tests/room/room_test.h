#pragma once

#include "protocol/stake.h"
#include "tests/support/config_test.h"

namespace bg {

/// The signed-in player of these tests.
constexpr std::int32_t ME = 5;

/// A test of a player who has 100 coins.
class RoomTest : public ConfigTest {
 protected:
  RoomTest() {
    load(R"({"extra_args": {"user_id": 5}, "league_stage_id": "7",
             "user_info": {"params": {"name": "Me", "tokens": "7:100:"}}})");
  }

  static void name(std::int32_t userId, const Text& name) {
    User::staticGet(userId)->params.name = name;
  }
  static Stake coins(std::int32_t count) { return Stake::createStakeFromTokens(count); }
};

}  // namespace bg
