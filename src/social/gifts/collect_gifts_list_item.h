#pragma once

#include "social/gifts/collect_gifts_config.h"
#include "social/lists/list_row.h"

namespace bg {

/// One gift, with the button that collects it and sends one back.
class CollectGiftsListItem final : public ListRow {
 public:
  CollectGiftsListItem(ReceivedGift gift, std::size_t position)
      : gift_(std::move(gift)), position_(position) {}

 private:
  void init() override;
  void addGiftPicture(const DisplayObject& button);
  void collect();
  void track() const;

  const ReceivedGift gift_;
  const std::size_t position_;
};

}  // namespace bg
