/*
 * Runs the lobby in which a tournament is chosen: init() builds the view, fills its carousel and
 * wires buttons and events. A tap on a location starts a chain of two waits, first for the balance
 * in chooseLocation(), then for the hub in gotBalance(). awaited_ holds the current stage, and
 * stopWaiting() is the common way out for failure, a low balance and disposal, undoing just what
 * that stage had begun.
 */
#include "tournaments/lobby/state_tournament_lobby.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "lobby/carousel/tournament_location_icon.h"
#include "lobby/features/lobby_bonuses.h"
#include "lobby/settings/settings_popup.h"
#include "lobby/view/tournaments_lobby_views.h"
#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "model/player/level_icon_event.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "popups/notices/java_messages_handler.h"
#include "popups/tutorial/tutorial.h"
#include "room/client/room_logic.h"
#include "store/sales/sale.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/hub/signalr_service.h"
#include "tournaments/lobby/tournament_out_of_coins_popup.h"

namespace bg {

namespace {

void backToLobby() {
  Screens::setState(Screens::LOBBY);
}

}  // namespace

StateTournamentLobby::StateTournamentLobby() = default;
StateTournamentLobby::~StateTournamentLobby() = default;

// createView() must come first, since the steps after it use view_.
void StateTournamentLobby::init() {
  StateBase::init();
  createView();
  ui.own(make<LobbyBonuses>(view_));
  Sale::getInstance()->setMessageManager(view_->msm());
  addIcons();
  MiniGameConfig::getInstance()->whenLoaded(ui, {view_, &LobbyView::showMiniGameButtons});
  wireButtons();
  subscribe();
  // Shows the balance known now; the wallet event bound in subscribe() brings the later changes.
  showBalance();
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->addGraphics(this);
}

void StateTournamentLobby::createView() {
  view_ = Environment::isMobile() ? Ref<LobbyView>(make<TournamentsMobileLobbyView>())
                                  : make<TournamentsWebLobbyView>();
  add(view_);
  view_->init();
  view_->buttons().inviteFriends->setVisible(false);
  const Ref<MyXp> xp = MyXp::instance();
  view_->topBar()->xpBar()->updateXP(xp->xp(), xp->nextLevelXp(), xp->level());
}

void StateTournamentLobby::addIcons() {
  const List<Ref<TournamentLocation>>& locations = StaticConfig->config->tournamentLocations();
  // Without a list of locations the carousel stays empty, and the rest of the screen is still set
  // up.
  if (!locations) return;
  for (const Ref<TournamentLocation>& location : locations) {
    const auto icon = ui.own(make<TournamentLocationIcon>(location));
    view_->carousel()->addElement(icon);
    // The lock is set here from the current level, right after the icon joins the carousel.
    icon->updateLock(MyXp::instance()->level());
  }
}

void StateTournamentLobby::wireButtons() {
  // Skips a button that is null, so a view may leave out some of those wired below.
  const auto onTap = [this](const Ref<Button>& button, const auto& action) {
    if (button) ui.on(button, PointerEvent::CLICK, {this, action});
  };
  const auto open = [](const char* game) { MiniGameContainer::getInstance()->openMiniGame(game); };
  const LobbyView::Buttons& buttons = view_->buttons();
  onTap(buttons.tournament, [] { backToLobby(); });
  onTap(buttons.highOrLow, [open] { open(MiniGames::HIGH_LOW); });
  onTap(buttons.blackjack, [open] { open(MiniGames::BLACK_JACK); });
  onTap(buttons.slots, [open] {
    open(MiniGames::SLOTS);
    KontAgent::trackEvent("Slots", "Slots Button Clicks", "Lobby");
  });
  // The right button calls moveLeft() and the left one moveRight(). Both move the carousel before
  // carouselMoved(), which updates the buttons for the new position.
  onTap(buttons.right, [this] {
    Tutorial::INSTANCE->closeTutorial(Tutorial::LOBBY, Tutorial::RIGHT_ARROW);
    view_->carousel()->moveLeft();
    carouselMoved();
  });
  onTap(buttons.left, [this] {
    view_->carousel()->moveRight();
    carouselMoved();
  });
}

void StateTournamentLobby::subscribe() {
  ui.onDispatcher(LevelIconEvent::CLICK, {this, &StateTournamentLobby::chooseLocation});
  ui.onDispatcher(TournamentEvent::JOIN_FAILED, {this, &StateTournamentLobby::entryFailed});
  // A lost hub can no longer answer, so the wait is given up at once and does not run on to its
  // time-out.
  ui.onDispatcher(SignalREvents::LOST, {this, [this] { ui.answer().giveUp(); }});
  ui.on(MyWallet::instance(), MyWalletEvent::UPDATE, {this, &StateTournamentLobby::showBalance});
  ui.onApp(
      AppEvent::OPEN_SETTINGS_POPUP,
      {this, [this] { view_->msm()->showPopup(make<SettingsPopup>(), {.background = true}); }});
  JavaScript::addCallback(JSCallbacksEnum::ON_RETURN_MAIN_LOBBY, {this, [] { backToLobby(); }});
}

void StateTournamentLobby::setSize(std::int32_t width, std::int32_t height) {
  // A repeated size ends here and spares the view another layout.
  if (isSizeSet(width, height)) return;
  StateBase::setSize(width, height);
  view_->resize(width, height);
}

void StateTournamentLobby::carouselMoved() {
  view_->updateCarouselButtons();
  SoundManager::instance()->playSoundSfx("bg_swipe_levels");
}

void StateTournamentLobby::showBalance() {
  view_->topBar()->setBalance(MyWallet::instance()->currentBalance());
}

void StateTournamentLobby::passEvent(const Record& event) {
  JavaMessagesHandler::passEvent(view_->msmJava(), event);
}

// The way into a tournament.

void StateTournamentLobby::chooseLocation(const LevelIconEvent& event) {
  // Input stays off until stopWaiting(), so a second tap cannot replace currentLocation while the
  // first is being checked.
  setInputEnabled(false);
  tournaments_->currentLocation = StaticConfig->config->getTournamentLocationByID(event.data);
  // The stage is set before getCoins(), because gotBalance() ignores a balance that arrives while
  // awaited_ is anything else.
  awaited_ = Awaited::Balance;
  ui.answer().begin({this, &StateTournamentLobby::entryFailed});
  MyWallet::instance()->getCoins({this, &StateTournamentLobby::gotBalance});
}

/// A balance that comes after its time-out does not enter the player unasked.
void StateTournamentLobby::gotBalance() {
  if (awaited_ != Awaited::Balance) return;
  const Ref<TournamentLocation> location = tournaments_->currentLocation;
  if (!location->canPlay(MyWallet::instance()->currentBalance())) {
    // The stage is still Balance here, so this restores input and leaves the hub and the modal
    // alone, neither of which has been touched yet.
    stopWaiting();
    return view_->msm()->showPopup(make<TournamentOutOfCoinsPopup>(),
                                   {.background = true, .tween = true});
  }
  // From here on stopWaiting() has a modal to hide and a connection to end, so the stage changes
  // before either begins. The hub gets a wait of its own, apart from the one for the balance.
  awaited_ = Awaited::Hub;
  ui.answer().begin({this, &StateTournamentLobby::entryFailed});
  App::showModal(true);
  social()->shareNewTournamentAccept(location->id);
  // JOIN goes out once the hub is connected, or within this call when a transport is already
  // running. It therefore comes last, after the stage, the wait and the modal are in place.
  hub_->connect(TournamentEvent::JOIN);
}

/// Lets the player pick a tournament again, and tells that the last one could not be entered.
void StateTournamentLobby::entryFailed() {
  stopWaiting();
  view_->tellFailure();
}

/// Unless the player has joined, the connection ends: its late start would join after all.
void StateTournamentLobby::stopWaiting() {
  ui.answer().end();
  setInputEnabled(true);
  // Takes the stage and resets it in one step, so a second call, such as the one from dispose()
  // after a failure, does not hide the modal or finish the hub again.
  if (std::exchange(awaited_, Awaited::Nothing) != Awaited::Hub) return;
  App::hideModal();
  // finish() rather than stop() lets requests already sent be acknowledged before the connection
  // ends. A tournament location that is set means the player is in, and then the hub must stay
  // connected.
  if (!tournaments_->currentTournamentLocation()) hub_->finish();
}

void StateTournamentLobby::setInputEnabled(bool enabled) {
  setPointerEnabled(enabled);
  setChildrenEnabled(enabled);
}

// Undoes by hand what init() registered with the room and JavaScript. The wait ends first, while
// the view still exists; if the player has joined by then, stopWaiting() leaves the hub running
// for the tournament.
void StateTournamentLobby::dispose() {
  stopWaiting();
  if (const Ref<MyWallet> wallet = MyWallet::instance()) wallet->removeCallbacks();
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->removeGraphics(this);
  JavaScript::removeCallback(JSCallbacksEnum::ON_RETURN_MAIN_LOBBY);
  Tutorial::INSTANCE->hide();
  StateBase::dispose();
  // view_ is null when init() has not run.
  if (view_) view_->dispose();
}

}  // namespace bg
