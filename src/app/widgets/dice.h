#pragma once

#include "app/i_disposable.h"
#include "app/widgets/sprite_wrapper.h"
#include "runtime/core/callback.h"
#include "runtime/display/clip.h"

#include <cstdint>

namespace bg {

/// A pair of dice that rolls and comes to rest on two given faces. It is hidden until the first
/// roll.
class Dice final : public SpriteWrapper, public IDisposable {
 public:
  explicit Dice(const Ref<Clip>& asset);

  void roll(std::int32_t biggerDice, std::int32_t smallerDice,
            const Callback<>& onDropComplete = {});
  void dispose() override;

 private:
  void turnUp();
  void rest();

  Ref<Clip> asset_;
  std::int32_t biggerDice_ = 1;
  std::int32_t smallerDice_ = 1;
  Callback<> onDropComplete_;
};

}  // namespace bg
