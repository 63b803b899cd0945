/*
 * Keeps the parts that both shapes of the bar share: names, pictures, gifts, turn markers, clocks
 * and bets. The two players are handled by the same code, told apart by the prefix that leads to
 * their children in the art. The formats read from the art at construction are the reference to
 * which texts return before they are fitted again. Match clocks are optional and come later
 * through addMatchClock(), and gift slots need placeGiftSlots() whenever the pictures have moved.
 */
#include "match/screen/view/game_bar.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "config/user.h"
#include "match/items/player_items.h"
#include "popups/xp/xp_bar.h"

#include <cstddef>

namespace bg {

namespace {

/// Breaks a name at the space nearest its middle, if it has any.
Text onTwoLines(Text name) {
  // For "Anna Maria Lee" the middle is 7 and the spaces are at 4 and 10. Both are 3 away, and a
  // tie goes to the earlier one, which gives "Anna" above "Maria Lee".
  const std::size_t middle = name.size() / 2;
  const std::size_t before = name.rfind(' ', middle);
  const std::size_t after = name.find(' ', middle);
  // The test for a missing space before the middle comes first, so that npos never enters the
  // subtraction. With no space at all, nearest is npos and the name stays whole.
  const bool isAfterNearer =
      before == name.npos || (after != name.npos && after - middle < middle - before);
  const std::size_t nearest = isAfterNearer ? after : before;
  if (nearest != name.npos) name.replace(nearest, 1, "\n");
  return name;
}

}  // namespace

GameBar::GameBar(double avatarSize, const Text& currentBetTitle)
    : ui(assets()->newGameBar()),
      me_(newPlayer("my_", avatarSize)),
      op_(newPlayer("op_", avatarSize)),
      amountFormat_(ui.get<TextField>("current_bet")->format()),
      nameSize_(ui.get<TextField>("my_name")->format().size) {
  // The players' gift slots were added while the fields were initialized; index 0 puts the art
  // beneath them.
  addAt(ui.art(), 0);
  ui.text("current_bet_max_bet/current_bet_title", I18n::getVar(currentBetTitle));
  ui.text("current_bet_max_bet/max_bet_title", I18n::getVar("Max win"));
  setTurn(0);
  op_.giftSlot->add(PlayerItems::mine().gift);
  me_.giftSlot->add(PlayerItems::opponents().gift);
}

// Looks up children through ui, which must therefore be declared before me_ and op_.
GameBar::Player GameBar::newPlayer(const std::string& prefix, double avatarSize) {
  ui.text(prefix + "name", "");
  const Ref<Avatar> avatar = ui.avatar(prefix + "avatar", avatarSize);
  avatar->setChildrenEnabled(false);
  avatar->setHandCursor(true);
  const auto giftSlot = make<Container>();
  add(giftSlot);
  return {.prefix = prefix,
          .avatar = avatar,
          .giftSlot = giftSlot,
          .timer = TimerBar(ui.get(prefix + "timer"))};
}

void GameBar::dispose() {
  ui.dispose();
  ui.art()->detach();
}

Ref<XPBar> GameBar::xpBar() const {
  return nullptr;
}

/// A name that is too long gets smaller, then it is broken, and gets smaller again. What is too
/// long even so is cut.
void GameBar::showUser(Player& player, const Ref<User>& user) {
  constexpr double MIN_UNBROKEN_SIZE = 11;
  constexpr double MIN_NAME_SIZE = 8;
  const auto field = ui.get<TextField>(player.prefix + "name");
  Text name = user->name();
  // Undoes the shrinking for the previous name, so that a short name after a long one is drawn at
  // full size.
  field->setFormat({.size = nameSize_});
  field->setText(name);
  StaticGUI::fitTextSize(field, MIN_UNBROKEN_SIZE, 0);
  if (field->overflows()) field->setText(name = onTwoLines(name));
  StaticGUI::fitTextSize(field, MIN_NAME_SIZE, 0);
  StaticGUI::setText(field, name);
  // The name is refreshed on every call, but an unchanged address does not load the picture again.
  if (player.avatarUrl == user->avatarUrl()) return;
  player.avatarUrl = user->avatarUrl();
  player.avatar->load(player.avatarUrl);
}

void GameBar::placeGiftSlots(Point offset) {
  for (const Player* player : {&me_, &op_}) {
    // Measured in the bar's own coordinates, so the result holds until a picture moves within the
    // bar; scaling the whole bar does not disturb it.
    const Rect picture = player->avatar->boundsIn(*this);
    player->giftSlot->moveTo(picture.x + picture.width / 2 + offset.x,
                             picture.y + picture.height / 2 + offset.y);
  }
}

/// A short amount after a long one gets its full size back.
void GameBar::showAmount(const char* field, std::int32_t value) {
  constexpr double MIN_SIZE = 8;
  const Ref<TextField> text = ui.get<TextField>(field);
  // Shrinking moves the baseline within the field, so y makes up for it. With y 10 and baseline 20
  // the text stands on 30; if the baseline becomes 14, y becomes 16.
  const double baseline = text->y() + text->baseline();
  text->setFormat(amountFormat_);
  text->setText("$" + StaticGUI::commaNum(value));
  StaticGUI::fitTextSize(text, MIN_SIZE);
  text->setY(baseline - text->baseline());
}

void GameBar::hideBets() {
  for (const char* child : {"current_bet", "max_bet", "current_bet_max_bet"}) ui.hide(child);
}

void GameBar::addMatchClock(const Ref<Container>& art) {
  add(art);
  // Until this has run, both optionals are empty and the calls for match time do nothing. A new
  // clock first hears whose turn it is at the next setTurn().
  me_.matchTime.emplace(art->child<TextField>("my_time_txt"));
  op_.matchTime.emplace(art->child<TextField>("op_time_txt"));
}

Ref<TextField> GameBar::matchTimer() const {
  return me_.matchTime ? me_.matchTime->field() : nullptr;
}

void GameBar::setTurn(std::int32_t value) {
  markTurn(me_, value == MY_TURN);
  markTurn(op_, value == OP_TURN);
}

void GameBar::markTurn(Player& player, bool isOnTurn) {
  ui.get<Clip>(player.prefix + "turn")->stopAt(isOnTurn ? "on" : "off");
  // Empty when the constructor calls setTurn(0), hence the check.
  if (player.matchTime) player.matchTime->setOnTurn(isOnTurn);
}

void GameBar::setMyTime(double timeLeft, double totalTime) {
  me_.timer.setTime(timeLeft, totalTime);
  op_.timer.reset();
}

void GameBar::setOpTime(double timeLeft, double totalTime) {
  op_.timer.setTime(timeLeft, totalTime);
  me_.timer.reset();
}

void GameBar::setMyMatchTime(std::int32_t seconds) {
  if (me_.matchTime) me_.matchTime->setSeconds(seconds);
}

void GameBar::setOpMatchTime(std::int32_t seconds) {
  if (op_.matchTime) op_.matchTime->setSeconds(seconds);
}

}  // namespace bg
