/*
 * Draws one slot of the items store and turns its taps into calls on the store. Filling a slot
 * clears it first, then shows the one button that fits the item: select if it is owned, a level
 * notice if it is locked, or else its price in coins or dollars. The update methods refresh the
 * buttons in place when a selection or a purchase changes, without loading the picture again. Taps
 * to buy or select count only while the store's container is seen.
 */
#include "store/items/item_button.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/widgets/image.h"
#include "runtime/input/input.h"
#include "store/items/store.h"
#include "store/items/store_container.h"

namespace bg {

namespace {

constexpr const char* SELECT = "use_btn";
constexpr const char* BUY_WITH_COINS = "buy_with_tokens_btn";
constexpr const char* BUY_WITH_DOLLARS = "buy_with_dollars_btn";
constexpr const char* LOCKED = "locked_btn";
constexpr double EMPTY_ALPHA = 0.12;

/// These labels are not translated.
Text selectLabelOf(const Item& item) {
  const char* verb = item.category == ItemCategory::GIFTS ? "Send" : "Use";
  // Selected dice with 3 uses left read "In-Use (3 games)", while a gift with 3 reads "Send (3
  // times)" even when it is selected, since each tap plays it once more.
  const std::string label = item.lastsForMatch() && item.selected ? "In-Use" : verb;
  if (item.usesLeft == Item::UNLIMITED) return label + " (unlimited)";
  const char* unit = item.lastsForMatch() ? " games)" : " times)";
  return label + " (" + std::to_string(item.usesLeft) + unit;
}

Text priceLabelOf(const Text& price) {
  return I18n::getVar("$$price$", {{"price", price}});
}

}  // namespace

// The title's format and height are read here, before an item has set any text, so that clear()
// can restore them. ui is declared ahead of both fields because they are read through it.
ItemButton::ItemButton(const Ref<Container>& art, Store& store)
    : SpriteWrapper(art),
      store_(store),
      ui(art),
      titleFormat_(ui.get<TextField>("title")->format()),
      titleY_(ui.get<TextField>("title")->y()) {
  if (ui.has("ribon/label")) ui.text("ribon/label", I18n::getVar("Owned"), 7);
  for (const char* button : {SELECT, BUY_WITH_COINS, BUY_WITH_DOLLARS, LOCKED}) ui.show(button);
  selectBtn_ = ui.toggle(SELECT, "item.selectBtn", false, {this, &ItemButton::selectClicked});
  const auto payCoins = [this] {
    if (StoreContainer::INSTANCE()->isSeen()) store_.purchaseItem(*this);
  };
  const auto payDollars = [this] {
    if (StoreContainer::INSTANCE()->isSeen()) store_.purchaseForMoney(*this);
  };
  ui.button(BUY_WITH_COINS, "item.buyWithCoinsBtn", {this, payCoins});
  ui.button(BUY_WITH_DOLLARS, "item.buyWithDollarsBtn", {this, payDollars});
  ui.button(LOCKED, "item.lockedBtn", {});
}

ItemButton::~ItemButton() = default;

void ItemButton::clear() {
  for (const char* child : {SELECT, BUY_WITH_COINS, BUY_WITH_DOLLARS, LOCKED, "ribon"}) {
    ui.hide(child);
  }
  // Emptying picture_ first means that a slot cleared twice in a row, as when setItem follows
  // clear(), takes its picture down once.
  if (const Ref<Image> picture = std::exchange(picture_, nullptr)) {
    picture->dispose();
    picture->detach();
  }
  const auto title = ui.get<TextField>("title");
  title->setText("");
  // Whatever was done to fit the last title must not carry over to the next one.
  title->setFormat(titleFormat_);
  title->setY(titleY_);
  ui.get<Clip>("back")->stopAt(1);
  ui.get("back")->setAlpha(EMPTY_ALPHA);
  item_ = nullptr;
}

// The item must not be null, as its name is read at once. clear() has hidden every button, so
// showButton() only has to show the right one.
void ItemButton::setItem(const Ref<Item>& item) {
  clear();
  item_ = item;
  ui.get("back")->setAlpha(1);
  ui.text("title", item->name);
  ui.show("ribon", item->isOwned());
  showButton();
  updatePriceButtons();
  loadPicture();
}

bool ItemButton::isLocked() const {
  return item_ && item_->isLocked();
}

void ItemButton::showButton() {
  // Ownership is tested first, so an owned item can be used even below its level. An item in
  // neither currency gets no button.
  if (item_->isOwned()) {
    ui.show(SELECT);
    updateSelectButton();
  } else if (isLocked()) {
    showButton(LOCKED,
               I18n::getVar("Unlock level $minXpLevel$", {{"minXpLevel", item_->minXpLevel}}));
  } else if (item_->currency == ItemCurrency::COINS) {
    showButton(BUY_WITH_COINS, priceLabelOf(item_->priceWithComma()));
  } else if (item_->currency == ItemCurrency::DOLLARS) {
    showButton(BUY_WITH_DOLLARS, priceLabelOf(StaticGUI::formatDecimalNumber(item_->price, 2)));
  }
}

void ItemButton::showButton(const char* child, const Text& label) {
  ui.show(child);
  ui.get<Button>(child)->setLabel(label);
}

// Sets both buttons, hidden or not, and needs no item, so the store can call it on empty slots
// too.
void ItemButton::updatePriceButtons() {
  ui.get<Button>(BUY_WITH_COINS)->setEnabled(store_.takesPurchases());
  ui.get<Button>(BUY_WITH_DOLLARS)->setEnabled(store_.takesMoney());
}

void ItemButton::updateSelectButton() {
  if (!item_) return;
  // Blessings and gifts never look chosen, even while their selected flag is set.
  const bool isChosen = item_->lastsForMatch() && item_->selected;
  ui.get<Clip>("back")->stopAt(isChosen ? 2 : 1);
  selectBtn_->toggle(isChosen);
  selectBtn_->setEnabled(store_.isEnabled(item_->category));
  selectBtn_->setLabel(selectLabelOf(*item_));
}

/// The picture lies below the ribbon.
void ItemButton::loadPicture() {
  using namespace ItemCategory;
  const bool isPizza = item_->name == "Pizza";
  const bool isTall = item_->category == CUPS || item_->category == MASCOTS || isPizza;
  picture_ = make<Image>(item_->url, Image::Options{.center = true});
  picture_->moveTo(Environment::isPhone() ? 82 : 67, isTall ? 75 : 80);
  if (isPizza && item_->category == GIFTS && item_->isOwned()) picture_->setScale(0.95);
  // Taking the ribbon's own index pushes the ribbon up by one. Adding the picture at the end would
  // cover the ribbon.
  ui.art()->addAt(picture_, static_cast<std::size_t>(ui.art()->indexOf(ui.get("ribon"))));
}

void ItemButton::selectClicked() {
  // A second tap taken as a click would undo the choice of dice, or send a gift twice.
  if (Input::current().isSecondTap() || !StoreContainer::INSTANCE()->isSeen()) {
    return updateSelectButton();  // the click has changed its art
  }
  // Using the item can redraw the store, which refills item_. The store's methods take a
  // reference, so they get this copy, which stays the same.
  const Ref<Item> item = item_;
  item->lastsForMatch() && item->selected ? store_.deselectItem(item) : store_.selectItem(item);
}

}  // namespace bg
