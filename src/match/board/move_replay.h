#pragma once

#include "match/board/board_position.h"
#include "runtime/tween/frame_clock.h"

#include <deque>

namespace bg {

/// Plays a turn on the engine column by column: each piece fades out on its source and in on its
/// target.
class MoveReplay final : public Object {
 public:
  MoveReplay(Ref<BackGammonBoard> logic, Ref<BoardPosition> position);

  /// Commits the turn at the end, then calls back. Columns that the engine refuses are skipped.
  void start(const List<std::int32_t>& columns, const Callback<>& onComplete);
  bool isActive() const { return isActive_; }
  /// Stops where it is, without the callback, and makes every piece opaque.
  void stop();

 private:
  void next();
  void commit();

  const Ref<BackGammonBoard> logic_;
  const Ref<BoardPosition> position_;
  std::deque<std::int32_t> columns_;
  Callback<> onComplete_;
  Pending fading_;
  bool isActive_ = false;
};

}  // namespace bg
