#pragma once

#include "app/widgets/controls.h"
#include "runtime/inject/inject.h"

namespace bg {

class TournamentsController;

/// The sounds of the bracket screen: the search for the first match, each new round, the win.
class TournamentTreeSoundConroller final : public Object, public Injected {
 public:
  void postConstruct() override;

 private:
  void treeAdded();
  void evaluateRound();
  void left();

  std::int32_t lastRound_ = 0;  ///< in which the player was seen
  Controls bindings_;           ///< while the screen shows
  Inject<TournamentsController> tournaments_;
};

}  // namespace bg
