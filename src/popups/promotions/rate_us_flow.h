#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class AppEvent;
class BGLoaderEvent;
class RateUsStep;

/// Leads through the steps of rating the app, on a layer that shows only while it holds one.
class RateUsFlow final : public Object, public IDisposable {
 public:
  explicit RateUsFlow(const Ref<Container>& layer);
  ~RateUsFlow() override;

  /// Asks the server, and begins if it agrees.
  void ask();
  void dispose() override;

 private:
  void answered(const BGLoaderEvent& result);
  void stepEnded(const AppEvent& event);
  /// Null ends the flow.
  void show(const Ref<RateUsStep>& step);

  Controls ui;
  const Ref<Container> layer_;
  Ref<RateUsStep> step_;
};

}  // namespace bg
