#pragma once

#include "lobby/carousel/level_icon.h"

namespace bg {

/// A location in the lobby's carousel: its name, stakes and picture. While it is locked, pointing
/// at it shows from which level it is open.
class LocationIcon final : public LevelIcon {
 public:
  explicit LocationIcon(const Ref<Level>& level);

  /// Marks the highest location that the player can afford.
  void highlight(bool on) { ui.show("highlight", on); }
  void unlock() override;

  void rollOver() override;
  void rollOut() override;
};

}  // namespace bg
