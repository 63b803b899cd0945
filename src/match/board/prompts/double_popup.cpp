/*
 * Shows the opponent's offer and turns the three possible answers into two callbacks. Accepting
 * and doubling again share one, which tells them apart by a word and the resulting cube value,
 * while refusing has its own. Each answer closes the tutorial tip on the accept button before its
 * callback runs.
 */
#include "match/board/prompts/double_popup.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "match/board/doubling_cube.h"
#include "popups/tutorial/tutorial.h"

namespace bg {

namespace {

void closeAcceptTip() {
  Tutorial::INSTANCE->closeTutorial(Tutorial::GAME, Tutorial::ACCEPT_DOUBLE_BTN);
}

}  // namespace

DoublePopup::DoublePopup(DoubleFunc doubleFunc, std::int32_t multiplier, Callback<> rejectFunc)
    : Popup(assets()->newDoublePopup()),
      doubleFunc_(std::move(doubleFunc)),
      multiplier_(multiplier),
      rejectFunc_(std::move(rejectFunc)) {}

void DoublePopup::init() {
  const std::string digits = std::to_string(multiplier_);
  ui.text("txt1", I18n::getVar("Opponent offers to double"));
  ui.text("txt2", I18n::getVar("The bet is raised ") + digits + I18n::getVar("x, do you agree?"));
  // An offer of 4 selects the frame labelled x_4.
  ui.get<Clip>("double_icon")->stopAt("x_" + digits);
  ui.button("double_btn", "doublePopup.doubleBtn", I18n::getVar("Yes"),
            {this, &DoublePopup::accept});
  ui.button("beaver_btn", "doublePopup.beaverBtn", I18n::getVar("Yes and double again"),
            {this, &DoublePopup::beaver});
  ui.button("reject_btn", "doublePopup.rejectBtn", I18n::getVar("No (lose the game)"),
            {this, &DoublePopup::reject});
  // Doubling again is offered only below the cube's maximum.
  ui.show("beaver_btn", multiplier_ < DoublingCube::MAX_SCORE);
}

void DoublePopup::accept() {
  closeAcceptTip();
  doubleFunc_("double", multiplier_);
}

void DoublePopup::beaver() {
  closeAcceptTip();
  // An offer of 8 is passed on as 16 here, but as 8 by accept.
  doubleFunc_("beaver", 2 * multiplier_);
}

void DoublePopup::reject() {
  closeAcceptTip();
  rejectFunc_();
}

}  // namespace bg
