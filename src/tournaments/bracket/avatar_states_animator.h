#pragma once

#include "app/helpers/label_animator.h"
#include "app/widgets/avatar.h"

namespace bg {

/// One seat of the bracket: the player's picture, and the player's state in that match.
class AvatarStatesAnimator final : public Avatar {
 public:
  static constexpr const char* STATES = "states";
  static constexpr const char* PLACEHOLDER = "place_holder";

  /// Takes the seat's clip STATES.
  explicit AvatarStatesAnimator(const Ref<Clip>& states);

  /// No effect with an empty address, or the one that it has.
  void load(const Text& url) override;

  void setSearching();
  void setWinner();
  void setLooser() { rest("#Lost"); }
  void setActive() { rest("#Active"); }
  void setInactive() { rest("#Inactive"); }

  void dispose() override;

 private:
  void setContent(const Ref<DisplayObject>& bmp) override;
  void rest(const char* label);

  const Ref<LabelAnimator> animator_;
  Text url_;
  Text state_;  ///< its label; null while the seat only searches or was found
};

}  // namespace bg
