#pragma once

#include "popups/game_screen.h"
#include "protocol/requests.h"
#include "room/client/events.h"
#include "room/client/room_listeners.h"
#include "runtime/data/handles.h"

namespace bg {

class DonRounds;
class GameChat;
class GameClocks;
class GameHints;
class GameStakes;
class GameView;
class Logger;
class MatchResult;
class Rematch;
class ScreenExit;
class SpecialBonus;
class XpAwards;
struct EndGameDto;
struct GameSession;

/// The screen around the board, for one match and any number of rematches against one opponent. It
/// starts the matches and hands the room's events to its parts, each of which has one subject; the
/// board itself belongs to the match controller, which hears each event first.
class StateGame : public StateBase, public GameScreen, public RoomGraphicsI {
 public:
  StateGame();
  ~StateGame() override;

  void init() override;
  void setSize(std::int32_t width, std::int32_t height) override;
  void dispose() override;

  void passEvent(const Record& event) override;
  Text getName() const override { return Screens::GAME; }

  Ref<User> getOpponent() const override;
  bool isGameInProgress() const override;
  void stopGameTimer() override;
  bool botAutoAcceptDouble() const override;
  std::int32_t currentBet() const override;
  bool isChangeBetRequestPending() const override;
  void sendRematchOffer() override;
  void playAgain() override;
  void playDoubleOrNothing() override;
  void exitGame() override;

  const Ref<GameView>& view() const;

  // The room's events.

  void gotDisplayMessage(const GotDisplayMessage& event);
  void gotCloseDisplayMessage(const GotCloseDisplayMessage& event);
  void gotUserChanged(const GotUserChanged& event);
  void got_user_disconnected(const Got_user_disconnected& event);
  void got_chat(const Got_chat& event);
  void got_agreement_change(const Got_agreement_change& event);
  void got_new_match(const Got_new_match& event);
  void got_reserved_stakes(const Got_reserved_stakes& event);
  void got_stakes_changed(const Got_stakes_changed& event);
  void got_match_start_turn_of(const Got_match_start_turn_of& event);
  void got_match_end_turn_of(const Got_match_end_turn_of& event);
  void got_paused(const Got_paused& event);
  void got_match_over_info(const Got_match_over_info& event);
  void gotMatchOverAnimationsFinished(const GotMatchOverAnimationsFinished& event);
  void got_web_message(const Got_web_message& event);

 protected:
  virtual Logger& getLogger() const = 0;
  /// Asks the server for a match. It starts once each of its players has asked.
  virtual void sendStartOffer() = 0;
  /// A match has started, and its first stake was asked for.
  virtual void matchStarted() = 0;

  /// The offer for this screen's players, with the clocks of the tournament match or the location.
  Do_agree_new_match usualOffer() const;
  void sendOffer(const Do_agree_new_match& offer);
  void trackMatch(const Text& category) const;
  GameSession& session() const;

 private:
  void createSession();
  void createParts();
  void showPlayers();
  void leaveRoom();
  void showWaitNotice();
  void waitedTooLong();
  void showOpponentLeft();
  void resultShown(const EndGameDto& result);
  void stopMusic();

  const Ref<GameSession> session_;
  Ref<GameClocks> clocks_;
  Ref<GameStakes> stakes_;
  Ref<XpAwards> xp_;
  Ref<GameHints> hints_;
  Ref<GameChat> chat_;
  Ref<MatchResult> result_;
  Ref<Rematch> rematch_;
  Ref<SpecialBonus> bonus_;
  Ref<DonRounds> don_;
  Ref<ScreenExit> exit_;
  Pending waitNotice_;
  Pending waitTimer_;
};
HANDLES(StateGame, gotDisplayMessage, gotCloseDisplayMessage, gotUserChanged, got_user_disconnected,
        got_chat, got_agreement_change, got_new_match, got_reserved_stakes, got_stakes_changed,
        got_match_start_turn_of, got_match_end_turn_of, got_paused, got_match_over_info,
        gotMatchOverAnimationsFinished, got_web_message)

}  // namespace bg
