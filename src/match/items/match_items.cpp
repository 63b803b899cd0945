/*
 * Carries the items of a match from the player's choice to the count of their use. A send method
 * keeps the choice and stores an entry; gotEntry takes the entries of both players and loads the
 * item into the right view, and loaded then hands dice and cups to the board or counts the item
 * through useItem. The chosen dice, cup and mascot outlast a match, while the armed blessing and
 * the counted uses are cleared when it ends. matchStarted has to run before announce, which relies
 * on cleared mascot views.
 */
#include "match/items/match_items.h"

#include "app/edition/environment.h"
#include "app/helpers/utils.h"
#include "match/board/board_container.h"
#include "match/controller/bg_game.h"
#include "match/controller/entry_event.h"
#include "match/items/player_items.h"
#include "store/items/store.h"

namespace bg {

namespace {

const PlayerItems& viewsOf(bool isMine) {
  return isMine ? PlayerItems::mine() : PlayerItems::opponents();
}

bool isSpent(std::int32_t itemId) {
  const Ref<Item> item = Item::getItem(itemId);
  // An id that getItem does not know counts as spent too; Item::NONE does not, so dropSpentItems
  // leaves an empty choice alone.
  return itemId != Item::NONE && !(item && item->isOwned());
}

}  // namespace

MatchItems::MatchItems(BGGame& game) : game_(game) {
  game.getBoard()->setOnItemUsed({this, &MatchItems::useItem});
  Store::INSTANCE()->setChoices(this);
}

// The course of a match.

void MatchItems::matchStarted() {
  const PlayerItems& mine = PlayerItems::mine();
  const PlayerItems& opponents = PlayerItems::opponents();
  if (!Environment::isPhone()) game_.getBoard()->addMascots(mine.mascot, opponents.mascot);
  game_.getBoard()->addBlesses(mine.bless, opponents.bless);
  // Mascots may remain from the match before, because matchEnded leaves them. A cleared view has
  // the id Item::NONE; otherwise sendMascot would take the same mascot as already shown and not
  // announce it.
  mine.mascot->removeWithContent();
  opponents.mascot->removeWithContent();
  Store::INSTANCE()->enableBlessing(true);
  Store::INSTANCE()->enableGifts(true);
  sentGiftId_ = myBlessId_ = Item::NONE;
}

void MatchItems::announce() {
  if (!Environment::isPhone() && myMascotId_ != Item::NONE) sendMascot(myMascotId_);
  // Absent dice or an absent cup is announced as well, while an absent mascot needs no entry:
  // matchStarted has cleared both views.
  myDiceId_ != Item::NONE ? sendDice(myDiceId_) : sendRemoveDice();
  myCupId_ != Item::NONE ? sendCup(myCupId_) : sendRemoveCup();
}

/// The own dice and cup are skipped when the player has dropped them before their entry came back.
void MatchItems::gotEntry(const EntryEvent& entry) {
  const bool isMine =
      game_.players().isSinglePlayer || entry.storedByUserId == game_.players().myUserId;
  const PlayerItems& views = viewsOf(isMine);
  const std::int32_t id = wholeNumber(entry.value).value_or(Item::NONE);
  const Text& key = entry.key;
  if (key == MatchKey::SEND_DICE && (!isMine || id == myDiceId_)) return show(*views.dice, id);
  if (key == MatchKey::SEND_CUP && (!isMine || id == myCupId_)) return show(*views.cup, id);
  // The player's own removal was done by sendRemoveDice before it was stored, so its returning
  // entry is passed over; acting on it could drop dice chosen since.
  if (key == MatchKey::REMOVE_DICE && !isMine) return removeDice(isMine);
  if (key == MatchKey::REMOVE_CUP && !isMine) return removeCup(isMine);
  if (key == MatchKey::SEND_GIFT) {
    // Runs after a failed load too, so the gifts that sendGift switched off come back either way.
    const auto onShown = [isMine] {
      if (isMine) Store::INSTANCE()->enableGifts(true);
    };
    return show(*views.gift, id, {this, onShown});
  }
  if (Environment::isPhone()) return;
  if (key == MatchKey::REMOVE_MASCOT) {
    views.mascot->removeWithContent();
    if (isMine) Store::INSTANCE()->enableMascots(true);  // its load may have been cancelled
  }
  if (key == MatchKey::SEND_MASCOT) {
    show(*views.mascot, id, {this, [isMine] {
                               if (isMine) Store::INSTANCE()->enableMascots(true);
                             }});
  }
}

/// The opponent's dice and cup go, because the next opponent may be a bot, which announces nothing.
void MatchItems::matchEnded() {
  dropSpentItems();
  removeDice(false);
  removeCup(false);
  myBlessId_ = Item::NONE;
  usedItems_.clear();
  for (const bool isMine : {true, false}) {
    viewsOf(isMine).gift->removeWithContent();
    viewsOf(isMine).bless->removeWithContent();
  }
  Store::INSTANCE()->enableBlessing(false);
  Store::INSTANCE()->enableGifts(false);
  Store::INSTANCE()->enableMascots(true);
}

void MatchItems::dropSpentItems() {
  if (isSpent(myMascotId_)) myMascotId_ = Item::NONE;
  if (isSpent(myDiceId_)) removeDice(true);
  if (isSpent(myCupId_)) removeCup(true);
}

// Showing and counting.

void MatchItems::playBlessing(std::int32_t userId, std::int32_t itemId,
                              const Callback<>& onComplete) {
  const Ref<Bless> view = PlayerItems::of(userId).bless;
  // Set before show, because an id that is not found fails, and so completes, inside that call.
  view->onAnimationComplete = {this, [isMine = view->isMine, onComplete] {
                                 if (isMine) Store::INSTANCE()->enableBlessing(true);
                                 onComplete();
                               }};
  show(*view, itemId);
}

void MatchItems::loadBotItem(const char* category, const Callback<>& onLoad) {
  Item::Items items = Item::getAllItems(category);
  std::erase_if(items, [](const Ref<Item>& item) { return !item->botCanUse; });
  if (items.empty()) return onLoad();
  const Ref<Item> item = Utils::arrayPickRandomValue(List<Ref<Item>>(items));
  show(*PlayerItems::opponents().getItem(category), item->id, onLoad);
}

void MatchItems::show(VirtualItem& view, std::int32_t itemId, const Callback<>& onLoad) {
  view.load(itemId, {this, [this, onLoad](VirtualItem& shown, bool success) {
                       // A clip that arrives after the match is neither put on the board nor
                       // counted, yet onLoad runs, so that what waits for the load is not held up.
                       if (success && game_.isGameInProgress) loaded(shown);
                       onLoad();
                     }});
}

/// Dice and cups are counted when the board shows them at a roll.
void MatchItems::loaded(const VirtualItem& view) {
  const Ref<BoardContainer> board = game_.getBoard();
  const Ref<Clip>& art = view.getContent();
  const Text& category = view.getItem()->category;
  if (category == ItemCategory::DICE) {
    view.isMine ? board->setMyDice(art, view.id()) : board->setOpDice(art, view.id());
  } else if (category == ItemCategory::CUPS) {
    view.isMine ? board->setMyCup(art, view.id()) : board->setOpCup(art, view.id());
  } else {
    useItem(view.id(), view.isMine);
  }
}

void MatchItems::useItem(std::int32_t itemId, bool isMine) {
  const Ref<Item> item = Item::getItemFromAll(itemId);
  if (!game_.isGameInProgress || !item) return;
  const MatchPlayers& players = game_.players();
  const std::int32_t userId = isMine ? players.myUserId : players.opUserId;
  // emplace fails for a pair already in the set. If user 7 rolls with item 40 twice, the first
  // call adds {7, 40} and reports it, and the second returns here; an item that does not last for
  // the match is reported at each use.
  if (item->lastsForMatch() && !usedItems_.emplace(userId, itemId).second) return;
  Store::INSTANCE()->reportUseItem(userId, itemId, players.isSinglePlayer);
  if (isMine) Store::INSTANCE()->useItem(itemId);
}

void MatchItems::removeDice(bool isMine) {
  if (isMine) myDiceId_ = Item::NONE;
  isMine ? game_.getBoard()->removeMyDice() : game_.getBoard()->removeOpDice();
  viewsOf(isMine).dice->remove();
}

void MatchItems::removeCup(bool isMine) {
  if (isMine) myCupId_ = Item::NONE;
  isMine ? game_.getBoard()->removeMyCup() : game_.getBoard()->removeOpCup();
  viewsOf(isMine).cup->remove();
}

// The player's choices. Outside a match the controller stores nothing.

void MatchItems::sendDice(std::int32_t id) {
  myDiceId_ = id;
  game_.doStore(MatchKey::SEND_DICE, id);
}

void MatchItems::sendCup(std::int32_t id) {
  myCupId_ = id;
  game_.doStore(MatchKey::SEND_CUP, id);
}

/// The choice is kept even when the view shows that mascot: it may be left from an earlier match.
void MatchItems::sendMascot(std::int32_t id) {
  myMascotId_ = id;
  if (!game_.isGameInProgress || PlayerItems::mine().mascot->id() == id) return;
  Store::INSTANCE()->enableMascots(false);
  game_.doStore(MatchKey::SEND_MASCOT, id);
}

void MatchItems::sendRemoveDice() {
  removeDice(true);
  game_.doStore(MatchKey::REMOVE_DICE, MatchKey::REMOVE_DICE);
}

void MatchItems::sendRemoveCup() {
  removeCup(true);
  game_.doStore(MatchKey::REMOVE_CUP, MatchKey::REMOVE_CUP);
}

void MatchItems::sendRemoveMascot() {
  myMascotId_ = Item::NONE;
  // In a match the view is cleared when the entry comes back through gotEntry; outside one nothing
  // is stored, so it is cleared here.
  if (game_.isGameInProgress)
    return game_.doStore(MatchKey::REMOVE_MASCOT, MatchKey::REMOVE_MASCOT);
  PlayerItems::mine().mascot->removeWithContent();
}

void MatchItems::useBless(std::int32_t id) {
  if (!game_.isGameInProgress) return;
  // Nothing is stored: the id waits to be read through armedBlessing, and playBlessing switches
  // blessings on again when the animation completes.
  myBlessId_ = id;
  Store::INSTANCE()->enableBlessing(false);
}

void MatchItems::sendGift(std::int32_t id) {
  // Just the last gift is compared, so the same one twice in a row is dropped, while A, B, A sends
  // three.
  if (!game_.isGameInProgress || sentGiftId_ == id) return;
  sentGiftId_ = id;
  Store::INSTANCE()->enableGifts(false);
  game_.doStore(MatchKey::SEND_GIFT, id);
}

}  // namespace bg
