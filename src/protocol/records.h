#pragma once

#include "protocol/enumerations.h"
#include "protocol/message.h"
#include "protocol/stake.h"

namespace bg {

// Records that travel inside messages.

/// A player's match result, as the game reports it.
struct PlayerMatchOver {
  std::int32_t playerId = 0;
  std::int32_t score = 0;
  std::int32_t potPercentage = 0;
};
MESSAGE(-90, PlayerMatchOver, playerId, score, potPercentage)

struct InfoEntry {
  Text key;
  Value value;
};
MESSAGE(-89, InfoEntry, key, value)

/// Reveals a secret entry to these users; null: to all.
struct RevealEntry {
  Value key;
  List<std::int32_t> userIds;
  std::int32_t depth = 0;
};
MESSAGE(-88, RevealEntry, key, userIds, depth)

/// An entry of the shared match state, as a player stores it. A null value deletes the key.
struct UserEntry {
  Value key;
  Value value;
  bool isSecret = false;
};
MESSAGE(-87, UserEntry, key, value, isSecret)

/// The same entry as the server keeps it.
struct ServerEntry {
  Value key;
  Value value;
  std::int32_t storedByUserId = 0;
  List<std::int32_t> visibleToUserIds;
  std::int32_t changedTimeInMilliSeconds = 0;
};
MESSAGE(-86, ServerEntry, key, value, storedByUserId, visibleToUserIds, changedTimeInMilliSeconds)

struct HistoryEntry {
  Record message;
  std::int32_t gotTimeInMilliSeconds = 0;
};
MESSAGE(-85, HistoryEntry, message, gotTimeInMilliSeconds)

/// A player's match result, as the server reports it. The highest endScore wins.
struct ContainerMatchOver {
  std::int32_t playerId = 0;
  EnumMatchOver reason;
  Stake totalReserved;
  Stake reserveLeft;
  Stake outStake;
  std::int32_t potPercentage = 0;
  std::int32_t endScore = 0;
};
MESSAGE(-74, ContainerMatchOver, playerId, reason, totalReserved, reserveLeft, outStake,
        potPercentage, endScore)

struct StakeChange {
  std::int32_t playerId = 0;
  Stake newStake;
};
MESSAGE(-73, StakeChange, playerId, newStake)

struct InfoUserId {
  std::int32_t userId = 0;
  Value info;
};
MESSAGE(-72, InfoUserId, userId, info)

/// One item of a user's stored data.
struct StringEntry {
  Text key;
  Value value;
};
MESSAGE(-71, StringEntry, key, value)

struct IntPair {
  std::int32_t id = 0;
  std::int32_t quantity = 0;
};
MESSAGE(-69, IntPair, id, quantity)

/// A total of 0 has no stated end, -1 is not announced.
struct PauseInfo {
  std::int32_t secondsPassed = 0;
  std::int32_t secondsTotal = 0;
};
MESSAGE(9, PauseInfo, secondsPassed, secondsTotal)

/// A line that the server wants in our logs.
struct StoreInVexelTraces {
  Value obj;
  bool shouldReportError = false;
};
MESSAGE(17, StoreInVexelTraces, obj, shouldReportError)

}  // namespace bg
