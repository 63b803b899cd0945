#pragma once

#include "app/widgets/controls.h"
#include "store/items/item.h"

#include <vector>

namespace bg {

class BGLoaderEvent;
class ItemButton;
class ItemChoices;
class StoreLowOnTokens;

/// The items store: a panel with a tab for each category and five items to a page. It loads the
/// item lists and makes every server call about items. StoreContainer slides it in and out.
class Store final : public Container {
 public:
  /// The app's single panel, which the first call creates.
  static Ref<Store> INSTANCE();

  Store();
  ~Store() override;

  // Loading.
  /// Loads the catalogue, then the player's items.
  void getVirtualItems();
  void updateVirtualItems() { getVirtualItems(); }
  /// Loads the player's items only.
  void getStoreItems();
  /// Loads both lists if the last load has failed, or has taken more than 15 s.
  void loadMissingLists();

  // The panel.
  /// Shows the category's tab. Phones show the dice in place of the mascots.
  void openCategory(const Text& category);
  void showToolTip(const ItemButton& storeItem);
  /// Hides the tooltip and the low-on-coins panel.
  void close();
  Ref<Button> getCloseBtn() const { return closeBtn_; }
  /// Shows boards of that scale from the panel to the edges of the screen, and lets a finger hit a
  /// phone's tabs and X from further away. 0 ends both, for a match.
  void fitToLobby(double scale);

  // Buying.
  /// With coins; shows the low-on-coins panel when they do not suffice. While the lists lack the
  /// last purchase it loads them instead.
  void purchaseItem(const ItemButton& storeItem);
  /// With money. While the lists may lack a purchase it loads them instead.
  void purchaseForMoney(const ItemButton& storeItem);
  /// With money, through the hosting page.
  void purchaseItemFb(std::int32_t itemId);
  /// Whether the price buttons take taps: not while a purchase is on its way into the lists.
  bool takesPurchases();
  /// The same for prices in money, which take no taps while the lists load either.
  bool takesMoney() { return takesPurchases() && !lists_->isWaiting(); }

  // Announced items. The store opens on what it would not sell now.
  bool canGetNow(std::int32_t itemId);
  /// Buys the item with coins, and takes it into use.
  void getItNow(std::int32_t itemId);
  /// Buys the item with money.
  void buyItNow(std::int32_t itemId);

  /// Forgets the items, the last purchase and the balance, which may be another player's.
  void resetApp();

  // Choosing and using.
  /// The receiver is held weakly.
  void setChoices(const Ref<ItemChoices>& choices);
  void selectItem(const Ref<Item>& item);
  void deselectItem(const Ref<Item>& item);
  /// Spends one use of an item of the player's.
  void useItem(std::int32_t itemId);
  /// Tells the server that either player has used an item in a match.
  void reportUseItem(std::int32_t userId, std::int32_t itemId, bool isSingle);

  // Whether the items of a category can be chosen now.
  bool isEnabled(const Text& category) const;
  void enableBlessing(bool enable);
  void enableGifts(bool enable);
  void enableMascots(bool enable);

 private:
  struct Tab {
    Text category;
    Ref<ToggleButton> button;
    std::size_t page = 0;
  };

  void addTab(const char* child, const char* category);
  void growTopRow(double around);
  Ref<Button> addButton(const std::string& child, const Text& id, const Listener& onClick);
  void buy(std::int32_t itemId);
  void purchaseAnswered(const BGLoaderEvent& result);
  void loadPurchase();
  void networkChanged();
  void showPurchase();
  void gotNewMessages();
  void gotVirtualItems(const BGLoaderEvent& result);
  void gotStoreItems(const BGLoaderEvent& result);

  void chooseTab(std::size_t index);
  void turnPage(std::ptrdiff_t step);
  void redraw();
  void updateSelectButtons();
  void updatePriceButtons();
  void pointerReleased();
  void pointerMoved(const PointerEvent& event);

  Controls ui;
  const bool hasMascots_;
  std::vector<Tab> tabs_;
  std::size_t currentTab_ = 0;
  std::vector<Ref<ItemButton>> slots_;
  Ref<Button> closeBtn_;
  Ref<Button> leftBtn_;
  Ref<Button> rightBtn_;
  Ref<Container> tooltip_;
  Ref<StoreLowOnTokens> lowOnTokens_;

  const Ref<AnswerWait> lists_ = make<AnswerWait>();
  bool areListsMissing_ = false;               // since the last load began
  Text requestId_;                             // of the latest request for the player's items
  std::int32_t boughtItemId_ = Item::NONE;     // until the lists show the purchase
  std::int32_t announcedItemId_ = Item::NONE;  // to be taken into use once it is bought

  Weak<ItemChoices> choices_;
  bool enableBlessing_ = false;
  bool enableGifts_ = false;
  bool enableMascots_ = true;
};

}  // namespace bg
