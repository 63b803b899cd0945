#pragma once

#include "popups/xp/tool_tip.h"

#include <cstdint>
#include <optional>

namespace bg {

/// Shows the player's experience. It follows MyXp and plays a rise at one point per frame, across
/// level-ups; a subclass draws each state.
class XPBar : public SpriteWrapper, public IDisposable {
 public:
  explicit XPBar(const Ref<Container>& asset);

  /// Values that are not above the shown ones change nothing.
  void updateXP(std::int32_t xp, std::int32_t nextLevelXp, std::int32_t level);

  const Ref<Container>& asset() const { return ui.art(); }
  /// Null when the art has no child "tooltip_mc".
  const Ref<ToolTip>& tooltip() const { return tooltip_; }

  void dispose() override;

 protected:
  /// Draws the model's values, after the subclass's constructor has run.
  void created() override;
  virtual void render(std::int32_t xp, std::int32_t level, std::int32_t nextLevelXp) = 0;

  Controls ui;

 private:
  struct XpState {
    std::int32_t xp = 0;
    std::int32_t nextLevelXp = 0;
    std::int32_t level = 0;
  };

  void followModel();
  void fillStep();
  void stopFill();

  Ref<ToolTip> tooltip_;
  std::optional<XpState> state_;  // what shows; nothing before the first update
  XpState nextState_;
};

}  // namespace bg
