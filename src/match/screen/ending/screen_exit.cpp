/*
 * Takes the player off the game screen after a match. onCloseEndGamePopup() is a chain that runs
 * again from the top when one of its popups closes, so a step has to use up its own reason for
 * showing before the next run. exitGame(), playAgain() and showCoinsPopup() are the other ways in.
 * disconnectGame() starts leaving the room once at most, and its flag lets exitGame() skip the
 * waiting when that has already begun; returnToPrevState() then changes the screen.
 */
#include "match/screen/ending/screen_exit.h"

#include "app/app_event.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/popup_queue.h"
#include "app/services/factory.h"
#include "app/services/social_event.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "model/player/my_messages.h"
#include "model/player/my_wallet.h"
#include "model/player/my_xp.h"
#include "popups/app_popups.h"
#include "popups/coins/low_on_coins_popup.h"
#include "popups/coins/zero_coins_popup.h"
#include "popups/match_start.h"
#include "popups/notices/login_popup.h"
#include "popups/xp/unlock_level_popup.h"
#include "protocol/requests.h"
#include "room/client/disconnect.h"
#include "room/client/room_logic.h"
#include "social/shares/share.h"
#include "social/shares/share_popup.h"

namespace bg {

namespace {

bool offersCoins(const Ref<PopupManager>& manager) {
  const Ref<Popup> popup = manager->getCurrentPopup();
  return popup && (popup.is<ZeroCoinsPopup>() || popup.is<LowOnCoinsPopup>() ||
                   popup->type == PopupData::COINS_STORE);
}

}  // namespace

ScreenExit::ScreenExit(Ref<GameSession> shared, Ref<SpecialBonus> bonus, Ref<DonRounds> don)
    : ScreenPart(std::move(shared)), bonus_(std::move(bonus)), don_(std::move(don)) {
  ui.onApp(AppEvent::PLAY_BOARD_NO_COINS, {this, [this] { showCoinsPopup(view().msmGame()); }});
  ui.onApp(AppEvent::PLAY_BOARD_FAILED, {this, &ScreenExit::exitGame});
}

// The chain. Each of its popups starts the leaving, so that the opponent does not wait in vain.

void ScreenExit::onCloseEndGamePopup() {
  if (session->isTournamentLocation()) return exitGame();
  // showSpecialBonusPopup() empties the pending bonus before the popup opens, so the next run
  // passes this step instead of showing it again.
  if (bonus_->isPending()) {
    disconnectGame();
    return bonus_->showSpecialBonusPopup({this, &ScreenExit::onCloseEndGamePopup});
  }
  if (tryShowUnlockLocationMessage()) return;
  if (don_->canOffer()) {
    disconnectGame();
    return don_->showOffer();
  }
  if (!tryShowSharePopup()) exitGame();
}

bool ScreenExit::tryShowUnlockLocationMessage() {
  const Ref<MyMessages> messages = MyMessages::INSTANCE();
  // Shows one unlock per run: a second message stays in the list and is found when the chain comes
  // round again.
  for (const Ref<UserMessage>& message : messages->getMessages()) {
    const auto unlock = message.as<XPMessageLevelUnlock>();
    const Ref<Level> level =
        unlock && unlock->is_first_level ? Level::getLevel(unlock->level_id) : nullptr;
    if (!level) continue;
    const UnlockLevelPopup::Options options{.isFirstUnlock = true,
                                            .onPlay = {this, &ScreenExit::play},
                                            .onClose = {this, &ScreenExit::onCloseEndGamePopup}};
    view().msmGame()->showPopup(make<UnlockLevelPopup>(level, options), dimAndPopIn());
    // Deleting may change the list being walked, so the function has to return without another
    // turn of the loop.
    messages->deleteMessage(message);
    disconnectGame();
    return true;
  }
  return false;
}

bool ScreenExit::tryShowSharePopup() {
  if (Environment::isMirvo() || didShowSharePopup_ || !Share::hasShares()) return false;
  const Value& minLevel = StaticConfig->config->behaviors[0]["congratulations_popup"];
  if (MyXp::instance()->level() < fromJson<std::int32_t>(minLevel)) return false;

  // Never reset, so the share popup comes up once at most on this screen, and the run after it
  // closes can reach exitGame().
  didShowSharePopup_ = true;
  RoomLogic::SINGLETON()->chatChannel()->send(Do_clear_agreement{});
  disconnectGame();
  const Callback<> onClose{this, [this] {
                             Globals->shareSource = "";
                             onCloseEndGamePopup();
                           }};
  view().msmGame()->showPopup(make<SharePopup>(GameScreen::current(), onClose), dimAndPopIn());
  return true;
}

// A new opponent.

void ScreenExit::playAgain() {
  if (bonus_->isPending()) return bonus_->showSpecialBonusPopup({this, &ScreenExit::playAgain});
  const Ref<Level> level = Level::locations->currentLevel;
  // An invitation table hands over to its altLevelId; if that names no level, the same table is
  // played.
  const Ref<Level> alternative = level->invite ? Level::getLevel(level->altLevelId) : nullptr;
  play(alternative ? alternative : level);
}

void ScreenExit::playLowerTable() {
  const Ref<Level> level =
      Level::getHighestAvailable(MyWallet::instance()->currentBalance(), MyXp::instance()->level());
  play(level ? level : Level::getFirst());
}

void ScreenExit::play(const Ref<Level>& level) {
  view().msmMeta()->clear();
  Level::locations->currentLevel = level;
  MatchStart::instance()->play(level, view().msmGame());
}

/// A guest who has signed in would buy coins for the account that he leaves.
void ScreenExit::showCoinsPopup(const Ref<PopupManager>& manager) {
  if (LoginPopup::hasSignedIn()) return exitGame();
  ui.on(social(), SocialEvent::LOGIN_SUCCESS, {this, &ScreenExit::signedIn});
  // MIN_BET is the boundary: if it were 100, a balance of 99 would get the zero-coins popup
  // although it is not zero, while 100 would get the other one, which can lead to a lower table.
  if (MyWallet::instance()->currentBalance() < Level::locations->MIN_BET) {
    manager->showPopup(make<ZeroCoinsPopup>(), dimAndPopIn());
    return ui.onApp(AppEvent::POPUP_CLOSED, {this, &ScreenExit::popupClosedWithoutCoins});
  }
  manager->showPopup(make<LowOnCoinsPopup>(Callback<>(this, &ScreenExit::playLowerTable)),
                     dimAndPopIn());
}

/// A frame later, when LoginPopup has heard of it too: the lobby then begins the new session.
void ScreenExit::signedIn() {
  const auto leave = [this] {
    // The sign-in may come long after showCoinsPopup() has run, so a match begun since then is
    // played on.
    if (session->isGameInProgress) return;
    bool isOfferedCoins = false;
    // Goes through all three managers even after a hit, so that no coin offer stays open, and
    // leaves once after the loop.
    for (const Ref<PopupManager>& manager :
         {AppPopups::instance()->msm(), view().msmMeta(), view().msmGame()}) {
      if (!offersCoins(manager)) continue;
      manager->clear();
      isOfferedCoins = true;
    }
    if (isOfferedCoins) exitGame();
  };
  ui.later(0, {this, leave});
}

/// The zero-coins popup gives way to the store. If that closes other than by its button (it fails
/// to load, or is replaced), no control is left that leads off the screen.
void ScreenExit::popupClosedWithoutCoins() {
  const auto leaveIfStranded = [this] {
    const bool hasPopup = AppPopups::instance()->msm()->isShowing() ||
                          view().msmMeta()->isShowing() || view().msmGame()->isShowing();
    if (!hasPopup && !Shell::instance()->isGameInProgress()) exitGame();
  };
  ui.later(0, {this, leaveIfStranded});
}

// Leaving.

void ScreenExit::exitGame() {
  // A popup of the chain may have started the leaving already; then nothing is waited for, since a
  // second disconnectGame() would drop its callback.
  if (isDisconnectingStarted_) return returnToPrevState();
  view().msmGame()->showPopup(make<Popup>(assets()->newWaitPopup(), PopupType::WAIT_ANIMATION),
                              {.background = true});
  disconnectGame({this, &ScreenExit::returnToPrevState});
}

void ScreenExit::disconnectGame(const Callback<>& onComplete) {
  // Only the first call counts. A later one returns without running its onComplete, so a caller
  // that depends on it has to look at the flag first, as exitGame() does.
  if (std::exchange(isDisconnectingStarted_, true)) return;
  RoomLogic::SINGLETON()->removeGraphics(session->screen.lock().as<RoomGraphicsI>());
  Disconnect->disconnect(onComplete);
}

void ScreenExit::returnToPrevState() {
  // The disconnect may finish after the screen has gone; changing state then would pull the player
  // out of wherever he is.
  if (isDisposed_) return;
  constexpr bool FADE = true;
  Screens::setState(session->isTournamentLocation() ? Screens::TOURNAMENT_TREE : Screens::LOBBY,
                    FADE);
}

void ScreenExit::dispose() {
  isDisposed_ = true;
  ScreenPart::dispose();
}

}  // namespace bg
