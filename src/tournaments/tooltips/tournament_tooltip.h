#pragma once

#include "app/widgets/controls.h"
#include "runtime/inject/components.h"

namespace bg {

/// The base of the two one-time tooltips. It stands on the tutorial layer, points at a control, and
/// follows that control when the stage is resized.
class TournamentTooltip : public Container, public Injected {
 public:
  void postConstruct() final;
  void preDestroy() final { ui.dispose(); }

  /// Whether a popup setting of the configuration asks for its tooltip.
  static bool isDue(const Value& setting);

 protected:
  TournamentTooltip(const Ref<Container>& art, const Ref<DisplayObject>& pivot);

  static void clear(const Value& setting);
  virtual void markShown() = 0;
  /// Takes the pivot's origin on the stage and its size; gives a place around the port's centre.
  virtual Point placeFor(const Rect& pivot) const = 0;

  Controls ui;

 private:
  void follow();

  const Weak<DisplayObject> pivot_;
};

}  // namespace bg
