/*
 * Runs the lobby screen, from building its view to starting a search for a match or moving on to
 * tournaments. A location icon, an app event, the host page or a popup's button can ask for a
 * match, and these requests end in play(), which sets isSearching_ and hands over to the play
 * board. The flag holds back further requests until searchEnded() clears it. Player messages that
 * cannot be shown yet stay in their list and are tried again when a popup closes, a search ends or
 * new messages arrive. The view has to exist before the locations, the tips and the subscriptions
 * that use it.
 */
#include "shell/state_lobby.h"

#include "app/app.h"
#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/java_script.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "app/sounds/sound_manager.h"
#include "app/widgets/level_up_animation.h"
#include "config/static_config.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "framework/t.h"
#include "lobby/carousel/lobby_locations.h"
#include "lobby/features/lobby_bonuses.h"
#include "lobby/settings/settings_popup.h"
#include "lobby/start/play_board.h"
#include "lobby/tips/lobby_tips.h"
#include "lobby/view/mobile_lobby_view.h"
#include "lobby/view/web_lobby_view.h"
#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "model/player/level_icon_event.h"
#include "model/player/my_messages.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "model/session/idle_time.h"
#include "popups/app_popups.h"
#include "popups/coins/low_on_coins_popup.h"
#include "popups/coins/zero_coins_popup.h"
#include "popups/notices/full_screen_popup.h"
#include "popups/notices/java_messages_handler.h"
#include "popups/notices/login_popup.h"
#include "popups/popup_event.h"
#include "popups/tutorial/tutorial.h"
#include "popups/xp/unlock_level_popup.h"
#include "room/client/room_logic.h"
#include "shell/lobby_invitations.h"
#include "shell/lobby_leaderboards.h"
#include "shell/lobby_promotions.h"
#include "store/items/store.h"
#include "store/sales/sale.h"
#include "store/sales/special_sale_afk_popup.h"
#include "tournaments/tooltips/tutorial_tournament_tooltip.h"

#include <utility>

namespace bg {

namespace {

constexpr const char* PLAY_FROM_JS = "playFromJS";
constexpr const char* NEW_PLAYER = "NewPlayer";
constexpr const char* FULL_SCREEN_PROMPT = "fullScreenPromptShow";
constexpr const char* SWIPE_SOUND = "bg_swipe_levels";

std::int32_t balance() {
  return MyWallet::instance()->currentBalance();
}

// Depends on both the coins and the XP level, so the result can change with either. It may be
// null, which callers have to test.
Ref<Level> highestAvailable() {
  return Level::getHighestAvailable(balance(), MyXp::instance()->level());
}

void closeTip(const char* name) {
  Tutorial::INSTANCE->closeTutorial(Tutorial::LOBBY, name);
}

// Sends the showing counter along as the value, so init() has to count the showing before the
// first call.
void trackIntro(const char* action) {
  KontAgent::trackEvent("Intro", action, std::to_string(StateLobby::counters->showLobbyCounter));
}

// A coupon that is already held is kept; the one from the configuration only fills an empty place.
void takeCoupon() {
  const Value& coupon = StaticConfig->config->user_info.coupon;
  if (coupon.isNull() || !Globals->coupon().empty()) return;
  Globals->setCoupon(fromJson<Text>(coupon["cpn_id"]));
}

}  // namespace

StateLobby::StateLobby() = default;
StateLobby::~StateLobby() = default;

// Null while another kind of screen is the current one.
Ref<StateLobby> StateLobby::current() {
  return Screens::getState().as<StateLobby>();
}

void StateLobby::init() {
  StateBase::init();
  // Before the lobby uses up what it shows only once.
  if (LoginPopup::renewSession() || IdleTime::renewSession()) return;
  // Counted before the view and the tips are made, because the tips, the first scroll and the
  // tracking below compare or report the new value: 1 means the first showing.
  ++counters->showLobbyCounter;
  if (!Globals->isGuest) ++counters->showLobbyCounterAuth;

  createView();
  tips_ = ui.own(make<LobbyTips>(
      view_, locations_, LobbyTips::Options{.isFirstShowing = counters->showLobbyCounter == 1}));
  // Paired with removeGraphics() in dispose().
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->addGraphics(this);
  if (counters->showLobbyCounter == 1 && !Environment::isLocal()) {
    locations_->scrollTo(Level::getLastAvailable(balance(), MyXp::instance()->level()));
  }
  subscribe();
  wireButtons();
  trackIntro("Display");
  tellFailedStart();
  openStoreAfterHeavyLoss();

  const bool hasWelcomePopup = fromJson<bool>(StaticConfig->config->popups["welcome"]["popup"]);
  // The tips must exist by now, because play() cancels them. While this search runs, the
  // actOnMessages() below leaves unlocked locations for later.
  if (StaticConfig->isUserFirstMatch() && !hasWelcomePopup) playNewPlayerGame();
  MyWallet::instance()->getCoins();
  Store::INSTANCE()->loadMissingLists();
  takeCoupon();
  addFeatures();
  ui.own(make<LobbyPromotions>(this));  // after the others, because it plays the popup queue
  // Handles messages that arrived before subscribe() and so raised no event here.
  actOnMessages();
  TutorialTournamentTooltip::tryShow(view_->buttons().tournament);
}

void StateLobby::createView() {
  view_ = Environment::isMobile() ? Ref<LobbyView>(make<MobileLobbyView>()) : make<WebLobbyView>();
  add(view_);
  view_->init();
  MiniGameConfig::getInstance()->whenLoaded(ui, {view_, &LobbyView::showMiniGameButtons});
  Sale::getInstance()->setMessageManager(view_->msm());
  SpecialSaleAFKPopup::listenToPage(view_->msm());
  showXp();
  view_->topBar()->setBalance(balance());
  // Comes last because the locations are built on the finished view. Resizing, highlighting and
  // the coins notices rely on both.
  locations_ = make<LobbyLocations>(view_);
}

void StateLobby::subscribe() {
  ui.onApp(AppEvent::UNLOCK_LOCATION, {this, &StateLobby::updateIconsLocks});
  ui.onApp(AppEvent::GOT_COUPON_LOCATION, {this, &StateLobby::locationRequested});
  ui.onApp(AppEvent::OPEN_CAROUSEL_LOCATION, {this, &StateLobby::locationRequested});
  ui.onApp(AppEvent::PLAY_BOARD_NO_COINS, {this, &StateLobby::noCoins});
  // Without this the lobby would stay in its searching state after a failed start and ignore every
  // later request to play.
  ui.onApp(AppEvent::PLAY_BOARD_FAILED, {this, &StateLobby::searchEnded});
  ui.onApp(
      AppEvent::OPEN_SETTINGS_POPUP,
      {this, [this] { view_->msm()->showPopup(make<SettingsPopup>(), {.background = true}); }});
  ui.on(MyWallet::instance(), MyWalletEvent::UPDATE, {this, &StateLobby::walletUpdated});
  ui.on(MyMessages::INSTANCE(), UserMessageEvent::GOT_NEW_MESSAGES,
        {this, &StateLobby::actOnMessages});
  // A moment later, because the popup's button may start a match or show the next popup.
  for (const Ref<PopupManager>& manager : {view_->msm(), AppPopups::instance()->msm()}) {
    ui.on(manager, PopupEvent::ON_CLOSED, {this, [this] {
                                             ui.later(0, {this, &StateLobby::actOnMessages});
                                           }});
  }
  // The event carries the bare level id, whereas the app events above go through
  // locationRequested(), which first converts their data.
  ui.onDispatcher(LevelIconEvent::CLICK,
                  {this, [this](const LevelIconEvent& event) { chooseLocation(event.data); }});
  JavaScript::addCallback(PLAY_FROM_JS, {this, &StateLobby::playFromJS});
  JavaScript::addCallback(JSCallbacksEnum::ON_TOURNAMENT_ENTER,
                          {this, &StateLobby::enterTournaments});
}

void StateLobby::wireButtons() {
  const auto onTap = [this](const Ref<Button>& button, const Controls::Listener& listener) {
    // A view may leave out some of the buttons; a null one is skipped.
    if (button) ui.on(button, PointerEvent::CLICK, listener);
  };
  const auto open = [](const char* game) { MiniGameContainer::getInstance()->openMiniGame(game); };
  const LobbyView::Buttons& buttons = view_->buttons();
  onTap(buttons.tournament, {this, &StateLobby::enterTournaments});
  onTap(buttons.right, {this, &StateLobby::moveCarouselOn});
  onTap(buttons.left, {this, &StateLobby::moveCarouselBack});
  onTap(buttons.highOrLow, {this, [open] { open(MiniGames::HIGH_LOW); }});
  onTap(buttons.blackjack, {this, [open] { open(MiniGames::BLACK_JACK); }});
  onTap(buttons.slots, {this, [open] {
                          open(MiniGames::SLOTS);
                          KontAgent::trackEvent("Slots", "Slots Button Clicks", "Lobby");
                        }});
}

void StateLobby::openStoreAfterHeavyLoss() {
  // The flag is cleared as it is read, so one heavy loss opens the store once, however often the
  // lobby is shown afterwards.
  if (!std::exchange(Globals->openStoreAfterDropPotential, false)) return;
  // Set before the store opens, so that the source is already in place for whatever is bought
  // there.
  Globals->purchaseSource = PurchaseSource::DROP_POTENTIAL;
  App::openCoinsStore();
  KontAgent::trackEvent("BuyCoins", "Drop Potential");
}

void StateLobby::addFeatures() {
  ui.own(make<LobbyInvitations>(this));
  ui.own(make<LobbyLeaderboards>(view_));
  ui.own(make<LobbyBonuses>(view_));
}

void StateLobby::setSize(std::int32_t width, std::int32_t height) {
  // A repeated call with the same size does no layout and leaves the carousel where it is.
  if (isSizeSet(width, height)) return;
  StateBase::setSize(width, height);
  view_->resize(width, height);
  tryHighlightLocation();
}

// The ways into a match.

void StateLobby::locationRequested(const AppEvent& event) {
  chooseLocation(fromJson<std::int32_t>(event.data));
}

// Ignores an unknown id, and any choice made during a search. The level is recorded as the current
// one at once, even if the full-screen prompt comes first and play() follows later or not at all.
void StateLobby::chooseLocation(std::int32_t levelId) {
  const Ref<Level> level = Level::getLevel(levelId);
  if (!level || isSearching_) return;
  closeTip(Tutorial::CLICK_ROYAL_PALACE);
  Level::locations->currentLevel = level;
  if (T::custom(FULL_SCREEN_PROMPT, false).as<bool>() && !Display::isFullScreen()) {
    // Cleared before the prompt opens, so the next choice of a location goes straight to the
    // match. Without the setting the default is false and there is no prompt.
    T::getCustom().set(FULL_SCREEN_PROMPT, false);
    // By its id, because an update may replace the locations meanwhile.
    const auto playChosen = [this, levelId] {
      if (const auto chosen = Level::getLevel(levelId)) play(chosen);
    };
    view_->msm()->showPopup(make<FullScreenPopup>(Callback<>(this, playChosen)),
                            {.background = true, .closeOnClickBackground = true, .tween = true});
  } else {
    play(level);
  }
  dispatch(AppEvent(AppEvent::START_GAME_CONNECTION));
}

// The level and the flag are set before the play board is called. If it reports missing coins or a
// failure during that very call, noCoins() needs the current level, and a flag set afterwards
// would undo the reset made by searchEnded().
void StateLobby::play(const Ref<Level>& level, const Text& matchString) {
  Level::locations->currentLevel = level;
  isSearching_ = true;
  tips_->cancel();
  PlayBoard::getInstance()->play(level, view_->msm(), {.matchString = matchString});
}

// A waiting popup counts as well, even when this lobby has not started a search itself.
bool StateLobby::isAwaitingMatch() const {
  const Ref<Popup> popup = view_->msm()->getCurrentPopup();
  return isSearching_ || (popup && popup->type == PopupType::WAIT);
}

void StateLobby::playNewPlayerGame() {
  playFromJS(NEW_PLAYER);
}

// Serves both the host page and the automatic first game. The origin decides the table: NEW_PLAYER
// takes the first level that getFirstNotPWF() offers, while other origins get the first one open
// to the player's coins and XP level. If neither yields a level, the first of all is played.
void StateLobby::playFromJS(const Value& origin) {
  if (isSearching_) return;
  const Text from = fromJson<Text>(origin);
  App::dispatchEvent(AppEvent::ON_PLAY_JS);
  closeTip(Tutorial::CLICK_ROYAL_PALACE);
  KontAgent::trackEvent("Install", "Wait");
  if (from == "Tab") KontAgent::trackEvent("Play tab", "started searching");
  const Ref<Level> level =
      from == NEW_PLAYER ? Level::getFirstNotPWF()
                         : Level::getFirstAvailable(balance(), StaticConfig->my_user->xp_level());
  play(level ? level : Level::getFirst());
}

void StateLobby::noCoins() {
  const Level& level = *Level::locations->currentLevel;
  // The notice goes up before searchEnded() looks through the messages. In the other order an
  // unlocked location could open its popup first, and the two would compete for the same popup
  // manager.
  showCoinsNotice(level);
  service()->trackEvent("suffocation", level.name, "", balance());
  searchEnded();
}

void StateLobby::searchEnded() {
  // Has to be cleared first, because actOnMessages() holds back unlocked locations while it is
  // set.
  isSearching_ = false;
  tellFailedStart();
  actOnMessages();
}

void StateLobby::tellFailedStart() {
  // Reading clears the flag, so a failure is told once, whether init() or searchEnded() gets to it
  // first.
  if (std::exchange(Globals->hasMatchStartFailed, false)) view_->tellFailure();
}

void StateLobby::showCoinsNotice(const Level& level) {
  const ShowOptions options{.background = true, .tween = true};
  // With a MIN_BET of 100 and a table that asks for 1000, a balance of 50 brings the zero-coins
  // popup, 500 brings the offer of a lower table, and 1000 brings nothing. The separate test for 0
  // still catches an empty wallet if MIN_BET is 0.
  if (balance() == 0 || balance() < Level::locations->MIN_BET) {
    view_->msm()->showPopup(make<ZeroCoinsPopup>(), options);
  } else if (balance() < level.minBet) {
    view_->msm()->showPopup(make<LowOnCoinsPopup>(Callback<>(this, &StateLobby::playLowerTable)),
                            options);
  }
}

// Looks the table up when the button is used, so coins gained since the popup opened count too.
void StateLobby::playLowerTable() {
  const Ref<Level> level = highestAvailable();
  if (!level) return;
  locations_->scrollTo(level);
  play(level);
}

/// The page's tab works during a search too; the match that is found would break into a tournament.
void StateLobby::enterTournaments() {
  if (isSearching_) return;
  service()->enterTournamentLobby();
  Screens::setState(Screens::TOURNAMENT_LOBBY);
}

// The carousel.

void StateLobby::moveCarouselOn() {
  closeTip(Tutorial::RIGHT_ARROW);
  // The right arrow moves the content to the left, which brings the locations on the right into
  // sight.
  view_->carousel()->moveLeft();
  view_->updateCarouselButtons();
  SoundManager::instance()->playSoundSfx(SWIPE_SOUND);
  // Tracks the first use of this arrow only; the left arrow does not count.
  if (!std::exchange(didUseArrow_, true)) trackIntro("Arrow");
}

void StateLobby::moveCarouselBack() {
  view_->carousel()->moveRight();
  view_->updateCarouselButtons();
  SoundManager::instance()->playSoundSfx(SWIPE_SOUND);
}

void StateLobby::walletUpdated() {
  view_->topBar()->setBalance(MyWallet::instance()->walletBalance());
  tryHighlightLocation();
}

void StateLobby::tryHighlightLocation() {
  const Ref<Level> current = Level::locations->currentLevel;
  // The player is already on the way to a table that the balance covers, so the carousel should
  // not move away from it.
  if (isSearching_ && current->canPlay(balance())) return;
  const Ref<Level> best = highestAvailable();
  // Wallet updates and resizes come here often. While the best location stays the same, the
  // player's own scroll position is left alone.
  if (!best || best == locations_->highlighted()) return;
  // The second counter leaves out guests. Someone who saw the lobby four times as a guest and then
  // signs in has the counts 5 and 1, which is again a first showing.
  const bool isFirstShowing =
      counters->showLobbyCounter == 1 || counters->showLobbyCounterAuth == 1;
  // The locations of tournaments and of matches with friends have no icon here.
  const bool hasIcon = current->position() >= 0 && !current->invite;
  // The highlight goes to the best location in any case, but the scroll may not. On a later
  // showing, a current level at position 2 without an invite is scrolled to, while one at position
  // -1 gives way to the best.
  locations_->scrollTo(isFirstShowing || !hasIcon ? best : current);
  locations_->highlight(best);
}

// Replaces the level objects, so a Ref taken earlier no longer belongs to the list; look levels up
// again by id. The carousel is rebuilt only after the new list is filled. The highlight is set
// directly, since tryHighlightLocation() could return early or scroll away from the level just
// played.
void StateLobby::resetLevels(const ResetOptions& options) {
  Level::locations->allLevels = List<Ref<Level>>::make();
  Level::initLevels(StaticConfig->config->levels);
  locations_->rebuild();
  if (options.returnedFromGame) locations_->scrollTo(Level::locations->currentLevel);
  if (const Ref<Level> best = highestAvailable()) locations_->highlight(best);
}

void StateLobby::updateIconsLocks() {
  locations_->updateLocks();
}

void StateLobby::removeLocks() {
  locations_->removeLocks();
}

// Messages.

void StateLobby::showXp() {
  const Ref<MyXp> xp = MyXp::instance();
  view_->topBar()->xpBar()->updateXP(xp->xp(), xp->nextLevelXp(), xp->level());
}

/// A level-up waits until no popup of the whole app covers it. An unlocked location waits until no
/// other popup shows, because its own would replace that.
void StateLobby::actOnMessages() {
  const Ref<MyMessages> messages = MyMessages::INSTANCE();
  for (const Ref<UserMessage>& message : messages->getMessages()) {
    if (const auto levelUp = message.as<XPMessageLevelUp>()) {
      // Done before the popup test, so the model has the new level even while the animation waits.
      // A postponed message comes through here again on the next pass, so reachLevel() has to bear
      // repeats.
      MyXp::instance()->reachLevel(*levelUp);
      if (AppPopups::instance()->msm()->isShowing()) continue;
      showLevelUp(*levelUp);
    } else if (const auto unlock = message.as<XPMessageLevelUnlock>()) {
      // Of two unlocked locations, the first opens its popup and the second waits here until that
      // popup closes and triggers another pass.
      if (isSearching_ || view_->msm()->isShowing()) continue;
      showUnlockedLocation(*unlock);
    } else {
      continue;
    }
    // Reached only by messages that were acted on; the others skip it and stay in the list.
    messages->deleteMessage(message);
    updateIconsLocks();
  }
}

/// The XP bar follows the model by itself.
void StateLobby::showLevelUp(const XPMessageLevelUp& message) {
  LevelUpAnimation::show(view_->layers().levelUpPopup, message.level, message.bonus, true);
  KontAgent::trackEvent("Install", "Lobby", "LevelUp");
}

void StateLobby::showUnlockedLocation(const XPMessageLevelUnlock& message) {
  const Ref<Level> level = Level::getLevel(message.level_id);
  if (!level) {
    // The caller deletes the message even so, which keeps the same report from being sent again on
    // every pass.
    MyErrorHandler::sendReport("Unlock Location Error, level id doesn't exist!");
    return;
  }
  const UnlockLevelPopup::Options options{
      .isFirstUnlock = message.is_first_level,
      .onPlay = {this, [this](const Ref<Level>& chosen) { chooseLocation(chosen->id); }}};
  view_->msm()->showPopup(make<UnlockLevelPopup>(level, options),
                          {.background = true, .tween = true});
}

void StateLobby::passEvent(const Record& event) {
  JavaMessagesHandler::passEvent(view_->msmJava(), event);
}

/// An app reset drops the wallet and the room before it changes the screen.
void StateLobby::dispose() {
  // Goes first, so that the page cannot start a search in a lobby that is being taken down.
  JavaScript::removeCallback(PLAY_FROM_JS);
  if (const Ref<MyWallet> wallet = MyWallet::instance()) wallet->removeCallbacks();
  if (const Ref<RoomLogic> room = RoomLogic::SINGLETON()) room->removeGraphics(this);
  Tutorial::INSTANCE->closeCurrentTutorial(Tutorial::LOBBY);
  Tutorial::INSTANCE
      ->hide();  // a tip that was seen before survives its close, and blocks all others
  StateBase::dispose();
  // Both are still null if init() returned early to renew the session. The locations go before the
  // view they were built on.
  if (locations_) locations_->dispose();
  if (view_) view_->dispose();
}

}  // namespace bg
