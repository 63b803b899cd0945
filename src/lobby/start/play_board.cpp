/*
 * Runs the start of a match as a chain of callbacks, in which a step asks for something and names
 * the method that goes on with the answer. PlayBoard holds the Steps object of the latest start,
 * and dropping that object cuts the chain. The way leads from the room over the coins, the
 * disconnection and the board to SinglePlayer or QuickPlay, whose result picks the game screen or
 * the failure event. The waits for coins and for a bot share answer_, which is ended as soon as
 * the answer is there.
 */
#include "lobby/start/play_board.h"

#include "app/app.h"
#include "app/debug/test_unit.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "config/locations/level.h"
#include "framework/logs/logger.h"
#include "lobby/start/board_loader.h"
#include "lobby/start/get_room.h"
#include "lobby/start/quick_play.h"
#include "lobby/start/single_player.h"
#include "match/bot/bot_user.h"
#include "model/player/my_wallet.h"
#include "model/sounds.h"
#include "room/client/disconnect.h"
#include "room/client/invite.h"

namespace bg {

namespace {
const PerWorld<Logger> playBoardLog{"PlayBoard", 30};
const PerWorld<Ref<PlayBoard>> thePlayBoard{};
}  // namespace

/// One start, in the order of its steps.
class PlayBoard::Steps final : public Object {
 public:
  Steps(const Ref<PlayBoard>& owner, const Ref<Level>& level, const Ref<PopupManager>& msm,
        const MatchRequest& request)
      : owner_(owner), level_(level), popups_(msm), request_(request) {}

  void begin() {
    popups_.showWait("Please wait", {this, &Steps::cancel});
    GetRoom::getInstance()->getRoom(level_->id, {this, &Steps::onGetRoom}, request_.isTournament);
  }

 private:
  void onGetRoom() {
    playBoardLog->info("onGetRoom, getCoins");
    answer_->begin({this, &Steps::giveUp});
    MyWallet::instance()->getCoins({this, &Steps::onGetCoins});
  }

  void onGetCoins() {
    playBoardLog->info("onGetCoins");
    answer_->end();
    // The balance just fetched decides, except in a tournament, which goes on whatever the balance
    // is.
    if (!level_->canPlay(MyWallet::instance()->currentBalance()) && !request_.isTournament) {
      playBoardLog->info("no coins");
      popups_.clear();
      return App::dispatchEvent(AppEvent::PLAY_BOARD_NO_COINS);
    }
    playBoardLog->info("disconnect");
    Sounds::loadLocationSounds(level_);
    Disconnect->disconnect({this, &Steps::onDisconnect});
  }

  void onDisconnect() {
    // The callback also comes when the disconnection was not confirmed, and the start must not go
    // on from there.
    if (!Disconnect->isConfirmed()) return giveUp();
    playBoardLog->info("onDisconnect, load board");
    // Listens before it asks for the board, so that a board that is ready at once is not missed.
    // The callback given to load() is for failure.
    App::addEventListener(AppEvent::BOARD_LOADED, {this, &Steps::onBoardLoaded});
    popups_.showLoadingBoard();
    BoardLoader::getInstance()->load(level_, {this, &Steps::giveUp});
  }

  void onBoardLoaded() {
    playBoardLog->info("onBoardLoaded");
    App::removeEventListener(AppEvent::BOARD_LOADED, {this, &Steps::onBoardLoaded});
    // Three cases: a match string without isBot goes straight to QuickPlay; a match string with
    // isBot forces a bot; without a match string a bot is asked for but not forced, and a refusal
    // leads on to QuickPlay.
    const bool isArranged = !request_.matchString.empty();
    if (isArranged && !request_.isBot) return playMulti();
    answer_->begin({this, &Steps::giveUp});
    BotUser->tryGetOpponent({.force = isArranged || TestUnit::isActive(TestUnitsEnum::PLAY_BOT),
                             .onComplete = {this, &Steps::onGetOpponentSuccess},
                             .onFail = {this, &Steps::onGetOpponentFail}});
  }

  void onGetOpponentSuccess(Ref<User> bot) {
    playBoardLog->info("onGetOpponentSuccess, bot=", bot->id);
    answer_->end();
    playBoardLog->info("playSingle");
    SinglePlayer::getInstance()->start(popups_.manager(), {this, &Steps::onPlaySingleComplete});
  }

  void onGetOpponentFail() {
    playBoardLog->info("onGetOpponentFail");
    answer_->end();
    if (request_.isBot) return giveUp();  // no person has that match string
    playMulti();
  }

  void playMulti() {
    playBoardLog->info("playMulti");
    QuickPlay::getInstance()->start(popups_.manager(), {this, &Steps::onPlayMultiComplete},
                                    request_);
  }

  void onPlaySingleComplete(bool success) {
    playBoardLog->info("onPlaySingleComplete, success=", success);
    finish(success, Screens::SINGLE);
  }

  void onPlayMultiComplete(bool success) {
    playBoardLog->info("onPlayMultiComplete, success=", success);
    finish(success, Screens::MULTI);
  }

  // On failure the popups are left alone here, since both matchers clear them before they report
  // false.
  static void finish(bool success, const char* screen) {
    if (success) return Screens::setState(screen, /*fadeOut=*/true);
    App::dispatchEvent(AppEvent::PLAY_BOARD_FAILED);
  }

  // Marks the failure, which a player who closes the wait notice does not; the rest is shared with
  // cancel().
  void giveUp() {
    playBoardLog->info("no answer");
    popups_.noteFailure();
    cancel();
  }

  void cancel() {
    // Dropped before the calls below, so that late answers no longer reach this start.
    owner_.lock()->steps_ = nullptr;
    popups_.clear();
    Disconnect->disconnect({});
    GetRoom::getInstance()->dispose();
    App::dispatchEvent(AppEvent::PLAY_BOARD_FAILED);
  }

  // Weak, because the owner holds these steps and two strong references would keep each other
  // alive.
  const Weak<PlayBoard> owner_;
  const Ref<Level> level_;
  const StartPopups popups_;
  const MatchRequest request_;
  const Ref<AnswerWait> answer_ = make<AnswerWait>();
};

PlayBoard::PlayBoard() = default;
PlayBoard::~PlayBoard() = default;

Ref<PlayBoard> PlayBoard::getInstance() {
  if (!*thePlayBoard) *thePlayBoard = make<PlayBoard>();
  return *thePlayBoard;
}

// Clears the shared pointer first, so the next getInstance() makes a fresh object. The flag stops
// play() for whoever still holds the old one.
void PlayBoard::dispose() {
  const Ref<PlayBoard> last = std::exchange(*thePlayBoard, nullptr);
  if (!last) return;
  last->isDisposed_ = true;
  last->steps_ = nullptr;
}

void PlayBoard::play(const Ref<Level>& level, const Ref<PopupManager>& msm,
                     const MatchRequest& request) {
  if (isDisposed_) return;
  playBoardLog->info("play, level=", level->name, ", matchString=", request.matchString);
  Globals->hasMatchStartFailed = false;
  if (request.matchString.isNull() || request.isTournament) Invite->clear("PlayBoard");
  steps_ = make<Steps>(this, level, msm, request);
  // The temporary reference keeps the steps alive while begin() runs, even if cancel() drops
  // steps_ meanwhile.
  Ref(steps_)->begin();
}

}  // namespace bg
