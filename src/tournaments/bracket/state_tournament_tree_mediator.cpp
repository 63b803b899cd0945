/*
 * Ties the bracket screen to the current tournament for as long as the screen is up. added()
 * collects the screen, popups and tree, then binds the events; from there UPDATE_TREE leads to
 * refresh(), a resize to layOut(), and wins, losses and leaving to popups. removed() undoes all
 * this, and the handlers in between rely on screen_ and popups_ being set.
 */
#include "tournaments/bracket/state_tournament_tree_mediator.h"

#include "app/display/display_port.h"
#include "app/services/java_script.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "tournaments/bracket/state_tournament_tree.h"
#include "tournaments/bracket/tournament_tree.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/popups/tournament_leave_popup.h"
#include "tournaments/popups/tournament_lost_popup.h"
#include "tournaments/popups/tournament_won_popup.h"

#include <algorithm>

namespace bg {

StateTournamentTreeMediator::StateTournamentTreeMediator() = default;
StateTournamentTreeMediator::~StateTournamentTreeMediator() = default;

void StateTournamentTreeMediator::postConstruct() {
  World::current().components().mediate(this, &StateTournamentTreeMediator::added,
                                        &StateTournamentTreeMediator::removed);
}

void StateTournamentTreeMediator::added(StateTournamentTree& screen) {
  screen_ = &screen;
  TournamentEvent::raise(TournamentEvent::TREE_ADDED);
  popups_ = make<PopupManager>(screen.messageContainer());
  // Without a current tournament tree_ stays null, and layOut() then places only the button and
  // the background.
  if (const auto model = tournaments_->currentTournamentLocation()) tree_ = model->tree();
  bind();
  layOut();
  refresh();
  // Comes last, so that any event it raises finds the bindings, popups and tree ready.
  if (tournaments_->isInTournamentMatch()) tournaments_->matchFinished();
}

void StateTournamentTreeMediator::removed(StateTournamentTree&) {
  // Released first, since the handlers use screen_ and popups_, which are cleared next.
  bindings_.dispose();
  screen_ = nullptr;
  std::exchange(popups_, nullptr)->dispose();
  const Ref<AbstractTournamentTree> tree = std::exchange(tree_, nullptr);
  // While a tournament is current its model still hands out this tree, and the next added() takes
  // it up again. Only without one is the tree disposed of here.
  if (tree && !tournaments_->currentTournamentLocation()) tree->dispose();
  // Registered outside bindings_, so it needs its own removal.
  JavaScript::removeCallback(JSCallbacksEnum::ON_RETURN_MAIN_LOBBY);
  TournamentEvent::raise(TournamentEvent::TREE_REMOVED);
}

void StateTournamentTreeMediator::bind() {
  bindings_.on(screen_->closeButton(), PointerEvent::CLICK,
               {this, &StateTournamentTreeMediator::tryToLeave});
  bindings_.on(screen_->stage(), DisplayEvent::RESIZE,
               {this, &StateTournamentTreeMediator::layOut});
  bindings_.onDispatcher(TournamentEvent::UPDATE_TREE,
                         {this, &StateTournamentTreeMediator::refresh});
  bindings_.onDispatcher(TournamentEvent::PLAYER_WIN,
                         {this, [this] { show(make<TournamentWonPopup>()); }});
  bindings_.onDispatcher(TournamentEvent::PLAYER_LOSE,
                         {this, &StateTournamentTreeMediator::showLost});
  bindings_.onDispatcher(TournamentEvent::BLOCK_UI, {this, [this] { setClosable(false); }});
  bindings_.onDispatcher(TournamentEvent::UNBLOCK_UI, {this, [this] { setClosable(true); }});
  JavaScript::addCallback(JSCallbacksEnum::ON_RETURN_MAIN_LOBBY,
                          {this, &StateTournamentTreeMediator::tryToLeave});
}

/// The background covers the port; the bracket fits into it.
void StateTournamentTreeMediator::layOut() {
  const Rect port = DisplayPort::instance()->portBox();
  const Ref<Button> close = screen_->closeButton();
  // Scaled before it is measured, since the position depends on the scaled size. In a port of 1000
  // by 600, a button that is then 40 by 40 goes to (480, -280), the upper right corner as seen
  // from the centre.
  close->setScale(0.5);
  close->moveTo((port.width - close->width()) / 2, (close->height() - port.height) / 2);

  const Ref<DisplayObject> background = screen_->background();
  // Back to natural size before measuring, or each resize would build on the last scale. A port of
  // 1000 by 600 and a background of 800 by 600 give max(1.25, 1), so 1.25 covers both directions.
  background->setScale(1);
  background->setScale(
      std::max(port.width / background->width(), port.height / background->height()));

  const Ref<Container> bracket = tree_ ? tree_->treeSprite() : nullptr;
  if (!bracket) return;
  const Ref<DisplayObject> room = bracket->child(AbstractTournamentTree::BACKGROUND_NAME);
  bracket->moveTo(0, 0);
  // The smaller ratio keeps the whole room inside: 500 by 400 in a port of 1000 by 600 gives
  // min(2, 1.5), so 1.5. The room is a child measured inside the bracket, so the bracket's earlier
  // scale does not matter.
  bracket->setScale(std::min(port.width / room->width(), port.height / room->height()));
  screen_->treeContainer()->add(bracket);
}

void StateTournamentTreeMediator::refresh() {
  World::current().device().keepScreenOn();  // the player may be waiting for his next match
  if (const Ref<TournamentData> data = tournaments_->currentTournamentData()) {
    // Needs tree_ whenever the controller has data.
    tree_->updateTree(*data, tournaments_->matchNotifications());
  }
  screen_->showTournamentId(tournaments_->tournamentID());
}

void StateTournamentTreeMediator::setClosable(bool isClosable) {
  screen_->closeButton()->setPointerEnabled(isClosable);
  screen_->closeButton()->setChildrenEnabled(false);
}

void StateTournamentTreeMediator::tryToLeave() {
  // Leaving a current tournament goes through the popup first; without one, LEAVE is raised at
  // once.
  if (tournaments_->currentTournamentLocation()) return show(make<TournamentLeavePopup>());
  TournamentEvent::raise(TournamentEvent::LEAVE);
}

/// The bracket keeps its last picture.
void StateTournamentTreeMediator::showLost() {
  show(make<TournamentLostPopup>());
  // Must name the same handler as bind(). Later updates then no longer reach refresh(), while a
  // resize still lays the bracket out.
  Inject<EventDispatcher>()->unlisten(TournamentEvent::UPDATE_TREE,
                                      {this, &StateTournamentTreeMediator::refresh});
}

void StateTournamentTreeMediator::show(const Ref<Popup>& popup) {
  popups_->showPopup(popup, {.background = true, .tween = true});
}

}  // namespace bg
