#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

#include <functional>

namespace bg {

class AppEvent;
class BGLoaderEvent;
class RateUsStep;

/// Leads through the steps of rating the app, on a layer that shows only while it holds one. The
/// first step waits until the screen is not busy, if need be until its next showing, because the
/// server agrees to it only once.
class RateUsFlow final : public Object, public IDisposable {
 public:
  RateUsFlow(const Ref<Container>& layer, std::function<bool()> isBusy);
  ~RateUsFlow() override;

  /// Whether a step waits for the player.
  static bool isDue();
  /// Asks the server, and begins if it agrees.
  void ask();
  void dispose() override;

 private:
  void answered(const BGLoaderEvent& result);
  void begin();
  void stepEnded(const AppEvent& event);
  /// Null ends the flow.
  void show(const Ref<RateUsStep>& step);

  Controls ui;
  const Ref<Container> layer_;
  const std::function<bool()> isBusy_;
  Pending waiting_;
  Ref<RateUsStep> step_;
};

}  // namespace bg
