#pragma once

#include "match/items/virtual_item.h"

namespace bg {

/// A figure that stands beside the board and moves by itself. Hidden and silent on phones.
class Mascot final : public VirtualItem {
 public:
  explicit Mascot(bool isOwn);

 private:
  void onSuccess() override;
  void playSound() override;
};

}  // namespace bg
