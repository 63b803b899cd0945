#pragma once

#include "protocol/message.h"
#include "runtime/core/per_world.h"

#include <cstdint>

namespace bg {

/// One item of a stake. The description is its reward's, URL-encoded; see reward_info.h.
struct StakeElementData {
  Text id;
  std::int32_t quantity = 0;
  Text description;
};
MESSAGE(15, StakeElementData, id, quantity, description)

/// A stake on the wire. It is converted to a Stake as soon as it is read.
struct StakeData {
  List<StakeElementData> stakeElements;
  Value postDeserialize();
};
MESSAGE(-70, StakeData, stakeElements)

/// An immutable, nullable amount of several items, sorted by id, none of which is 0.
class Stake : public StakeData {
 public:
  Stake() = default;
  Stake(std::nullptr_t) {}
  /// Validates the items and registers their reward descriptions.
  explicit Stake(const StakeData& data) : StakeData(data) { check(); }
  static Stake empty() { return Stake({List<StakeElementData>::make()}); }
  static Stake of(const StakeElementData& item) { return Stake({{item}}); }
  /// Reads "7:50:description,9:2:"; the description may be missing, and so may the id.
  static Stake convertStringToStake(const Text& text);
  Text encode() const;

  /// The id of the coins, once the configuration is loaded.
  static Text& default_league_stage_id();
  static Stake createStakeFromTokens(std::int32_t tokens);
  /// The stake with its coins replaced by that amount.
  static Stake createStakeFromStakeAndTokens(const Stake& stake, std::int32_t tokens);

  bool isNull() const { return stakeElements.isNull(); }
  bool isEmpty() const { return stakeElements.empty(); }
  bool isNegative() const { return !isEmpty() && !isAllPositive(); }
  bool isPositive() const { return !isEmpty() && isAllPositive(); }
  bool isAllPositive() const;
  List<Text> getIds() const;
  /// 0 and the empty text when there is no such item.
  std::int32_t getQuantity(const Text& id) const;
  Text getDescription(const Text& id) const;
  std::int32_t tokensInLeague() const;

  Stake negate() const;
  /// Truncates toward zero; throws if an item becomes 0.
  Stake divideBy(std::int32_t number) const;
  Stake addStake(const Stake& other) const;
  Stake subtractStake(const Stake& other) const { return addStake(other.negate()); }
  /// The smaller quantity of each item that both hold.
  Stake min(const Stake& other) const;
  bool lessOrEqual(const Stake& other) const { return other.subtractStake(*this).isAllPositive(); }
  bool stakesEqual(const Stake& other) const { return other.subtractStake(*this).isEmpty(); }

  Value postDeserialize();

 private:
  const StakeElementData* find(const Text& id) const;
  void check() const;
};
FIELDS_OF(Stake, StakeData)
constexpr std::int32_t messageId(Tag<Stake>) {
  return messageId(Tag<StakeData>());
}

template <>
struct Conversion<Stake> {
  static constexpr const char* NAME = "Stake";
  static Value toValue(const Stake& stake) { return stake.isNull() ? Record() : Record(stake); }
  static Stake fromValue(const Value& value) {
    return value.isNull() ? Stake() : value.as<Record>().as<Stake>();
  }
};

}  // namespace bg
