#pragma once

#include "popups/popup_manager.h"
#include "runtime/inject/inject.h"

namespace bg {

class AbstractTournamentTree;
class StateTournamentTree;
class TournamentsController;

/// Serves each bracket screen in turn: lays it out, keeps its bracket current, and shows its
/// popups.
class StateTournamentTreeMediator final : public Object, public Injected {
 public:
  StateTournamentTreeMediator();
  ~StateTournamentTreeMediator() override;
  void postConstruct() override;

 private:
  void added(StateTournamentTree& screen);
  void removed(StateTournamentTree& screen);
  void bind();
  void layOut();
  void refresh();
  void setClosable(bool isClosable);
  void tryToLeave();
  void showLost();
  void show(const Ref<Popup>& popup);

  Ref<StateTournamentTree> screen_;
  Ref<AbstractTournamentTree> tree_;  ///< stays behind the won popup, when the controller has none
  Ref<PopupManager> popups_;
  Controls bindings_;
  Inject<TournamentsController> tournaments_;
};

}  // namespace bg
