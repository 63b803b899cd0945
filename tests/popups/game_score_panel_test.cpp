/*
 * Checks the panel that fills prepared art with names and scores and can share the result. The
 * fixture builds the art from plain text fields found by name, and the panel writes into those
 * present. For sharing, a web edition and a factory with a recording Social are set up before the
 * panel is made.
 */
#include "popups/game_score_panel.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"
#include "tests/support/config_test.h"
#include "tests/support/pointer.h"
#include "tests/support/recording_shell.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

class Social : public ISocial {
 public:
  void shareGameScore(std::int32_t opponentId, const List<std::int32_t>& scores) override {
    // The opponent's id comes first, then the two scores in list order, as in "8 2:1".
    shared.push_back(std::to_string(opponentId) + " " + std::to_string(scores[0]) + ":" +
                     std::to_string(scores[1]));
  }
  std::vector<std::string> shared;
};

class Web : public OfflineFactory {
 public:
  Ref<ISocial> getSocial() override { return social; }
  const Ref<Social> social = make<Social>();
};

class ScorePanel : public ConfigTest {
 protected:
  ScorePanel() {
    // User 7 is Ann; the template supplies the data of users not yet known, such as opponent 8.
    load(R"({"extra_args": {"user_id": 7}, "unknown_user_template": {"params": {"name": "Guest"}},
             "user_info": {"params": {"name": "Ann"}}})");
    for (const char* name : {"title_txt", "vs_txt", "my_score_txt", "op_score_txt"}) add(name);
  }
  // The field is only 30 wide at font size 30, so one digit fits and longer text has to shrink.
  void add(const char* name) {
    const auto field = make<TextField>("", TextFormat{.size = 30});
    field->setName(name);
    field->setWidth(30);
    art_->add(field);
  }
  Ref<TextField> field(const char* name) const { return art_->child<TextField>(name); }

  const Ref<Container> art_ = make<Container>();
};

TEST_F(ScorePanel, ShowsWhatItsArtHasRoomFor) {
  // The art has no name fields yet, so this also shows that the panel works without them.
  const auto panel = make<GameScorePanel>(art_, 8, List<std::int32_t>{9, 123});
  EXPECT_EQ(field("title_txt")->text(), "Game score");
  EXPECT_EQ(field("my_score_txt")->format().size, 30);
  EXPECT_EQ(field("op_score_txt")->text(), "123");
  EXPECT_FALSE(field("op_score_txt")->overflows());

  add("my_name");
  add("op_name");
  User::staticGet(8)->params.name = "Bonaventura of the long name";
  const auto named = make<GameScorePanel>(art_, 8);
  EXPECT_EQ(field("my_name")->text(), "Ann");
  // The long name drives the size down from 30 to 5.
  EXPECT_EQ(field("op_name")->format().size, 5);
}

TEST_F(ScorePanel, SharesTheScoreOnceAndAsksAGuestToSignIn) {
  Environment::shared->edition = {.mobile = false, .web = true, .mirvo = false};
  const auto web = make<Web>();
  const auto shell = RecordingShell::install();
  Factory::create(web);
  const Ref<Clip> art = Art::create("yellow_button");
  art->setName("share_btn");
  art_->add(art);
  const auto panel = make<GameScorePanel>(art_, 8, List<std::int32_t>{2, 1});
  // The art must be on the stage before a tap can reach its button.
  world().stage().add(art_);

  // A guest is sent to the login and the button is not used up, so the next tap can still share.
  Globals->isGuest = true;
  tap("gameScorePanel.shareBtn");
  EXPECT_THAT(shell->calls, ElementsAre("openLoginPopup"));
  Globals->isGuest = false;
  tap("gameScorePanel.shareBtn");
  EXPECT_FALSE(canTap("gameScorePanel.shareBtn"));
  EXPECT_THAT(web->social->shared, ElementsAre("8 2:1"));
  // After sharing, the button refuses taps and its clip shows the disabled state.
  EXPECT_EQ(art->label(), "disabled");
}

}  // namespace
}  // namespace bg
