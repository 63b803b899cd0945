/*
 * Shows one player's details, prizes and balance on a card that can be opened and closed. setUser
 * binds the card to a user and writes what the profile already holds. Prizes of the player and of
 * bots come from that profile, while those of other people are requested and arrive later in
 * detailsLoaded; both ways end in showPrizes. Opening and closing goes through show, which also
 * keeps the tutorial layer out of the way.
 */
#include "match/card/user_details.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/bg_loader_event.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/widgets/image.h"
#include "config/user.h"
#include "framework/records/from_json.h"
#include "framework/texts.h"
#include "match/chat/chat.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/display/stage.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr std::size_t MAX_PRIZES = 6;
constexpr std::size_t PRIZES_IN_A_ROW = 3;
constexpr Point PRIZE_SPACING{65, 64};
constexpr double PRIZE_SIZE = 44;
constexpr double COUNT_OFFSET = 22;

/// A prize won in a leaderboard.
struct Prize {
  double priority = 0;  ///< lower first
  Text small_image;
  Text count;
};
FIELDS(Prize, priority, small_image, count)

std::vector<Prize> firstPrizes(const List<Value>& json) {
  std::vector<Prize> prizes;
  for (const Value& prize : json) prizes.push_back(fromJson<Prize>(prize));
  std::ranges::stable_sort(prizes, {}, [](const Prize& prize) {
    // NaN has no place in an ordering and would break the sort's requirements, so a prize without
    // a proper priority counts as infinite and goes last. Equal priorities keep the order in which
    // they came.
    return std::isnan(prize.priority) ? INFINITY : prize.priority;
  });
  // Cuts after sorting, so the lowest priorities survive: nine prizes become six. The minimum
  // keeps a shorter list from being filled up with blank prizes.
  prizes.resize(std::min(prizes.size(), MAX_PRIZES));
  return prizes;
}

Ref<TextField> newCountText(const Text& count) {
  const auto text = make<TextField>(
      count,
      TextFormat{.font = "Arial Regular", .size = 12, .colour = 0, .align = TextAlign::Center});
  text->setMultiline(false);
  // As wide as one column, so that neighbouring counts do not overlap.
  text->setWidth(PRIZE_SPACING.x);
  return text;
}

/// The lines that the chat has logged, as HTML. Names and lines come from other players.
Text chatAsHtml() {
  Text html = "";
  for (const LoggerLine& line : Chat::CHAT_LOGGER->getMyTraces()) {
    std::vector<Text> parts;
    for (const Value& part : line.obj) {
      // Each part is escaped on its own, before the commas and line breaks are added, so those
      // breaks remain the only markup. Trimming removes the newline that Chat::sendInput puts at
      // the end of a line.
      parts.push_back(General::escapeHTML(General::trim(StaticFunctions::textOf(part))));
    }
    html += StaticFunctions::join(parts, ",") + "<br>";
  }
  return html;
}

}  // namespace

UserDetails::UserDetails(const Ref<Container>& tutorialLayer, Whose whose)
    : ui(whose == Whose::OWN ? assets()->newMyInfo() : assets()->newOpInfo()),
      tutorialLayer_(tutorialLayer),
      whose_(whose) {
  add(ui.art());
  setVisible(false);
  ui.text("play_since_title", I18n::getVar("Player since"));
  ui.text("tokens_title", I18n::getVar("Coins"));
  ui.text("xp_level_title", I18n::getVar("XP Level"));
  ui.text("rank_title", I18n::getVar("Rank in Game"));
  ui.text("stats_title", I18n::getVar("Wins - Losses"));
  for (const char* value : {"play_since", "xp_level", "rank", "stats"}) ui.text(value, "");
  setBalance(0);
  ui.avatar("avatar", Environment::isPhone() ? 122 : 152);

  ui.button("close_btn", "userInfo.closeBtn", {this, &UserDetails::hide});
  const Ref<Button> report =
      ui.button("report_abuse_btn", "userInfo.reportAbuseBtn", I18n::getVar("Report abuse"),
                {this, &UserDetails::reportAbuse});
  StaticGUI::fitTextSize(report->getTextField(), 5);
  // Hidden until setUser knows whose card this is; reportAbuse needs user_ to be set.
  ui.hide("report_abuse_btn");

  // Keeps a tap on the card from reaching the stage, where it would close the card.
  ui.on(this, PointerEvent::CLICK, {this, [](Event& click) { click.stop(); }});
  ui.on(this, DisplayEvent::ADDED, {this, &UserDetails::addedToStage});
  ui.onService(BGLoaderEvent::USER_DETAILS_LOADED, {this, &UserDetails::detailsLoaded});
}

void UserDetails::addedToStage() {
  // The stage can be listened to only once the card is on it, so this is not done in the
  // constructor.
  ui.on(stage(), PointerEvent::CLICK, {this, &UserDetails::hide});
}

void UserDetails::setUser(const Ref<User>& user) {
  if (user_) return;
  user_ = user;
  ui.get<Avatar>("avatar")->load(user->avatarUrl());
  ui.show("report_abuse_btn", !user->isMe() && !Environment::isMobile());

  const XML_params& params = user->params;
  const auto stat = [&](std::size_t index) {
    // Missing numbers count as 0, so a profile with only 12 wins reads "12 - 0".
    return std::to_string(index < params.stats.size() ? params.stats[index] : 0);
  };
  ui.text("play_since", params.playingSince);
  ui.text("xp_level", std::to_string(params.xp_level));
  ui.text("rank", StaticGUI::commaNum(user->rating()));
  ui.text("stats", stat(0) + " - " + stat(1));

  if (user->isBot || user->isMe()) {
    showPrizes(params.ld_prizes);
  } else {
    service()->getUserDetails(user->id);
  }
}

void UserDetails::detailsLoaded(const BGLoaderEvent& event) {
  // The reply may be about another player, or come before this card has a user; both are ignored.
  if (!user_ || fromJson<std::int32_t>(event.data["user_id"]) != user_->id) return;
  showPrizes(fromJson<List<Value>>(event.data["ld_prizes"]));
}

void UserDetails::showPrizes(const List<Value>& json) {
  const Ref<Container> shelf = ui.get("prizes");
  // Empties the shelf first, so that a repeated reply replaces the prizes and does not pile them
  // up.
  shelf->removeAll();
  const std::vector<Prize> prizes = firstPrizes(json);
  // Three prizes still fit in one row; the fourth opens the second.
  ui.get<Clip>("card")->stopAt(prizes.size() > PRIZES_IN_A_ROW ? "two_rows" : "one_row");
  std::size_t index = 0;
  for (const Prize& prize : prizes) {
    // Fills row by row: index 4 is column 1 of row 1, so its centre is at 65, 64.
    const Point centre{static_cast<double>(index % PRIZES_IN_A_ROW) * PRIZE_SPACING.x,
                       static_cast<double>(index / PRIZES_IN_A_ROW) * PRIZE_SPACING.y};
    ++index;
    const auto image = ui.own(
        make<Image>(prize.small_image,
                    Image::Options{.center = true, .width = PRIZE_SIZE, .height = PRIZE_SIZE}));
    image->moveTo(centre);
    shelf->add(image);
    const Ref<TextField> count = newCountText(prize.count);
    // Text is placed by its left edge, so half its width is taken off to centre it below the
    // image.
    count->moveTo(centre.x - count->width() / 2, centre.y + COUNT_OFFSET);
    shelf->add(count);
  }
}

void UserDetails::setBalance(std::int32_t tokens) {
  tokens_ = tokens;
  ui.text("tokens", I18n::getVar("$$tokens$", {{"tokens", StaticGUI::commaNum(tokens)}}));
}

void UserDetails::updatetXPLevel(std::int32_t xpLevel) {
  ui.text("xp_level", StaticGUI::commaNum(xpLevel));
}

void UserDetails::show(bool value) {
  if (value == isShowed()) return;
  setVisible(value);
  if (value && stage()) StaticGUI::moveToScreen(this, stage());

  const bool coversTip =
      value && whose_ == Whose::OWN &&
      Tutorial::INSTANCE->isTutorialShowing(Tutorial::GAME, Tutorial::DOUBLE_BTN);
  // Goes on only when the state changes. The opponent's card never covers the tip, so it never
  // touches the layer, and closing the own card brings back only what it had hidden.
  if (coversTip == std::exchange(coversTip_, coversTip)) return;
  // The layer is held weakly and may be gone by now.
  if (const Ref<Container> tips = tutorialLayer_.lock()) tips->setVisible(!coversTip);
}

void UserDetails::reportAbuse() {
  JavaScript::call("qdr.backgammon.openReportAbuse", user_->id, chatAsHtml());
}

void UserDetails::dispose() {
  ui.dispose();
  ui.get("prizes")->removeAll();
  tokens_ = 0;
}

}  // namespace bg
