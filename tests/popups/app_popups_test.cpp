#include "popups/app_popups.h"

#include "app/helpers/display_utils.h"
#include "app/shell.h"
#include "app/widgets/button.h"
#include "popups/popup_controller.h"
#include "tests/popups/popups_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

class PopupsOfTheApp : public PopupsTest {
 protected:
  class TheShell : public Shell {
   public:
    explicit TheShell(Journal& journal) : journal_(journal) {}
    void reloadApp() override { journal_.push_back("reload"); }

   private:
    Journal& journal_;
  };

  PopupsOfTheApp() {
    const AppPopups::Layers layers{make<Container>(), make<Container>(), make<Container>()};
    for (const auto& layer : {layers.messages, layers.purchase, layers.oops}) port_->add(layer);
    popups_ = AppPopups::create(layers, doing("back"));
    Shell::setInstance(make<TheShell>(journal_));
  }

  Callback<> doing(const char* what) {
    return {manager_, [this, what] { journal_.push_back(what); }};
  }
  /// Taps the first button and tells its label, and what came of it.
  Journal answer(const Ref<PopupManager>& manager) {
    const auto button = Utils::findDisplayObject<Button>(manager->getCurrentPopup());
    journal_ = {button->label()};
    tap(button->localToGlobal({20, 20}));
    EXPECT_FALSE(manager->isShowing());
    return happened();
  }

  Ref<AppPopups> popups_;
};

TEST_F(PopupsOfTheApp, DoWhatTheirButtonsSay) {
  popups_->showConnectionPopup(doing("retry"));
  EXPECT_THAT(answer(popups_->msm()), ElementsAre("Retry", "retry", "PopupClosed"));
  popups_->showIdlePopup();
  EXPECT_THAT(answer(popups_->oopsPopupManager()), ElementsAre("Reload", "reload", "PopupClosed"));
  popups_->showOopsError(17, true);
  EXPECT_THAT(answer(popups_->oopsPopupManager()), ElementsAre("Reload", "reload", "PopupClosed"));
  popups_->showOopsError(17, false);
  const Ref<Popup> oops = popups_->oopsPopupManager()->getCurrentPopup();
  EXPECT_EQ(oops->getField("txt")->text(), "Oops an error occured.\n(id:17)");
  EXPECT_THAT(answer(popups_->oopsPopupManager()), ElementsAre("Back", "back", "PopupClosed"));
}

TEST_F(PopupsOfTheApp, EndWithTheSession) {
  PopupQueue::setMaker(PopupData::LIKE, [this](const PopupData&) { return notice("like"); });
  popups_->showPurchaseCompleteMessage(true);
  popups_->showIdlePopup();
  popups_->msm()->showPopup(notice("message"));
  PopupQueue::addMessage({PopupData::LIKE});
  popups_->clear();
  EXPECT_FALSE(popups_->msm()->isShowing());
  EXPECT_FALSE(popups_->oopsPopupManager()->isShowing());
  EXPECT_THAT(port_->width(), 0);
}

}  // namespace
}  // namespace bg
