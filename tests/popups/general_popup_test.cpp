/*
 * Checks which buttons a general popup gets from its options, and what a tap on the accept button
 * sets off. The options go to the manager of PopupsTest, and the outcome is read either from the
 * Button objects inside the popup or from the shared journal, to which act_ writes too.
 */
#include "app/helpers/display_utils.h"
#include "app/widgets/button.h"
#include "tests/popups/popups_test.h"

#include <gmock/gmock.h>

#include <cmath>

namespace bg {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class GeneralPopups : public PopupsTest {
 protected:
  /// The buttons that show, with a "|" before those that are not in the middle.
  Journal buttonsOf(const GeneralPopupOptions& options) {
    Journal buttons;
    for (const auto& button :
         Utils::findDisplayObjects<Button>(manager_->showGeneralPopup(options))) {
      // A lone button sits at x = 0 and gets no prefix; two side by side lie left and right of it,
      // so both get one.
      const bool isCentred = std::abs(button->bounds().centre().x) < 1;
      buttons.push_back((isCentred ? "" : "|") + button->label());
    }
    return buttons;
  }

  const Callback<> act_{manager_, [this] { journal_.push_back("accepted"); }};
};

TEST_F(GeneralPopups, ShowTheButtonsThatHaveSomethingToDo) {
  EXPECT_THAT(buttonsOf({.texts = {{"txt", "Please wait"}, {"none", "of it"}}}), IsEmpty());
  EXPECT_EQ(manager_->getCurrentPopup()->getField("txt")->text(), "Please wait");
  // A label alone makes no button: it needs the callback as well, as the next line shows.
  EXPECT_THAT(buttonsOf({.acceptLabel = "Retry"}), IsEmpty());
  EXPECT_THAT(buttonsOf({.onAccept = act_}), ElementsAre("Accept"));
  EXPECT_THAT(buttonsOf({.withCancel = true, .cancelLabel = "No"}), ElementsAre("No"));
  EXPECT_THAT(buttonsOf({.onAccept = act_, .withCancel = true}), ElementsAre("|Accept", "|Cancel"));
  EXPECT_THAT(buttonsOf({.withClose = true}), ElementsAre("|"));
}

TEST_F(GeneralPopups, ActAndClose) {
  manager_->showGeneralPopup({.onAccept = act_});
  happened();
  tap("Accept");
  EXPECT_THAT(happened(), ElementsAre("accepted", "PopupClosed", "onClosed"));

  const Ref<Notice> next = notice("next");
  // The callback runs before the popup closes, so the close that follows must not take away the
  // popup just shown.
  manager_->showGeneralPopup({.onAccept = {manager_, [&] { manager_->showPopup(next); }}});
  clock().wind(500);
  tap("Accept");
  EXPECT_EQ(manager_->getCurrentPopup(), next);
}

}  // namespace
}  // namespace bg
