/*
 * Runs the items store: it loads the item lists, shows them in tabs and pages, buys items, and
 * passes the player's choices to the match and the server. A load has two steps, the catalogue and
 * then the player's list, and ends in gotStoreItems, which settles a pending purchase, redraws the
 * panel and selects the items in use again. A purchase does not mark its item as owned; the id is
 * kept until a fresh list tells the outcome. Tabs and slots are built once, and redraw fills the
 * slots from the current tab and page.
 */
#include "store/items/store.h"

#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/helpers/utils.h"
#include "app/services/items_failure.h"
#include "app/services/java_script.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "model/player/my_messages.h"
#include "model/player/my_wallet.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/formats/md5.h"
#include "runtime/input/input.h"
#include "runtime/network/network.h"
#include "runtime/world/world.h"
#include "store/items/item_button.h"
#include "store/items/item_choices.h"
#include "store/items/store_container.h"
#include "store/items/store_low_on_tokens.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Ref<Store>> theStore{};

constexpr std::size_t ITEMS_PER_PAGE = 5;
constexpr std::int32_t BOT_ID = -1;
constexpr double SCREEN_MARGIN = 4;

void track(const char* event, const Item& item) {
  KontAgent::trackEvent(event, item.category, item.name);
}

Text tooltipOf(const Item& item) {
  // Counts the uses that a purchase brings, not those left, because the tooltip is shown only for
  // items that are not owned.
  const bool isUnlimited = item.usesPerPurchase == Item::UNLIMITED;
  const char* text = nullptr;
  if (item.category == ItemCategory::DICE || item.category == ItemCategory::MASCOTS) {
    text = isUnlimited ? "Energy: unlimited games\nXP points for buying: $xp$"
                       : "Energy: $usesPerPurchase$ games\nXP points for buying: $xp$";
  } else {
    text = isUnlimited ? "Energy: unlimited\nXP points for buying: $xp$"
                       : "Energy: $usesPerPurchase$ times\nXP points for buying: $xp$";
  }
  return I18n::getVar(text, {{"usesPerPurchase", item.usesPerPurchase}, {"xp", item.xp}});
}

void placeOnScreen(const Ref<DisplayObject>& object, double x) {
  object->setX(x);
  // Off the stage there is no screen to fit into, so only x is set.
  if (const Ref<Stage> stage = object->stage()) {
    StaticGUI::moveToScreen(object, stage, SCREEN_MARGIN, SCREEN_MARGIN);
  }
}

}  // namespace

Ref<Store> Store::INSTANCE() {
  if (!*theStore) *theStore = make<Store>();
  return *theStore;
}

Store::Store()
    : ui(assets()->newStore()),
      hasMascots_(!Environment::isPhone()),
      tooltip_(assets()->newStoreTooltip()),
      lowOnTokens_(make<StoreLowOnTokens>(ui.get("close_btn"))) {
  add(ui.art());
  closeBtn_ = addButton("close_btn", "store.closeBtn", {this, &Store::close});
  leftBtn_ = addButton("left_btn", "store.leftBtn", {this, [this] { turnPage(-1); }});
  rightBtn_ = addButton("right_btn", "store.rightBtn", {this, [this] { turnPage(1); }});
  addTab("dices_btn", ItemCategory::DICE);
  addTab("blessings_btn", ItemCategory::BLESSINGS);
  addTab("gifts_btn", ItemCategory::GIFTS);
  addTab("taunts_btn", ItemCategory::CUPS);
  if (hasMascots_) addTab("mascots_btn", ItemCategory::MASCOTS);
  for (std::size_t i = 1; i <= ITEMS_PER_PAGE; ++i) {
    slots_.push_back(make<ItemButton>(ui.get("item_" + std::to_string(i)), *this));
  }

  // The tooltip lies above the slots. If it took the pointer, it could become the target in
  // pointerMoved, which would hide it again.
  tooltip_->setPointerEnabled(false);
  tooltip_->setChildrenEnabled(false);
  tooltip_->setY(Environment::isPhone() ? -58 : -42);
  add(tooltip_);
  lowOnTokens_->setY(-42);
  add(lowOnTokens_);
  close();
  // The lists may still be empty here; the slots are then cleared and both arrows disabled.
  redraw();

  if (Environment::isMobile()) listen(PointerEvent::UP, {this, &Store::pointerReleased});
  listen(PointerEvent::MOVE, {this, &Store::pointerMoved});
  listen(PointerEvent::OUT, {this, [this] { tooltip_->setVisible(false); }});
  JavaScript::addCallback("updateVirtualItems", {this, &Store::loadPurchase});
  ui.onService(BGLoaderEvent::UPDATE_VIRTUAL_STORE, {this, &Store::updateVirtualItems});
  // A failed load ends the wait but leaves areListsMissing_ set, so that loadMissingLists or a
  // network change can start another.
  ui.onService(ItemsFailure::LOAD, {lists_, &AnswerWait::giveUp});
  for (const char* type :
       {BGLoaderEvent::PURCHASE_ITEM_SUCCESS, BGLoaderEvent::PURCHASE_ITEM_FAIL}) {
    ui.onService(type, {this, &Store::purchaseAnswered});
  }
  ui.on(MyMessages::INSTANCE(), UserMessageEvent::GOT_NEW_MESSAGES, {this, &Store::gotNewMessages});
  ui.on(&World::current().device(), DeviceEvent::NETWORK_CHANGE, {this, &Store::networkChanged});
}

Store::~Store() = default;

void Store::fitToLobby(double scale) {
  ui.get("sides")->setScale(scale);
  ui.show("sides", scale > 0);
  if (Environment::isPhone()) growTopRow(scale > 0 ? 40 : 0);
}

/// The larger hit area is for fingers only.
Ref<Button> Store::addButton(const std::string& child, const Text& id, const Listener& onClick) {
  if (!Environment::isMobile()) StaticGUI::safeRemoveChild(ui.get(child)->child("hit_area"));
  return ui.button(child, id, onClick);
}

void Store::addTab(const char* child, const char* category) {
  // Taken before the tab is added, so it is the tab's place in tabs_. The tab at 0 starts switched
  // on, to match currentTab_.
  const std::size_t index = tabs_.size();
  const auto clicked = [this, index] {
    lowOnTokens_->hide();
    chooseTab(index);
  };
  const Ref<ToggleButton> button = ui.toggle(child, category, index == 0, {this, clicked});
  button->setLabel(I18n::getVar(category));
  tabs_.push_back({category, button});
}

/// On phones the tabs and the X stand on top of the panel, where a tap beside them would start a
/// match.
void Store::growTopRow(double around) {
  constexpr double HALF_GAP = 3;
  for (const Tab& tab : tabs_) {
    // Only the outer sides of the row get the full growth. With 40, the first tab grows by 40 on
    // its left but by 3 towards its neighbour, so that the tabs don't take each other's taps.
    const double left = &tab == &tabs_.front() ? around : HALF_GAP;
    const double right = &tab == &tabs_.back() ? around : HALF_GAP;
    tab.button->growHitArea(left, right, around);
  }
  closeBtn_->growHitArea(around, 0, 0);  // an arrow is right below it
}

// Loading. Of overlapping requests of one kind, only the first reply finds a listener.

void Store::getVirtualItems() {
  // Stays set until gotStoreItems, so a load that fails or runs out of time can be told from a
  // finished one.
  areListsMissing_ = true;
  lists_->begin({this, &Store::updatePriceButtons});
  // The wait has begun, so takesMoney() is now false and the dollar buttons must show it. When the
  // time runs out, the same method runs again and enables them.
  updatePriceButtons();
  service()->listen(BGLoaderEvent::LOAD_VIRTUAL_ITEMS_SUCCESS, {this, &Store::gotVirtualItems});
  service()->getVirtualItems();
}

void Store::loadMissingLists() {
  // Unlike networkChanged, this leaves a running load alone.
  if (areListsMissing_ && !lists_->isWaiting()) getVirtualItems();
}

/// A load that the lost network has cut off may still wait for its time-out.
void Store::networkChanged() {
  if (areListsMissing_ && World::current().network().online()) getVirtualItems();
}

void Store::gotVirtualItems(const BGLoaderEvent& result) {
  service()->unlisten(BGLoaderEvent::LOAD_VIRTUAL_ITEMS_SUCCESS, {this, &Store::gotVirtualItems});
  // The player's list keeps its old records until gotStoreItems, so the panel goes on showing the
  // last items in the meantime.
  Item::setAllItems(result.data["items"]);
  getStoreItems();
}

void Store::getStoreItems() {
  service()->listen(BGLoaderEvent::LOAD_STORE_ITEMS_SUCCESS, {this, &Store::gotStoreItems});
  // A new id for each request lets gotStoreItems drop the replies to earlier ones.
  requestId_ = Utils::generateRandomString(10);
  service()->getStoreItems(requestId_);
}

void Store::gotStoreItems(const BGLoaderEvent& result) {
  // The listener stays in place for a dropped reply, because the one that matches is still to
  // come.
  if (result.request["rnd"] != Value(requestId_)) return;
  service()->unlisten(BGLoaderEvent::LOAD_STORE_ITEMS_SUCCESS, {this, &Store::gotStoreItems});
  areListsMissing_ = false;
  // The wait must end before redraw(), which asks takesMoney() whether to enable the price
  // buttons.
  lists_->end();
  Item::setCurItems(result.data["data"]);
  // While the purchase still waits for its answer, this list may be older than the purchase and
  // would make it look failed. Once settled, it no longer holds back the price buttons that
  // redraw() sets.
  if (!ui.answer().isWaiting()) showPurchase();
  redraw();
  // These items are selected already, so selectItem passes them to the match without telling the
  // server again; null is ignored. Blessings and gifts are left out, since selecting one would
  // play it.
  selectItem(Item::getSelectedItem(ItemCategory::DICE));
  if (hasMascots_) selectItem(Item::getSelectedItem(ItemCategory::MASCOTS));
  selectItem(Item::getSelectedItem(ItemCategory::CUPS));
  if (MyWallet::instance()) MyWallet::instance()->getCoins();
}

/// A new level unlocks items.
void Store::gotNewMessages() {
  for (const Ref<UserMessage>& message : MyMessages::INSTANCE()->getMessages()) {
    if (message.is<XPMessageLevelUp>()) updateVirtualItems();
  }
}

// The panel.

void Store::openCategory(const Text& category) {
  const Text shown =
      category == ItemCategory::MASCOTS && !hasMascots_ ? Text(ItemCategory::DICE) : category;
  const auto tab = std::ranges::find(tabs_, shown, &Tab::category);
  // A category without a tab leaves the panel as it is.
  if (tab != tabs_.end()) chooseTab(static_cast<std::size_t>(tab - tabs_.begin()));
}

void Store::chooseTab(std::size_t index) {
  // Every tab is set, even when the current one is tapped, so that just the chosen one is on. The
  // slots are redrawn only if the tab has changed.
  for (std::size_t i = 0; i < tabs_.size(); ++i) tabs_[i].button->toggle(i == index);
  if (std::exchange(currentTab_, index) != index) redraw();
}

/// An arrow is enabled only while there is such a page.
void Store::turnPage(std::ptrdiff_t step) {
  lowOnTokens_->hide();
  // A step of -1 becomes the largest unsigned value, and adding it wraps round: page 2 turns into
  // page 1. On page 0 it would wrap to a huge number, so the left arrow has to be disabled there.
  tabs_[currentTab_].page += static_cast<std::size_t>(step);
  redraw();
}

void Store::redraw() {
  const Tab& tab = tabs_[currentTab_];
  const Item::Items items = Item::getItemsInStore(tab.category);
  // With 7 items, page 1 starts at index 5, fills two slots and clears three. next ends at 10,
  // which is not below 7, so the right arrow is disabled. On page 0 it ends at 5 and the arrow is
  // enabled.
  std::size_t next = tab.page * ITEMS_PER_PAGE;
  for (const Ref<ItemButton>& slot : slots_) {
    next < items.size() ? slot->setItem(items[next]) : slot->clear();
    ++next;
  }
  leftBtn_->setEnabled(tab.page > 0);
  rightBtn_->setEnabled(next < items.size());
  tooltip_->setVisible(false);
}

void Store::updateSelectButtons() {
  for (const Ref<ItemButton>& slot : slots_) slot->updateSelectButton();
}

void Store::updatePriceButtons() {
  for (const Ref<ItemButton>& slot : slots_) slot->updatePriceButtons();
}

/// A swipe over the panel is no tap: players expect it to turn the page, not to buy.
void Store::pointerReleased() {
  Input& input = Input::current();
  if (input.hasMoved()) input.dropClick();
}

void Store::pointerMoved(const PointerEvent& event) {
  // Hidden first, then shown again if the pointer is over a slot, so that leaving the slots is
  // enough to remove it.
  tooltip_->setVisible(false);
  for (const Ref<ItemButton>& slot : slots_) {
    if (slot->contains(event.target().as<DisplayObject>())) showToolTip(*slot);
  }
}

void Store::showToolTip(const ItemButton& storeItem) {
  const Ref<Item>& item = storeItem.getItem();
  // The text is about buying, so empty slots, owned items and locked items get none.
  if (!item || item->isOwned() || storeItem.isLocked()) return;
  Controls(tooltip_).text("txt", tooltipOf(*item));
  tooltip_->setVisible(true);
  placeOnScreen(tooltip_, storeItem.x() + storeItem.width() / 2);
}

void Store::close() {
  tooltip_->setVisible(false);
  lowOnTokens_->hide();
}

// Buying.

void Store::purchaseItem(const ItemButton& storeItem) {
  const Ref<Item> item = storeItem.getItem();
  close();
  // An earlier purchase is not settled yet. Loading the lists finds out about it, where buying now
  // could pay twice.
  if (boughtItemId_ != Item::NONE) return updateVirtualItems();
  // Written as a negated >= so that a price that is not a number also counts as too high.
  if (!(MyWallet::instance()->currentBalance() >= item->price)) {
    lowOnTokens_->show();
    return placeOnScreen(lowOnTokens_, storeItem.x() + 65);
  }
  buy(item->id);
  track("Store click buy with tokens", *item);
}

void Store::buy(std::int32_t itemId) {
  // The id and the wait are both set before the buttons are updated, since takesPurchases() reads
  // them. If no answer comes in time, loadPurchase fetches the lists to learn the outcome.
  boughtItemId_ = itemId;
  ui.answer().begin({this, &Store::loadPurchase});
  updatePriceButtons();
  service()->purchaseItem(itemId);
}

bool Store::takesPurchases() {
  // If both waits are over and the id is still set, the load has failed. The buttons then take
  // taps again, and a tap on a coin price loads the lists once more.
  return boughtItemId_ == Item::NONE || !(ui.answer().isWaiting() || lists_->isWaiting());
}

/// The answer may come after its time. The failed report of a coin purchase has the same event.
void Store::purchaseAnswered(const BGLoaderEvent& result) {
  if (result.request["method"] != Value("purchaseItem")) return;
  // An answer about another item does not end the current wait, but the lists are loaded all the
  // same.
  if (result.request["itemId"] == Value(boughtItemId_)) ui.answer().end();
  loadPurchase();
}

/// A list that is still on its way may lack the purchase.
void Store::loadPurchase() {
  // No reply matches an empty id, so one already under way is dropped until getStoreItems sets a
  // new id.
  requestId_ = nullptr;
  updateVirtualItems();
}

/// Only the lists tell whether a purchase without an answer was made.
void Store::showPurchase() {
  // Both ids are cleared before anything else, so each purchase is settled once. With no purchase
  // the two are equal at NONE, which is why id is tested before isAnnounced is used.
  const std::int32_t id = std::exchange(boughtItemId_, Item::NONE);
  const bool isAnnounced = std::exchange(announcedItemId_, Item::NONE) == id;
  if (id == Item::NONE) return;
  const Ref<Item> item = Item::getItem(id);
  if (!item || !item->isOwned()) return Shell::instance()->showPurchaseCompleteMessage(false);
  // A blessing or gift is not selected here, because that would play it at once.
  if (isAnnounced && item->lastsForMatch()) selectItem(item);
}

bool Store::canGetNow(std::int32_t itemId) {
  const Ref<Item> item = Item::getItem(itemId);
  if (!item) return true;  // the server decides
  return item->isForSale() && takesPurchases() &&
         MyWallet::instance()->currentBalance() >= item->price;
}

void Store::getItNow(std::int32_t itemId) {
  if (canGetNow(itemId)) {
    // Set along with the bought id, so that showPurchase can tell this purchase from one made in
    // the panel.
    announcedItemId_ = itemId;
    buy(itemId);
  } else {
    // The item exists here, because canGetNow returns true for an id that is not in the list.
    StoreContainer::INSTANCE()->openOn(Item::getItem(itemId)->category);
  }
}

void Store::buyItNow(std::int32_t itemId) {
  const Ref<Item> item = Item::getItem(itemId);
  if (item && !item->isForSale()) return StoreContainer::INSTANCE()->openOn(item->category);
  purchaseItemFb(itemId);
}

void Store::resetApp() {
  close();
  ui.answer().end();
  lists_->end();
  areListsMissing_ = false;
  // A reply with the former player's items that is still under way no longer matches, and is
  // dropped.
  requestId_ = nullptr;
  boughtItemId_ = announcedItemId_ = Item::NONE;
  Item::setAllItems({});
  Item::setCurItems({});
  redraw();
}

void Store::purchaseForMoney(const ItemButton& storeItem) {
  areListsMissing_ ? loadMissingLists() : purchaseItemFb(storeItem.getItem()->id);
}

void Store::purchaseItemFb(std::int32_t itemId) {
  lowOnTokens_->hide();
  Globals->purchaseSource = PurchaseSource::SHOP;
  Display::exitFullScreen();
  // The page can report back through the updateVirtualItems callback, which loads the lists again.
  // boughtItemId_ is not set, so a payment that is not completed brings up no failure message.
  JavaScript::call("qdr.backgammon.store.purchaseItemFb", itemId, PurchaseSource::SHOP);
  if (const Ref<Item> item = Item::getItem(itemId)) track("Store click buy with dollars", *item);
}

// Choosing and using.

void Store::setChoices(const Ref<ItemChoices>& choices) {
  choices_ = choices;
}

void Store::selectItem(const Ref<Item>& item) {
  if (!item) return;
  lowOnTokens_->hide();
  // Read before deselectItems clears the flag, as the end of the method depends on it.
  const bool wasSelected = item->selected;
  Item::deselectItems(item->category);
  item->selected = true;
  updateSelectButtons();

  // The match is told even if the item was selected before, so that it learns the choice after a
  // load and a gift can be sent again. Without a receiver this part is skipped.
  if (const Ref<ItemChoices> match = choices_.lock()) {
    if (item->category == ItemCategory::DICE) match->sendDice(item->id);
    if (item->category == ItemCategory::BLESSINGS) match->useBless(item->id);
    if (item->category == ItemCategory::MASCOTS && hasMascots_) match->sendMascot(item->id);
    if (item->category == ItemCategory::GIFTS) match->sendGift(item->id);
    if (item->category == ItemCategory::CUPS) match->sendCup(item->id);
  }
  // The server gets a choice only when it changes.
  if (wasSelected) return;
  service()->selectItem(true, item->id);
  track("Store select item", *item);
}

void Store::deselectItem(const Ref<Item>& item) {
  lowOnTokens_->hide();
  const bool wasSelected = item->selected;
  // Clears the flag for the whole category, so wasSelected has to be read first.
  Item::deselectItems(item->category);
  updateSelectButtons();

  // An item whose last use was just spent stays for the rest of the match.
  if (const Ref<ItemChoices> match = choices_.lock(); match && item->usesLeft != 0) {
    if (item->category == ItemCategory::DICE) match->sendRemoveDice();
    if (item->category == ItemCategory::MASCOTS && hasMascots_) match->sendRemoveMascot();
    if (item->category == ItemCategory::CUPS) match->sendRemoveCup();
  }
  if (!wasSelected) return;
  service()->selectItem(false, item->id);
  track("Store deselect item", *item);
}

void Store::useItem(std::int32_t itemId) {
  lowOnTokens_->hide();
  const Ref<Item> item = Item::getItem(itemId);
  if (!item) return;
  item->useItem();
  // The number on the button has changed. After the last use, the slot also loses its ribbon and
  // shows a price or a level again.
  redraw();
  track("Store use item", *item);
}

/// The check value is built from the own id, also for a use of the opponent's.
void Store::reportUseItem(std::int32_t userId, std::int32_t itemId, bool isSingle) {
  // Uses by the bot, and turns without an item, are not reported.
  if (userId == BOT_ID || itemId == Item::NONE) return;
  // Added in 64 bits because two 32-bit ids can exceed the 32-bit range. For user 1000 and item 25
  // the hashed text is "1025" followed by the key.
  const std::int64_t sum = std::int64_t{StaticConfig->my_user_id} + itemId;
  service()->useItem(userId, itemId, md5(std::to_string(sum) + Globals->HASH_KEY), isSingle);
}

bool Store::isEnabled(const Text& category) const {
  if (category == ItemCategory::BLESSINGS) return enableBlessing_;
  if (category == ItemCategory::GIFTS) return enableGifts_;
  // Dice and cups can be chosen at any time.
  return category != ItemCategory::MASCOTS || enableMascots_;
}

void Store::enableBlessing(bool enable) {
  enableBlessing_ = enable;
  // Only the slots on view are updated. Other pages ask isEnabled() when redraw() fills them.
  updateSelectButtons();
}

void Store::enableGifts(bool enable) {
  enableGifts_ = enable;
  updateSelectButtons();
}

void Store::enableMascots(bool enable) {
  if (hasMascots_) enableMascots_ = enable;
  updateSelectButtons();
}

}  // namespace bg
