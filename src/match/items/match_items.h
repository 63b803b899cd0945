#pragma once

#include "runtime/core/callback.h"
#include "store/items/item.h"
#include "store/items/item_choices.h"

#include <set>
#include <utility>

namespace bg {

class BGGame;
class EntryEvent;
class VirtualItem;

/// Runs the items of a match for the match controller, which owns it. It announces the player's
/// choices in the shared state, shows what either player has announced, and counts each use.
class MatchItems final : public ItemChoices {
 public:
  /// The controller must have its board.
  explicit MatchItems(BGGame& game);

  void matchStarted();
  /// The board is set up: announces the player's items to the opponent.
  void announce();
  void gotEntry(const EntryEvent& entry);
  /// Called when a match ends, also when a session reset cuts it off.
  void matchEnded();

  /// The blessing for the player's next roll, or Item::NONE.
  std::int32_t armedBlessing() const { return myBlessId_; }
  void disarmBlessing() { myBlessId_ = Item::NONE; }
  /// Calls back when the blessing has ended or failed to load.
  void playBlessing(std::int32_t userId, std::int32_t itemId, const Callback<>& onComplete);
  /// Gives the bot a random item of a category, and calls back when it has loaded or failed to.
  void loadBotItem(const char* category, const Callback<>& onLoad);

  void sendDice(std::int32_t id) override;
  void sendCup(std::int32_t id) override;
  void sendMascot(std::int32_t id) override;
  void sendRemoveDice() override;
  void sendRemoveCup() override;
  void sendRemoveMascot() override;
  void useBless(std::int32_t id) override;
  void sendGift(std::int32_t id) override;

 private:
  /// User id and item id of the dice, cups and mascots that have been counted.
  using UsedItems = std::set<std::pair<std::int32_t, std::int32_t>>;

  void show(VirtualItem& view, std::int32_t itemId, const Callback<>& onLoad = {});
  void loaded(const VirtualItem& view);
  void useItem(std::int32_t itemId, bool isMine);
  void removeDice(bool isMine);
  void removeCup(bool isMine);
  void dropSpentItems();

  BGGame& game_;

  // The player's choices, which are announced again in each match.
  std::int32_t myDiceId_ = Item::NONE;
  std::int32_t myCupId_ = Item::NONE;
  std::int32_t myMascotId_ = Item::NONE;

  // The current match.
  std::int32_t myBlessId_ = Item::NONE;
  std::int32_t sentGiftId_ = Item::NONE;
  UsedItems usedItems_;
};

}  // namespace bg
