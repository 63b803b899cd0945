/*
 * Connects the match start with the MatchStart interface and takes it down again. A start through
 * that interface carries the default request, so it looks for any opponent.
 */
#include "lobby/start/setup.h"

#include "app/edition/globals.h"
#include "lobby/start/board_loader.h"
#include "lobby/start/get_room.h"
#include "lobby/start/play_board.h"
#include "lobby/start/quick_play.h"
#include "lobby/start/single_player.h"
#include "popups/match_start.h"
#include "room/client/disconnect.h"

namespace bg::MatchStartSetup {

namespace {

class PlayBoardStart final : public MatchStart {
 public:
  void play(const Ref<Level>& level, const Ref<PopupManager>& msm) override {
    PlayBoard::getInstance()->play(level, msm);
  }
  void cancel() override { reset(); }
};

}  // namespace

void start() {
  MatchStart::setInstance(make<PlayBoardStart>());
}

// Works with nothing under way too. QuickPlay and SinglePlayer lose their callbacks here, so
// neither reports a failure for the cancelled start.
void reset() {
  QuickPlay::iOS_Reset();
  SinglePlayer::getInstance()->cancel();
  GetRoom::getInstance()->dispose();
  BoardLoader::getInstance()->cancel();
  Disconnect->cancel();
  PlayBoard::dispose();
  Globals->hasMatchStartFailed = false;
}

}  // namespace bg::MatchStartSetup
