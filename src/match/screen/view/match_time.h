#pragma once

#include "runtime/display/text/text_field.h"

namespace bg {

/// The time that one player has left for a whole tournament match.
class MatchTime final {
 public:
  explicit MatchTime(Ref<TextField> field);

  const Ref<TextField>& field() const { return field_; }
  /// The text turns red for good once a fifth of the match's time, or less, is left.
  void setSeconds(std::int32_t seconds);
  /// The time of the player who waits is black.
  void setOnTurn(bool isOnTurn);

 private:
  Ref<TextField> field_;
  std::int32_t seconds_ = -1;
  bool isLow_ = false;
};

}  // namespace bg
