/*
 * Plays the two halves of a turn on the panel and tells the game about them through events.
 * rollLeftDice starts a turn: the left pair lands, its sum shows, and after 0.8 seconds a question
 * mark appears on the right and GAME_STARTED goes out. rollRightDice finishes it: the right pair
 * lands, its sum and the result message show, and GAME_ENDED goes out when the message is over.
 * The steps are chained by callbacks and nothing here checks their order, so the caller has to
 * wait for the events.
 */
#include "minigames/hol/hol_view.h"

#include "app/widgets/dice.h"
#include "minigames/common/mini_game_message.h"
#include "minigames/common/wins_in_row_message.h"
#include "runtime/art/art.h"

#include <string>
#include <utility>

namespace bg {

namespace {

constexpr const char* LEFT_SCORE = "left_score_txt";
constexpr const char* RIGHT_SCORE = "right_score_txt";
constexpr const char* BUY_PARTS[] = {"buy_btn", "balance_txt", "balance_title"};
constexpr const char* PLAY_PARTS[] = {"low_btn",
                                      "low_potential_win_txt",
                                      "low_potential_win_title",
                                      "low_potential_win_bg",
                                      "high_btn",
                                      "high_potential_win_txt",
                                      "high_potential_win_title",
                                      "high_potential_win_bg",
                                      "bet_txt",
                                      "bet_title",
                                      "bet_bg",
                                      "raise_bet_btn",
                                      "low_bet_btn",
                                      LEFT_SCORE,
                                      RIGHT_SCORE};

constexpr double DICE_SCALE = 0.8;
constexpr Point RIGHT_DICE_PLACE{-22, 2};  // in the units of the art's "dice"
constexpr Point HILO_RESULT_PLACE{0, 42};
constexpr double QUESTION_SECONDS = 0.8;

}  // namespace

HOLView::HOLView()
    : ui(Art::create("high_or_low_panel")),
      betTxt(ui.get<TextField>("bet_txt")),
      balanceTxt(ui.get<TextField>("balance_txt")),
      lowPotentialWinTxt(ui.get<TextField>("low_potential_win_txt")),
      highPotentialWinTxt(ui.get<TextField>("high_potential_win_txt")) {
  add(ui.art());
  diceLayer_ = MiniGamePanel::addWindowLayer(*this);
  // The art's dice container moves into the layer that also takes the messages. addDice looks it
  // up there by name, so this has to come before the two pairs are made.
  diceLayer_->add(ui.get("dice"));
  leftDice_ = addDice("red_dice", -1);
  rightDice_ = addDice("white_dice", 1);
  for (const FittedText* text : {&betTxt, &lowPotentialWinTxt, &highPotentialWinTxt}) {
    text->set("$0");
  }
  for (const char* name : BUY_PARTS) ui.hide(name);
  for (const char* name : {LEFT_SCORE, RIGHT_SCORE}) ui.hide(name);
}

HOLView::~HOLView() = default;

/// `side` is 1 for the right, and -1 for the left, which is mirrored.
Ref<Dice> HOLView::addDice(const char* symbol, double side) {
  const auto dice = ui.own(make<Dice>(Art::create(symbol)));
  dice->setScale(DICE_SCALE);
  // The right pair gets an x scale of 0.8 and stands at -22, 2; the left pair gets -0.8 and stands
  // at 22, 2.
  dice->setScaleX(side * DICE_SCALE);
  dice->moveTo(side * RIGHT_DICE_PLACE.x, RIGHT_DICE_PLACE.y);
  diceLayer_->child<Container>("dice")->add(dice);
  return dice;
}

void HOLView::rollLeftDice(std::int32_t larger, std::int32_t smaller) {
  for (const char* name : {LEFT_SCORE, RIGHT_SCORE}) ui.hide(name);
  rightDice_->setVisible(false);
  const auto ask = [this] {
    showScore(RIGHT_SCORE, "?");
    dispatch(Event(HOLEvent::GAME_STARTED));
  };
  // The numbers are captured by value, as the roll can outlast this call.
  const auto landed = [=, this] {
    showScore(LEFT_SCORE, std::to_string(larger + smaller));
    ui.later(QUESTION_SECONDS, {this, ask});
  };
  leftDice_->roll(larger, smaller, {this, landed});
}

void HOLView::rollRightDice(std::int32_t first, std::int32_t second, const Text& result) {
  const auto landed = [=, this] {
    showScore(RIGHT_SCORE, std::to_string(first + second));
    showResult(result);
  };
  rightDice_->roll(first, second, {this, landed});
}

void HOLView::showScore(const char* field, const Text& score) {
  ui.text(field, score)->setVisible(true);
}

void HOLView::showResult(const Text& result) {
  message_ = MiniGameMessage::forResult(result);
  message_->moveTo(HILO_RESULT_PLACE);
  diceLayer_->add(message_);
  message_->play({this, &HOLView::endGame});
}

// Both the result message and the wins-in-a-row popup end here, and the event does not tell which
// of them it was. The member is cleared as the message is disposed, so dispose() cannot reach the
// same message again.
void HOLView::endGame() {
  if (message_) std::exchange(message_, nullptr)->dispose();
  dispatch(Event(HOLEvent::GAME_ENDED));
}

// The two lists are opposites, so one flag swaps them. The left pair goes with the playing parts,
// while the right pair is not touched.
void HOLView::showBuy(bool show) {
  for (const char* name : BUY_PARTS) ui.show(name, show);
  for (const char* name : PLAY_PARTS) ui.show(name, !show);
  leftDice_->setVisible(!show);
}

void HOLView::showWinsInRow(std::int32_t count) {
  const Callback<> onLeave{this, &HOLView::endGame};
  diceLayer_->add(make<WinsInRowMessage>(count, onLeave, WinsInRowMessage::HIGH_OR_LOW));
}

void HOLView::dispose() {
  ui.dispose();
  // A message is still held here if the panel goes before endGame has run.
  if (message_) message_->dispose();
  removeAll();
}

}  // namespace bg
