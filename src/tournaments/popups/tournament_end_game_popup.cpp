/*
 * Shows the winner and the loser of a finished match with a matching sound, and closes by button
 * or after five seconds. Both ways meet in close(), which hands control back to the owner through
 * onClose_.
 */
#include "tournaments/popups/tournament_end_game_popup.h"

#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "framework/logs/logger.h"
#include "model/sounds.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/popups/animated_avatar.h"

namespace bg {

namespace {

constexpr double SHOWN_SECONDS = 5;
constexpr std::int32_t GAMMON = 2;

const PerWorld<Logger> tournamentEndGamePopupLog{"TournamentEndGamePopup", 100};

}  // namespace

TournamentEndGamePopup::TournamentEndGamePopup(bool isWin, Callback<> onClose)
    : TournamentPopup(assets()->newTournamentEndGamePopup()),
      isWin_(isWin),
      onClose_(std::move(onClose)) {}

void TournamentEndGamePopup::postConstruct() {
  ui.button(CLOSE_BUTTON_NAME, "tournamentEndGamePopup.closeBtn",
            {this, &TournamentEndGamePopup::close});
  ui.later(SHOWN_SECONDS, {this, &TournamentEndGamePopup::close});
  SoundManager::instance()->playSoundSfx(isWin_ ? Sounds::TOURNAMENT_WIN_MATCH : "bg_lose_cue");
  // Comes last, so the popup can still be closed when there is no match to show.
  showPlayers();
}

void TournamentEndGamePopup::showPlayers() {
  const std::optional<TournamentMatch> match = tournaments->currentMatch();
  if (!match) return tournamentEndGamePopupLog->warn("there is no match");
  // The pair is ordered by own side, not by result, so isWin_ decides which clip gets which
  // picture.
  const auto [own, opponent] = match->players;
  const Ref<TournamentData> data = tournaments->currentTournamentData();
  ui.own(make<AnimatedAvatar>(ui.get<Clip>(LOOSER_PROFILE_IMAGE),
                              data->avatarOf(isWin_ ? opponent : own)));
  ui.own(make<AnimatedAvatar>(ui.get<Clip>(WINNER_PROFILE_IMAGE),
                              data->avatarOf(isWin_ ? own : opponent)));
}

// A win of type 2 or higher adds applause; type 1 or a defeat adds nothing.
void TournamentEndGamePopup::showResult(std::int32_t winType) const {
  if (isWin_ && winType >= GAMMON) SoundManager::instance()->playSoundSfx("bg_win_applause");
}

void TournamentEndGamePopup::close() {
  // Empties the member before the call, so the owner's callback runs once even if the button and
  // the timer both fire.
  std::exchange(onClose_, {})();
}

}  // namespace bg
