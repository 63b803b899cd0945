#pragma once

#include "runtime/display/container.h"

#include <array>
#include <cstdint>

namespace bg {

class BoardEffect;
class Level;
struct Dices;

/// Plays a location's effects on the board, now and then when the player rolls a double.
class EffectsContainer final : public Container {
 public:
  static bool isEffectsAvailable(const Ref<Level>& level);

  explicit EffectsContainer(const Ref<Level>& level);
  ~EffectsContainer() override;

  void loadEffects();
  /// Shows an effect for every double six, and for every third or fourth of all doubles.
  void checkDicesForDouble(const Dices& dices);
  /// Has no effect while none is loaded.
  void showRandomEffect();
  void dispose();

 private:
  const Ref<Level> level_;
  std::array<Ref<BoardEffect>, 2> effects_;  // null where the location has none
  std::int32_t randomDoubleNum_;             // the doubles to wait for
};

}  // namespace bg
