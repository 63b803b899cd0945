#pragma once

#include "app/widgets/controls.h"
#include "store/items/item.h"

namespace bg {

class Image;
class Store;

/// One slot of the items store: an item's name and picture, and the one button that fits its state.
class ItemButton final : public SpriteWrapper {
 public:
  /// The store owns its slots.
  ItemButton(const Ref<Container>& art, Store& store);
  ~ItemButton() override;

  void setItem(const Ref<Item>& item);
  void clear();
  /// Null while the slot is empty.
  const Ref<Item>& getItem() const { return item_; }
  /// Whether the player's level is too low to buy the item.
  bool isLocked() const;
  void updateSelectButton();
  void updatePriceButtons();

 private:
  void showButton();
  void showButton(const char* child, const Text& label);
  void loadPicture();
  void selectClicked();

  Store& store_;
  Controls ui;
  const TextFormat titleFormat_;  // as drawn
  const double titleY_;
  Ref<ToggleButton> selectBtn_;
  Ref<Item> item_;
  Ref<Image> picture_;
};

}  // namespace bg
