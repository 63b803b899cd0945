/*
 * Shows the popup for a raised bet and records which answer its buttons give. Each answer
 * overwrites the last, so the string holds the latest one.
 */
#include "match/board/prompts/double_popup.h"
#include "tests/support/view_test.h"

namespace bg {
namespace {

class DoublePopupTest : public ViewTest {
 protected:
  DoublePopupTest() { loadSession(); }

  void offer(std::int32_t multiplier) {
    const auto accept = [this](const Text& type, std::int32_t value) {
      answer_ = type + " " + std::to_string(value);
    };
    show<DoublePopup>(DoublePopup::DoubleFunc{shell_, accept}, multiplier,
                      Callback<>{shell_, [this] { answer_ = "reject"; }});
    clock().wind(1000);
  }

  std::string answer_;
};

TEST_F(DoublePopupTest, AnswersWithTheCubesNewValue) {
  offer(32);
  EXPECT_TRUE(sees("The bet is raised 32x, do you agree?"));
  // All three buttons are tried on one offer. Doubling again answers with twice the offered value,
  // 2 * 32 = 64.
  for (const auto& [button, answer] : {std::pair{"Yes", "double 32"},
                                       {"Yes and double again", "beaver 64"},
                                       {"No (lose the game)", "reject"}}) {
    tap(button);
    EXPECT_EQ(answer_, answer);
  }
  offer(64);
  EXPECT_FALSE(sees("doublePopup.beaverBtn"));
}

}  // namespace
}  // namespace bg
