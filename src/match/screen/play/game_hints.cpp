/*
 * Follows the start of turns with a timed notice, tips on the game's buttons and, at a match's
 * first turn, perhaps a mini-game offer. The public methods are called as turns start, while
 * gotEntry listens to accepted entries of the shared state and closes or opens tips as the play
 * moves on. Tips go through offerTip, which asks the tutorial first whether one is due. The user's
 * first match has its own course: the roll tip shows only there, and the two tips on doubling only
 * in later matches.
 */
#include "match/screen/play/game_hints.h"

#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/services/purchase_source.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/data/letter_case.h"

namespace bg {

namespace {

constexpr double START_NOTICE_SECONDS = 2;
constexpr double START_NOTICE_Y = 120;  // below the Roll button and the dice

struct MiniGameNames {
  const char* name;
  const char* analyticsName;
};
constexpr MiniGameNames MINI_GAMES[] = {{MiniGames::HIGH_LOW, PurchaseSource::MINIGAME_HILO},
                                        {MiniGames::BLACK_JACK, PurchaseSource::MINIGAME_BLACKJACK},
                                        {MiniGames::SLOTS, PurchaseSource::MINIGAME_SLOTS}};

struct ButtonTip {
  const char* name;
  Ref<Clip> (IAssets::*newArt)();
  Point anchor;  ///< where its tail points, as parts of the button's width and height
};
constexpr ButtonTip ROLL_TIP{Tutorial::ROLL_DICE_BTN, &IAssets::newTutorialRollDice, {0.5, 0}};
constexpr ButtonTip DOUBLE_TIP{Tutorial::DOUBLE_BTN, &IAssets::newTutorialDouble, {0.92, 0.5}};
constexpr ButtonTip ACCEPT_TIP{
    Tutorial::ACCEPT_DOUBLE_BTN, &IAssets::newTutorialAcceptDouble, {0.5, 0.9}};

/// The art is made only if the tip will show.
void offerTip(const ButtonTip& tip, const Ref<Button>& target, const Text& title,
              const Text& body) {
  // The target is tested first, so a missing button leaves the tutorial unasked, and the size
  // below is not read from null.
  if (!target || !Tutorial::INSTANCE->shouldShow(Tutorial::GAME, tip.name)) return;
  const Ref<Clip> art = (assets().get()->*tip.newArt)();
  // The anchor scales with the button: {0.92, 0.5} on a button 100 wide and 40 high puts the tail
  // at (92, 20).
  Tutorial::INSTANCE->show2({Tutorial::GAME, tip.name, art, title, body}, target,
                            {tip.anchor.x * target->width(), tip.anchor.y * target->height()});
}

}  // namespace

GameHints::GameHints(Ref<GameSession> shared) : ScreenPart(std::move(shared)) {
  ui.on(session->game, EntryEvent::ACCEPTED, {this, &GameHints::gotEntry});
}

void GameHints::firstTurn(std::int32_t userId) {
  const bool isMine = session->isMe(userId);
  const Ref<Clip> art = assets()->newBlackPopup();
  art->setY(START_NOTICE_Y);
  const auto notice = make<Popup>(art, isMine ? PopupType::YOU_START : PopupType::OPPONENT_START);
  notice->setText({{"txt", isMine ? "You Start" : "Opponent Start"}});
  notice->setTime(START_NOTICE_SECONDS);
  view().msmGame()->showPopup(notice);
  SoundManager::instance()->playSoundSfx("bg_turn_message");
  tryOpenMiniGames();
  KontAgent::trackEvent("Install", "Match", "Start");
}

// Offers at most one mini-game, the first in table order whose period divides the number of this
// match. With a period of 3, matches 3, 6 and 9 qualify. If two games are due in the same match,
// the later one in the table is passed over.
void GameHints::tryOpenMiniGames() {
  const auto container = MiniGameContainer::getInstance();
  // The total is taken as the matches before this one, so a new player's first match is number 1
  // and brings no offer.
  const std::int32_t match = session->myUser->totalMatches() + 1;
  if (Environment::isPhone() || container->isOpened() || match == 1) return;
  if (TestUnit::isActive(TestUnitsEnum::DISABLE_POPUPS)) return;
  for (const auto& [name, analyticsName] : MINI_GAMES) {
    const bool isSlots = std::string_view(name) == MiniGames::SLOTS;
    if (isSlots && !StaticConfig->config->slotsMinigameEnabled) continue;
    // A period of 0 has to be caught before the remainder, which would divide by zero.
    if (!MiniGames::isActive(name) || MiniGames::popup(name) == 0 ||
        match % MiniGames::popup(name) != 0) {
      continue;
    }
    container->offerMiniGame(name);
    KontAgent::trackEvent(analyticsName, "Game Popup");
    return;
  }
}

void GameHints::showRollTip() {
  // Setting the step below shuts this gate, so later turns of the first match pass by as long as a
  // step is set.
  if (!StaticConfig->isUserFirstMatch() || !Tutorial::INSTANCE->newUserCurStep.isNull()) return;
  Tutorial::INSTANCE->newUserCurStep = Tutorial::CLICK_TO_ROLL_STEP;
  offerTip(ROLL_TIP, session->game->getRollButton(), upperCase(I18n::getVar("Click to roll")),
           nullptr);
}

void GameHints::showDoubleTip() {
  const Ref<Button> button = session->game->getDoubleButton();
  // The tip points at the button, so it waits for a turn on which the button exists and can be
  // seen.
  if (StaticConfig->isUserFirstMatch() || !button || !button->visible()) return;
  offerTip(
      DOUBLE_TIP, button, I18n::getVar("Doubling cube"),
      I18n::getVar("Strategy alert! Use this to corner your opponent. If they decline, you win!"));
}

void GameHints::gotEntry(const EntryEvent& entry) {
  const bool isMine = session->isMe(entry.storedByUserId);
  if (entry.key == MatchKey::ROLL && isMine) {
    Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, Tutorial::ROLL_DICE_BTN);
    // The tip is closed only if it shows: a roll comes before any chance to double, and would use
    // it up.
    Tutorial::INSTANCE->closeCurrentTutorial(Tutorial::GAME, Tutorial::DOUBLE_BTN);
  }
  const bool isOffer =
      entry.key == MatchKey::OFFER_DOUBLE || entry.key == MatchKey::OFFER_DOUBLE_BOT;
  if (!isOffer || StaticConfig->isUserFirstMatch()) return;
  // The player's client stores the bot's entries as well, so isMine does not tell who made the
  // offer. The key has to be checked too.
  if (isMine && entry.key == MatchKey::OFFER_DOUBLE) {
    Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, Tutorial::DOUBLE_BTN);
  }
  // The player's own offer gets this far as well. Without an accept button, offerTip returns at
  // once.
  offerTip(ACCEPT_TIP, session->game->getAcceptDoubleButton(),
           I18n::getVar("Accept the offer to double"),
           I18n::getVar("Accept to double the bet. Remember, if you choose ‘No’, you lose!"));
}

}  // namespace bg
