/*
 * Builds the game, enters its first screen and later resets it in place. `created` waits for a
 * stage with a size; `start` then fills Globals, creates layers, factory and components, starts
 * the feature setups, connects the listeners and registers the screens. That order matters, as
 * later steps use what earlier ones made. `resetApp` clears the session's state around a change to
 * the load screen, guarded by `isCreatingSession_`, which falls again on reaching the lobby or
 * sign-in, or when an idle or error popup offers a restart. The remaining methods are requests
 * that other code makes through Shell.
 */
#include "shell/main.h"

#include "app/app.h"
#include "app/display/display.h"
#include "app/display/layers.h"
#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "app/screens/state_machine.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/sounds/sound_manager.h"
#include "bonuses/setup.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "devtools/local/local_factory.h"
#include "devtools/panel/init_test_unit.h"
#include "framework/records/from_json.h"
#include "lobby/start/setup.h"
#include "match/doubling/double_controller.h"
#include "match/setup.h"
#include "messenger/billing/purchase_report_controller.h"
#include "messenger/health/crash_analysis_controller.h"
#include "messenger/health/crash_analysis_service.h"
#include "messenger/health/fps.h"
#include "messenger/health/memory_controller.h"
#include "messenger/health/memory_wrapper.h"
#include "messenger/mirvo/mirvo.h"
#include "messenger/mirvo/mirvo_active_user_controller.h"
#include "messenger/mirvo/mirvo_null_token_controller.h"
#include "messenger/mobile_network_controller.h"
#include "messenger/setup.h"
#include "minigames/setup.h"
#include "model/error_reporter.h"
#include "model/player/my_messages.h"
#include "model/player/my_wallet.h"
#include "model/session/idle_time.h"
#include "model/session/marketing.h"
#include "popups/app_popups.h"
#include "popups/game_screen.h"
#include "popups/notices/hacker_warning_popup.h"
#include "popups/notices/login_popup.h"
#include "popups/notices/update_version_popup.h"
#include "popups/promotions/setup.h"
#include "popups/setup.h"
#include "room/client/disconnect.h"
#include "room/client/room_logic.h"
#include "runtime/display/stage.h"
#include "runtime/inject/components.h"
#include "runtime/tween/frame_clock.h"
#include "shell/console_view.h"
#include "shell/coupon_controller.h"
#include "shell/location_updates.h"
#include "shell/state_load.h"
#include "shell/state_lobby.h"
#include "shell/state_login.h"
#include "social/leaderboard/moved_up_notices.h"
#include "social/setup.h"
#include "store/coins/coins_store_controller.h"
#include "store/coins/coins_store_mediator.h"
#include "store/setup.h"
#include "tournaments/lobby/state_tournament_lobby.h"
#include "tournaments/setup.h"

namespace bg {

namespace {

const PerWorld<Logger> mainLog{"Main", 100};

template <class State>
void addScreen(const char* name) {
  // Stores a way to make the state, not the state itself, so registering a screen does not build
  // it.
  Screens::add({name, "", [] { return make<State>(); }});
}

void gotSubscriptions(const BGLoaderEvent& result) {
  for (const Value& entry : fromJson<List<Value>>(result.data)) {
    const Value active = "active";
    // Both statuses must be active; one alone does not make the player premium. The flag is only
    // ever raised here, so an answer without such an entry leaves it as it was.
    if (entry["fbSubscriptionStatus"] == active && entry["status"] == active) {
      Globals->isPremium = true;
    }
  }
}

void removeLobbyLocks() {
  // The callers hold no lobby of their own: outside the lobby there is none, and the call does
  // nothing.
  if (const Ref<StateLobby> lobby = StateLobby::current()) lobby->removeLocks();
}

void playNewPlayerGame() {
  if (const Ref<StateLobby> lobby = StateLobby::current()) lobby->playNewPlayerGame();
}

void showWarning() {
  AppPopups::instance()->oopsPopupManager()->showPopup(make<HackerWarningPopup>(),
                                                       {.background = true});
}

}  // namespace

void Main::created() {
  // Listens before trying, because the stage may have no size yet. If it has one already, the
  // direct call below starts the game and removes the listener again.
  World::current().stage().listen(DisplayEvent::RESIZE, {this, &Main::resized});
  resized();
}

void Main::resized() {
  Stage& stage = World::current().stage();
  // A stage of 0 by 600 is not enough: the listener stays, and the next resize tries again.
  if (stage.stageWidth() <= 0 || stage.stageHeight() <= 0) return;
  // Removed before the start, so that later resizes cannot build the game a second time.
  stage.unlisten(DisplayEvent::RESIZE, {this, &Main::resized});
  start();
}

void Main::start() {
  // Comes first, so that code run by the steps below can already reach this object through
  // `Shell::instance()`.
  Shell::setInstance(this);
  Globals->rootUrl = AppSettings->ROOT_URL;
  Globals->serviceUrl = AppSettings->SERVICE_URL;
  Globals->errorUrl = AppSettings->ERROR_URL;
  Globals->fbAppId = AppSettings->FB_APP_ID;
  // Has to precede `registerComponents`, which gives the STATES layer to the state machine.
  Layers::create();
  // No effect in the mobile edition, whose entry has installed its own factory.
  Factory::create(Environment::isWeb() ? WebFactory::getInstance()
                                       : Ref<WebFactory>(LocalFactory::getInstance()));
  registerComponents();

  // The reporter shows its errors through `showOopsError`, which also allows the next reset.
  errors_ = make<ErrorReporter>(ErrorReporter::ShowError(this, &Main::showOopsError));
  MyErrorHandler::plugIn(errors_);
  Display::init();
  SoundManager::instance()->listenToClips();
  PopupsSetup::start();
  PromotionsSetup::start({this, [] { playNewPlayerGame(); }});
  StoreSetup::start();
  SocialSetup::start();
  BonusesSetup::start();
  MatchStartSetup::start();
  MatchSetup::start();
  MessengerSetup::start();
  MyMessages::init();
  // Page and service are connected before the first screen is set, so that replies to what it asks
  // for find their listeners.
  listenToPage();
  listenToService();
  Inject<EventDispatcher>()->listen(AppEvent::STATES_TRANSITION, {this, &Main::screenChanges});
  // In the production state neither the console view nor its greeting is created.
  if (!Environment::isProduction()) {
    BgConsole::init(make<ConsoleView>());
    BgConsole::print("Hello World");
  }

  addScreen<StateLogin>(Screens::LOGIN);
  addScreen<StateLoad>(Screens::LOAD);
  addScreen<StateLobby>(Screens::LOBBY);
  // Set last, when the screens are registered and the listeners are in place. Mobile players begin
  // at the sign-in, the other editions go straight to loading.
  Screens::setState(Environment::isMobile() ? Screens::LOGIN : Screens::LOAD);
}

/// Each component can rely on the earlier ones.
void Main::registerComponents() {
  World::current().components().start({
      {&FrameClock::current()},
      {&*StaticConfig},
      {StateMachine::create(Layers::get(Layers::STATES))},
      {Factory::getInstance(), "Factory"},
  });
  // Between the two groups: it can use the clock, the configuration, the state machine and the
  // factory, and the components below can rely on it.
  TournamentsSetup::start();
  World::current().components().start({
      {make<InitTestUnit>(Callback<>(this, [] { removeLobbyLocks(); }))},
      {make<DoubleController>()},
      {make<CouponController>()},
      {make<LocationUpdates>()},
      {make<CoinsStoreMediator>()},
      {make<CoinsStoreController>()},
      {Mirvo::getInstance(), "Mirvo"},
      {make<MirvoActiveUserController>()},
      {make<MirvoNullTokenController>()},
      {make<CrashAnalysisController>()},
      {make<MemoryController>()},
      {make<MemoryWrapper>()},
      {make<FPS>()},
      {make<MobileEnvironment>(), "Environment"},
      {make<MobileNetworkController>(), "NetworkController"},
      {make<CrashAnalysisService>()},
      {make<PurchaseReportController>()},
  });
}

void Main::listenToPage() {
  // The page reports the end of a purchase as a boolean. Failure makes the service doubt its
  // balance before the player is told.
  const auto purchaseEnded = [this](const Value& success) {
    // It may have been paid all the same, and the new balance lost with the page's reply.
    if (!success.as<bool>()) service()->doubtBalance();
    showPurchaseCompleteMessage(success.as<bool>());
  };
  JavaScript::addCallback("purchaseComplete", {this, purchaseEnded});
  JavaScript::addCallback("gotGUID",
                          {this, [](const Value& guid) { Globals->setGuid(guid.as<Text>()); }});
}

void Main::listenToService() {
  service()->listen(BGLoaderEvent::GOT_WARNING_MESSAGE, {this, [] { showWarning(); }});
  service()->listen(BGLoaderEvent::GOT_SUBSCRIPTIONS,
                    {this, [](const BGLoaderEvent& result) { gotSubscriptions(result); }});
  // The mobile edition shows no achievements in its lobby, so it does not collect them either.
  if (Environment::isMobile()) return;
  // Collected for the whole program, since one may be won outside the lobby. LobbyLeaderboards
  // shows them from Globals.
  service()->listen(BGLoaderEvent::TOURNAMENT_ACHIEVEMENT_RECEIVED,
                    {this, [](const BGLoaderEvent& won) { Globals->achievement.add(won.data); }});
}

/// Allows the next reset once the new session has reached the lobby or the sign-in screen. The
/// lobby may ask for it while it opens.
void Main::screenChanges(const AppEvent& transition) {
  const Value& next = transition.data["curr_state"];
  // Other screens, such as the load screen, leave the guard up, because the session is still being
  // made while they show.
  if (next == Value(Screens::LOBBY) || next == Value(Screens::LOGIN)) isCreatingSession_ = false;
}

/// The popups are cleared before the change of screen, because the new one may show its own. What
/// the old screen's `dispose` still uses is dropped after it.
void Main::resetApp() {
  // Several failures may ask for a reset together; the first one wins and the rest return here.
  // After the idle time is over a reset goes ahead regardless.
  if (isCreatingSession_ && !IdleTime::isOver()) return;
  isCreatingSession_ = true;
  mainLog->info("resetApp");
  Inject<CrashAnalysisController>()->resetApp();
  Globals->resetApp();
  // There is no room before the first session, and a reset can come that early through
  // `backToLobby`.
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->iOS_Reset();
  MatchStartSetup::reset();
  MatchSetup::reset();
  Level::iOS_Reset();
  errors_->reset();
  BonusesSetup::reset();
  SocialSetup::reset();
  PopupsSetup::reset();
  StoreSetup::reset();
  // The dividing line of the reset: state that the old screen does not need goes before it, and
  // the wallet, the service and the sounds, which its `dispose` may still use, go after it.
  Screens::setState(Screens::LOAD);
  Marketing::clear();
  MyWallet::iOS_Reset();
  service()->dispose();
  SoundManager::instance()->stopAllSounds();
  MiniGamesSetup::reset();
  Inject<MemoryController>()->resetApp();
}

void Main::reloadApp() {
  // The mobile edition has no page to load again, so it resets in place; elsewhere the reload
  // starts the whole program afresh.
  if (Environment::isMobile()) return resetApp();
  JavaScript::call("location.reload");
}

/// Before the first session there is no lobby, so the app is reset instead.
void Main::backToLobby() {
  if (!RoomLogic::SINGLETON()) return resetApp();
  errors_->reset();
  // The lobby is entered from the callback, not right away, so that the disconnecting comes before
  // the change of screen.
  Disconnect->disconnect({this, [] { Screens::setState(Screens::LOBBY); }});
}

bool Main::isGameInProgress() const {
  // Null on screens that are not a game, which counts as no game in progress.
  const Ref<GameScreen> game = GameScreen::current();
  return game && game->isGameInProgress();
}

/// After a match, a rematch may begin at any time. Other screens lead into a match or a tournament.
bool Main::isStakePending() const {
  // The screens are tried in turn, and the first that is current decides. Of a game screen, a
  // running match counts only while a change of the bet is being requested; a finished one counts
  // because of the rematch. With none of these screens the answer is true.
  if (const auto lobby = StateLobby::current()) return lobby->isAwaitingMatch();
  if (const auto lobby = Screens::getState().as<StateTournamentLobby>()) return lobby->isEntering();
  const Ref<GameScreen> game = GameScreen::current();
  return !game || !game->isGameInProgress() || game->isChangeBetRequestPending();
}

void Main::openLoginPopup() {
  // Queued with high priority instead of shown directly, so it goes through the same queue as
  // other popups. `showUpdateVersion` does the same.
  PopupQueue::addMessage({.message = make<LoginPopup>()}, {.isHighPriority = true});
}

void Main::showUpdateVersion() {
  PopupQueue::addMessage({.message = make<UpdateVersionPopup>()}, {.isHighPriority = true});
}

void Main::hideMovedUpNotification() {
  MovedUpNotices::instance()->hide();
}

void Main::showIdlePopup() {
  isCreatingSession_ = false;  // its button starts the next session
  AppPopups::instance()->showIdlePopup();
}

void Main::showConnectionPopup(const Callback<>& retry) {
  AppPopups::instance()->showConnectionPopup(retry);
}

void Main::showPurchaseCompleteMessage(bool success) {
  AppPopups::instance()->showPurchaseCompleteMessage(success);
}

void Main::showOopsError(std::int32_t reportId, bool needsReload) {
  isCreatingSession_ = false;  // its button starts the next session
  AppPopups::instance()->showOopsError(reportId, needsReload);
}

}  // namespace bg
