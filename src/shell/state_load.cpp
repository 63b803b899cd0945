#include "shell/state_load.h"

#include "app/app.h"
#include "app/debug/test_unit.h"
#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/edition/version.h"
#include "app/helpers/i18n.h"
#include "app/screens/screens.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "devtools/panel/init_test_unit.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "match/setup.h"
#include "messenger/extensions/apps_flyer.h"
#include "messenger/setup.h"
#include "model/player/my_messages.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "model/player/sound_settings.h"
#include "model/session/ban_words.h"
#include "model/session/idle_time.h"
#include "model/session/marketing.h"
#include "model/sounds.h"
#include "model/special_reports.h"
#include "model/stats.h"
#include "popups/app_popups.h"
#include "popups/popup_controller.h"
#include "popups/popup_event.h"
#include "popups/tutorial/tutorial.h"
#include "room/client/room_logic.h"
#include "runtime/device/device.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/inject/inject.h"
#include "runtime/network/network.h"
#include "shell/state_login.h"
#include "store/items/store.h"

#include <utility>

namespace bg {

namespace {

constexpr std::int32_t MOST_TRIES = 3;  // of the login, and of the configuration
constexpr double PAUSE_SECONDS = 3;

const PerWorld<Logger> stateLoadLog{"StateLoad", 100};

void startRoomFramework(const Value& document) {
  RoomLogic::initStatic(Dict::make(), Globals->rootUrl, &World::current().stage());
  RoomLogic::createRoomLogic(document);
}

void startDownloadCache(const AppConfig& config) {
  if (config.useMobileStorage || TestUnit::isActive(TestUnitsEnum::USE_MOBILE_STORAGE)) {
    Factory::getInstance()->getStorage()->init();
  }
}

void startAnalytics(const AppConfig& config) {
  if (Globals->userId != 0) App::trackFacebookAppEvent(FacebookAppEvent::VISIT);
  KontAgent::shared->DISABLE_KONTAGENT = Environment::isLocal();
  KontAgent::setUp(fromJson<Text>(config.marketing["kontagent"]), Environment::isSSL(),
                   StaticConfig->my_user_id);
}

void addTranslations() {
  const Value& texts = RoomLogic::rootXML().customInitInfo.i18n;
  if (!texts.isDict()) return;
  for (const auto& [key, text] : texts.as<Dict>()) I18n::addVar(key, fromJson<Text>(text));
}

void trackLoading() {
  KontAgent::trackEvent("LoadingVXF", "Config Loaded");
  if (!Environment::isMobile()) return;
  if (Stats->loginBtnClicked) {
    KontAgent::trackEvent("Splashscreen",
                          Environment::isMirvo() ? "MV_Login_Click" : "SERVICE_LOGIN_Click");
  } else if (Stats->guestLoginBtnClicked) {
    KontAgent::trackEvent("Splashscreen", "Guest_Login_Click");
  }
  KontAgent::trackEvent("Install", "Loading", "Start");
  KontAgent::trackEvent("Install", "Loading", "Stop");
  Stats->loginBtnClicked = Stats->guestLoginBtnClicked = false;
}

/// What outlives a reset is for the same player only.
void forgetLastPlayer() {
  MyMessages::INSTANCE()->clear();
  Tutorial::INSTANCE->newUserCurStep = nullptr;
  Globals->openStoreAfterDropPotential = false;
}

void loadingFailed(const Text& reason = "no usable answer") {
  MyErrorHandler::throwError("Failed to load config e=" + reason);
}

}  // namespace

void StateLoad::init() {
  StateBase::init();
  setAsset(assets()->newLoadingScreen());
  if (ui.has("txt")) ui.text("txt", "Loading");
  ui.get<DisplayObject>("progress_bar/fill")->setScaleX(1);
  ui.onApp(AppEvent::POPUP_OPENED, {this, [this] { showPicture(false); }});
  ui.onApp(AppEvent::POPUP_CLOSED, {this, [this] { showPicture(true); }});
  Globals->useLongPolling = false;
  ui.onApp(AppEvent::SESSION_EXPIRED, {this, &StateLoad::sessionExpired});
  ui.on(&World::current().device(), DeviceEvent::NETWORK_CHANGE, {this, &StateLoad::checkLink});
  ui.on(AppPopups::instance()->msm(), PopupEvent::ON_CLOSED,
        {this, [this] {
           ui.later(0, {this, &StateLoad::checkLink});
         }});
  login();
}

void StateLoad::setSize(std::int32_t width, std::int32_t height) {
  StateBase::setSize(width, height);
  cover(ui.get("background"));
}

/// The logo and the progress bar would stick out from behind a popup.
void StateLoad::showPicture(bool shown) {
  for (const char* part : {"picture", "txt", "progress_bar"}) ui.show(part, shown);
}

void StateLoad::dispose() {
  afterOutage_ = {};
  StateBase::dispose();
  social()->dispose();
}

void StateLoad::login() {
  const bool isGuest = Environment::isMobile() && Globals->isGuest;
  const Text token = isGuest ? nullptr : social()->getAccessToken();
  if (Environment::isMobile() && !isGuest && token.empty()) return backToSignIn();

  ui.onService(isGuest ? BGLoaderEvent::GUEST_LOGIN : BGLoaderEvent::SERVICE_LOGIN,
               {this, &StateLoad::loggedIn});
  ui.onService(BGLoaderEvent::SERVICE_LOGIN_FAILED, {this, &StateLoad::loginLost});
  ui.answer().begin({this, &StateLoad::loginFailed});
  if (isGuest) return service()->loginAsGuest();
  service()->login(token);
}

/// A reply without a player is a refusal.
void StateLoad::loginLost(const BGLoaderEvent& failure) {
  if (!failure.data.isNull() || !tryAgain({this, &StateLoad::login})) loginFailed();
}

/// A device that has just woken may take itself for online before its first calls get through. What
/// fails while it is offline does not count, and follows once the network is back.
bool StateLoad::tryAgain(const Callback<>& request) {
  const bool isOnline = World::current().network().online();
  if (isOnline && ++lostTries_ == MOST_TRIES) return false;
  ui.answer().end();
  if (isOnline) {
    ui.later(PAUSE_SECONDS, request);
  } else {
    afterOutage_ = request;
    checkLink();
  }
  return true;
}

/// The message about the lost network may close by its button, or with a reset.
void StateLoad::checkLink() {
  if (!afterOutage_) return;
  if (World::current().network().online()) {
    std::exchange(afterOutage_, {})();
  } else if (!AppPopups::instance()->msm()->isShowing()) {
    Shell::instance()->showConnectionPopup({this, &StateLoad::checkLink});
  }
}

/// Only the mobile edition has a sign-in screen to go back to.
void StateLoad::loginFailed() {
  stateLoadLog->warn("not logged in");
  if (!Environment::isMobile()) return loadingFailed();
  backToSignIn();
  if (const auto signIn = Screens::getState().as<StateLogin>()) signIn->tellFailure();
}

/// There a signed-in player's token is used again, unless it has failed while online: it might fail
/// for ever.
void StateLoad::backToSignIn() {
  Globals->isGuest = false;
  const bool isRefused = World::current().network().online() && !social()->getAccessToken().empty();
  if (isRefused || !social()->isSocialAuthenticated()) social()->logout();
  Screens::setState(Screens::LOGIN);
}

/// The reload that follows is ignored while a reset is under way. If this screen is still there in
/// the next frame, the answer that it waits for will never come.
void StateLoad::sessionExpired() {
  ui.later(0, {this, [this] { ui.answer().giveUp(); }});
}

void StateLoad::loggedIn(const BGLoaderEvent& result) {
  const auto userId = fromJson<std::int32_t>(result.data["user_id"]);
  serverVersion_ = fromJson<Text>(result.data["version"]);
  stateLoadLog->info("logged in, user_id=", userId, ", version=", serverVersion_);
  MessengerSetup::loggedIn(userId);

  const Dict who{{"userID", userId}, {"isGuest", Globals->isGuest}};
  Inject<EventDispatcher>()->dispatch(AppEvent(AppEvent::LOGIN, who));
  if (Globals->userId != userId) forgetLastPlayer();
  Globals->userId = userId;
  KontAgent::trackAppLoading("STATE LOBBY: starting loading config");
  lostTries_ = 0;
  ui.onService(BGLoaderEvent::CONFIG_LOADED, {this, &StateLoad::configLoaded});
  ui.onService(BGLoaderEvent::CONFIG_FAILED, {this, &StateLoad::configLost});
  loadConfig();
}

void StateLoad::loadConfig() {
  ui.answer().begin({this, [] { loadingFailed(); }});
  service()->loadConfig(Globals->userId);
}

void StateLoad::configLost(const BGLoaderEvent& failure) {
  if (tryAgain({this, &StateLoad::loadConfig})) return;
  ui.answer().end();
  loadingFailed(fromJson<Text>(failure.data));
}

/// After the last try the session goes on without XP rules: no match needs them. The wait ends only
/// after the last step, so that an error in one of them leaves a way out.
void StateLoad::configLoaded(const BGLoaderEvent& result) {
  if (result.data["config"]["xp_rules"].isNull()) {
    if (tryAgain({this, &StateLoad::loadConfig})) return;
    MyErrorHandler::sendReport("MultipleLoader failed to load inc, key=xp_rules", "NoXpRules",
                               /*sendScreenShot=*/false);
  }
  service()->unlisten(BGLoaderEvent::CONFIG_LOADED, {this, &StateLoad::configLoaded});
  if (result.data["custom_init_info"]["custom"]["blockType"] == Value("full")) return tellBlocked();
  startSession(result.data);
  ui.answer().end();
  if (needsUpdate()) return demandUpdate();
  waitForPlatform();
}

/// There is no session for this player, who may be let in later. On phones another one can sign in.
void StateLoad::tellBlocked() {
  ui.answer().end();
  const bool isMobile = Environment::isMobile();
  const Callback<> signInAnew{this, &StateLoad::backToSignIn};
  const Callback<> tryAgain{this, [] { Screens::setState(Screens::LOAD); }};
  AppPopups::instance()->oopsPopupManager()->showGeneralPopup(
      {.texts = {{"txt", I18n::getVar("Your account is blocked.\nPlease write to") + "\n" +
                             Globals->SUPPORT_MAIL}},
       .onAccept = isMobile ? signInAnew : tryAgain,
       .acceptLabel = isMobile ? "Back" : "Retry"},
      {.background = true});
}

/// Each step can rely on those before it.
void StateLoad::startSession(const Value& document) {
  startRoomFramework(document);
  Inject<InitTestUnit>()->init(Layers::get(Layers::TEST), stage(), StaticConfig->my_user_id);
  PopupsModel::getInstance()->inits();
  const AppConfig& config = *StaticConfig->config;
  MyWallet::init(StaticConfig->my_user);
  MyXp::init(StaticConfig->my_user, config.xp_info);
  Level::initLevels(config.levels);
  BanWords::init(config.ban_words);
  SpecialReports::init();
  IdleTime::init();
  Globals->isNew = config.user_info.params.is_new;
  KontAgent::trackAppLoading("STATE LOBBY: lconfig is loaded");
  Marketing::trySendSource();
  startDownloadCache(config);
  Sounds::loadAppSounds();
  AppsFlyer::init(StaticConfig->my_user_id);
  startAnalytics(config);
  SoundSettings::restore();
  addTranslations();
  MatchSetup::createGame();
  trackLoading();
}

bool StateLoad::needsUpdate() const {
  return Environment::isMobile() && Version::compare(serverVersion_, Environment::getVersion()) > 0;
}

/// The message about a lost connection replaces the popup, so it is shown again afterwards.
void StateLoad::demandUpdate() {
  PopupController::getInstance()->purgeAllQueue();  // there will be no lobby
  const auto show = [] {
    if (!AppPopups::instance()->msm()->isShowing()) Shell::instance()->showUpdateVersion();
  };
  const auto showLater = [this, show] { ui.later(0, {this, show}); };
  ui.on(AppPopups::instance()->msm(), PopupEvent::ON_CLOSED, {this, showLater});
  Shell::instance()->showUpdateVersion();
}

void StateLoad::waitForPlatform() {
  Store::INSTANCE()->getVirtualItems();
  if (!Environment::isWeb()) {
    // Both the session's start and the lobby take long. The next frame follows the start at once,
    // so the lobby comes in the one after it.
    const Callback<> enter{this, &StateLoad::enterLobby};
    ui.later(0, {this, [this, enter] { ui.later(0, enter); }});
    return;
  }
  JavaScript::addCallback("gotFacebookInit", {this, &StateLoad::enterLobby});
  JavaScript::call("qdr.backgammon.initFacebook");
  // Some browsers block the social network's script, which then never reports back.
  ui.later(AnswerWait::SECONDS, {this, &StateLoad::enterLobby});
}

void StateLoad::enterLobby() {
  KontAgent::trackEvent("LoadingVXF", "Stop");
  service()->registerEvents();
  Screens::setState(Screens::LOBBY);
  JavaScript::call("qdr.backgammon.vexelLoaded");
}

}  // namespace bg
