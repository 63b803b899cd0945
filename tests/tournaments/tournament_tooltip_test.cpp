/*
 * Checks that the tournament invitation waits for a button to point at, and that once tapped away
 * it stays away for later calls on the same button.
 */
#include "app/display/layers.h"
#include "popups/tutorial/tutorial.h"
#include "tests/support/view_test.h"
#include "tournaments/tooltips/tutorial_tournament_tooltip.h"

namespace bg {
namespace {

class TournamentInvitation : public ViewTest {
 protected:
  TournamentInvitation() {
    loadSession({.change = [](Dict config) {
      config.set("tournamentPopup", Dict{{"show", true}});
    }});
    for (const auto& each : {button_, layer_}) Layers::get(Layers::STATES)->add(each);
    Tutorial::setLayer(layer_);
  }

  const Ref<Container> button_ = make<Container>();
  const Ref<Container> layer_ = make<Container>();
};

TEST_F(TournamentInvitation, ShowsOnceAtTheLobbysButton) {
  TutorialTournamentTooltip::tryShow(nullptr);
  EXPECT_FALSE(sees("Join Tournament!"));
  TutorialTournamentTooltip::tryShow(button_);
  EXPECT_TRUE(sees("Join Tournament!"));
  tap("Button");
  EXPECT_FALSE(sees("Join Tournament!"));
  // The button is the same one that worked before, so the silence here comes from the earlier
  // showing and not from a missing target.
  TutorialTournamentTooltip::tryShow(button_);
  EXPECT_FALSE(sees("Join Tournament!"));
}

}  // namespace
}  // namespace bg
