/*
 * Implements the arithmetic, text form and validation of stakes. Operations build a new item list
 * and pass it to the Stake constructor, whose check enforces the order and the absence of zeros
 * and registers the reward descriptions. An operation must therefore drop or avoid zero items
 * itself, or the constructor throws.
 */
#include "protocol/stake.h"

#include "framework/errors/assertions.h"
#include "framework/texts.h"
#include "protocol/reward_info.h"

#include <algorithm>
#include <vector>

namespace bg {

namespace {

using Items = std::vector<StakeElementData>;

// Keeps the low 32 bits, so 2147483647 + 1 becomes -2147483648. Callers compute in 64 bits first,
// which avoids signed overflow.
std::int32_t wrap(std::int64_t number) {
  return static_cast<std::int32_t>(number);
}

// Sorting does not merge equal ids; two items with the same id make the constructor throw.
Stake sorted(Items items) {
  std::sort(items.begin(), items.end(),
            [](const auto& one, const auto& other) { return lessByUnits(one.id, other.id); });
  return Stake({List<StakeElementData>(std::move(items))});
}

/// Applies a function to each quantity; items that become 0 are kept.
template <class Change>
Stake changed(const Stake& stake, const Change& change) {
  Items items = stake.stakeElements.items();
  for (StakeElementData& item : items) item.quantity = wrap(change(std::int64_t{item.quantity}));
  return Stake({List<StakeElementData>(std::move(items))});
}

}  // namespace

Value StakeData::postDeserialize() {
  // Building the Stake runs check, so data from the wire is validated before it is used.
  return Stake(*this);
}

Value Stake::postDeserialize() {
  check();
  return *this;
}

Text& Stake::default_league_stage_id() {
  static const PerWorld<Text> id{""};
  return *id;
}

Stake Stake::createStakeFromTokens(std::int32_t tokens) {
  // A coin item with quantity 0 would fail the check, so no coins means an empty stake.
  if (tokens == 0) return empty();
  const RewardInfo* coin = RewardDictionary::getToken();
  return of({default_league_stage_id(), tokens, coin == nullptr ? "" : coin->getURLEncode()});
}

Stake Stake::createStakeFromStakeAndTokens(const Stake& stake, std::int32_t tokens) {
  if (stake.isEmpty()) return createStakeFromTokens(tokens);
  // Takes out the present coins, then adds the new amount. With 20 coins and tokens 5, the 20
  // cancel to 0 and are dropped, then 5 are added; the other items stay.
  return stake.subtractStake(createStakeFromTokens(stake.tokensInLeague()))
      .addStake(createStakeFromTokens(tokens));
}

void Stake::check() const {
  if (isNull()) return;
  const StakeElementData* previous = nullptr;
  for (const StakeElementData& item : stakeElements) {
    General::assert_(item.quantity != 0, "Stake.postDeserialize", item);
    RewardDictionary::addReward(RewardInfo::create(item.id, item.description));
    // The comparison is strict, so it rejects duplicates as well as a wrong order.
    General::assert_(previous == nullptr || lessByUnits(previous->id, item.id),
                     "stakeData stakeElements must be sorted! stakeData=", *this);
    previous = &item;
  }
}

Stake Stake::convertStringToStake(const Text& text) {
  if (text.isNull()) throw Error("A stake cannot be read from nothing");
  const Text whole = StaticFunctions::trim(text);
  Items items;
  for (const Text& each : StaticFunctions::split(whole, ',')) {
    const Text piece = StaticFunctions::trim(each);
    if (piece.empty()) continue;
    const List<Text> parts = StaticFunctions::split(piece, ':');
    General::assert_(parts.size() <= 3, "bad stake=", whole);
    // With one part, as in "50", the part is the quantity and the id is empty; "7:50" has an id
    // but no description.
    const bool hasId = parts.size() > 1;
    const StakeElementData item{.id = hasId ? parts[0] : "",
                                .quantity = General::string2Int(parts[hasId ? 1 : 0]),
                                .description = parts.size() == 3 ? parts[2] : ""};
    if (item.quantity != 0) {
      items.push_back(item);
    } else {
      // A stake cannot hold a zero item, but "7:0:description" still makes the description of 7
      // known.
      RewardDictionary::addReward(RewardInfo::create(item.id, item.description));
    }
  }
  return sorted(std::move(items));
}

Text Stake::encode() const {
  std::vector<Text> pieces;
  for (const StakeElementData& item : stakeElements) {
    pieces.emplace_back(item.id + ":" + std::to_string(item.quantity) + ":" + item.description);
  }
  return StaticFunctions::join(pieces, ",");
}

bool Stake::isAllPositive() const {
  // True for an empty stake as well, which lessOrEqual relies on when both stakes are equal.
  return std::all_of(stakeElements.begin(), stakeElements.end(),
                     [](const StakeElementData& item) { return item.quantity >= 0; });
}

const StakeElementData* Stake::find(const Text& id) const {
  for (const StakeElementData& item : stakeElements) {
    if (item.id == id) return &item;
  }
  return nullptr;
}

List<Text> Stake::getIds() const {
  auto ids = List<Text>::make();
  for (const StakeElementData& item : stakeElements) ids.add(item.id);
  return ids;
}

std::int32_t Stake::getQuantity(const Text& id) const {
  const StakeElementData* item = find(id);
  return item == nullptr ? 0 : item->quantity;
}

Text Stake::getDescription(const Text& id) const {
  const StakeElementData* item = find(id);
  return item == nullptr ? "" : item->description;
}

std::int32_t Stake::tokensInLeague() const {
  const Text& id = default_league_stage_id();
  // Fails until the configuration has set the id of the coins.
  General::assert_(!id.empty(), "default_league_stage_id must be set!");
  return getQuantity(id);
}

Stake Stake::negate() const {
  // The lowest value, -2147483648, has no positive counterpart in 32 bits and wraps back to
  // itself.
  return changed(*this, [](std::int64_t quantity) { return -quantity; });
}

Stake Stake::divideBy(std::int32_t number) const {
  // 7 / 2 gives 3 and -7 / 2 gives -3. Dividing by 0 gives 0 for each item, so the constructor
  // throws unless the stake has no items.
  return changed(*this, [=](std::int64_t quantity) { return number == 0 ? 0 : quantity / number; });
}

Stake Stake::addStake(const Stake& other) const {
  Items items;
  for (StakeElementData item : stakeElements) {
    // An item that the other stake lacks counts as 0 there. For shared items the description of
    // this stake is kept.
    item.quantity = wrap(std::int64_t{item.quantity} + other.getQuantity(item.id));
    if (item.quantity != 0) items.push_back(item);
  }
  for (const StakeElementData& item : other.stakeElements) {
    // The first loop has handled the shared items; this adds those that only the other stake
    // holds, and sorting restores the order.
    if (find(item.id) == nullptr) items.push_back(item);
  }
  return sorted(std::move(items));
}

Stake Stake::min(const Stake& other) const {
  Items items;
  for (StakeElementData item : stakeElements) {
    const StakeElementData* theirs = other.find(item.id);
    if (theirs == nullptr) continue;
    item.quantity = std::min(item.quantity, theirs->quantity);
    // The items stay in this stake's order, so no sorting is needed, and the smaller of two
    // nonzero quantities is never 0.
    items.push_back(item);
  }
  return Stake({List<StakeElementData>(std::move(items))});
}

}  // namespace bg
