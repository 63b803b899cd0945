#pragma once

#include "framework/timers/my_timeout.h"
#include "protocol/game_api.h"
#include "protocol/notifications.h"
#include "room/channel/channel.h"
#include "room/client/events.h"
#include "room/client/room_display.h"
#include "runtime/data/handles.h"

#include <cstdint>

namespace bg {

class GameContainer;

/// The match container. It turns the server's match messages into callbacks for the game, tracks
/// the stakes, sends the players' offers, and steps through the match in a review. One instance
/// lives until the app is reset.
class GameMain final : public Object, public Printable {
 public:
  static constexpr std::int32_t MIN_INTERVAL_BETWEEN_OFFERS_MILLI = 25000;

  GameMain(const Ref<RoomDisplay>& display, const Ref<Channel>& gameChannel);
  void iOS_Reset();

  // From the room client

  /// Receives every server message, before the screens do.
  void gotServerCallback(const Record& message);
  void gotUserChanged(const GotUserChanged& change);

  // From the screens

  /// Proposes something to the players of the current or next match; null withdraws the offer.
  void doSendOffer(const Record& offer);
  void doChooseToLose();
  void doChatIsInFocus(bool isInFocus);
  void passCustomInfo(const Dict& info);
  void doJumpToMove(std::int32_t move);
  /// Replays the moves from here at that multiple of their original speed; 0 stops.
  void doSetAutoJumpSpeed(double speed);

  // From the container's end of the link

  void boardCalledDoRegister();
  /// No effect when there is no such move.
  void jumpToMove(std::int32_t move);
  /// -1: unknown.
  void gotMoveNumber(std::int32_t currentMove, std::int32_t totalMoves);

  static API_GotCustomInfo createGotCustomInfo(const Dict& info);
  static List<std::int32_t> containerMatchOver2Ids(const List<ContainerMatchOver>& players);

  Text toString() const override;

  // From the server

  void got_new_match(const Got_new_match& match);
  void got_stakes_changed(const Got_stakes_changed& stakes);
  void got_reserved_stakes(const Got_reserved_stakes& stakes);
  void got_match_over_info(const Got_match_over_info& info);
  void got_agreement_change(const Got_agreement_change& change);
  void got_directly_to_game(const Got_directly_to_game& message);

 private:
  void passUserInfo(const Ref<User>& user);
  void disableOffers();
  void enableOffers();
  bool canAutoJump() const;
  void scheduleAutoJump();
  void autoJump();

  Weak<RoomDisplay> display_;
  Ref<Channel> gameChannel_;
  Ref<GameContainer> gameContainer_;
  bool isFirstMatchStarted_ = false;
  bool areOffersDisabled_ = false;
  MyTimeout offersTimer_{"offersTimer"};
  std::int32_t currentMove_ = -1;
  std::int32_t totalMoves_ = -1;
  double autoJumpSpeed_ = 0;
  MyTimeout autoJumpTimeout_{"auto_jump_timeout"};
};
HANDLES(GameMain, got_new_match, got_stakes_changed, got_reserved_stakes, got_match_over_info,
        got_agreement_change, got_directly_to_game)

}  // namespace bg
