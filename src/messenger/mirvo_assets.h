#pragma once

#include "app/services/i_assets.h"

namespace bg {

/// The art of phones and tablets.
class MirvoAssets final : public IAssets {
 public:
  static Ref<MirvoAssets> getInstance();

  double lobbyBckShelfY() override;

 protected:
  Ref<Clip> create(std::string_view operation) override;
};

}  // namespace bg
