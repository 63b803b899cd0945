#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class BGLoaderEvent;
class LobbyLocations;
class LobbyView;

/// Shows the first lobby tip that the player has not seen, a moment after the lobby has opened and
/// after the daily bonus has closed. It waits while something covers the lobby. An invitation takes
/// the place of the tip, which comes again afterwards.
class LobbyTips final : public Object, public IDisposable {
 public:
  struct Options {
    bool isFirstShowing = false;  ///< of the lobby in this run
  };
  LobbyTips(const Ref<LobbyView>& view, const Ref<LobbyLocations>& locations,
            const Options& options);
  ~LobbyTips() override;

  /// Cancels the attempt that is pending.
  void cancel();
  void dispose() override;

 private:
  bool isLobbyCovered() const;
  void tryLater();
  void tryShow();
  void invited(const BGLoaderEvent& result);
  void pageAsked(const Value& name);

  Controls ui;
  const Ref<LobbyView> view_;
  const Ref<LobbyLocations> locations_;
  const Options options_;
  Pending attempt_;
};

}  // namespace bg
