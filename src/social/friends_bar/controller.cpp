/*
 * Keeps the bar's users sorted and shows them as cards in a scroller. `init` and a change of the
 * own level or coins both end in `rebuild`, which sorts, replaces the cards, centres on the own
 * user and only then loads the pictures in view. Scrolling later loads those of the cards it
 * reveals.
 */
#include "social/friends_bar/controller.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/tracking.h"
#include "runtime/art/art.h"
#include "runtime/data/letter_case.h"
#include "social/friends_bar/card.h"

#include <algorithm>
#include <tuple>

namespace bg::FriendsBar {

namespace {

constexpr double CARD_WIDTH = 84;
constexpr std::size_t TOP_PLACES = 3;

// Tuples compare field by field, so level 6 with 0 coins ranks above level 5 with 900. Blanks, at
// level -1, come before friends without the game, at level 0; players come last.
auto rankOf(const LbUser& user) {
  return std::tuple(user.isAppInstalled, user.level, user.tokens, toUnits(upperCase(user.name)));
}

// Blanks are tested first because they also count as not installed. Among 10 users, indices 7 to 9
// have 2, 1 and 0 places above them and get TOP if they are players.
Card::Kind kindOf(const LbUser& user, std::size_t placesAbove) {
  if (user.isEmpty) return Card::Kind::FAKE_INVITE;
  if (!user.isAppInstalled && !user.isMe()) return Card::Kind::INVITE;
  return placesAbove < TOP_PLACES ? Card::Kind::TOP : Card::Kind::NORMAL;
}

}  // namespace

Controller::Controller() : ui(Art::create("friends_bar")) {
  add(ui.art());
  ui.button("top_card_btn", "friendsList.topCardBtn", I18n::getVar("Leader Board"),
            {this, [] { App::dispatchEvent(AppEvent::OPEN_LEADERBOARD_TOP); }});
  ui.text("invite_btn/title", I18n::getVar("Invite Friends"));
  ui.button("invite_btn", "friendsList.sendGiftsBtn", I18n::getVar("Send Gifts"),
            {this, &Controller::sendGifts});
  scroller_ = ui.own(make<HScroller>(ui.get("scroller")));
  ui.on(scroller_, ScrollerEvent::SCROLL_BAR, {this, &Controller::loadAvatarsInView});
  ui.on(scroller_, PointerEvent::CLICK, {this, &Controller::loadAvatarsInView});  // on the track
}

void Controller::init(std::vector<LbUser> users) {
  users_ = std::move(users);
  users_.resize(std::max(users_.size(), MIN_CARDS));
  rebuild();
}

// Searches from the end: with the own user at 7 of 10 entries, the match is 8 steps from `rend`,
// and 8 - 1 = 7. No match gives 0 - 1 = -1.
std::ptrdiff_t Controller::indexOfMe() const {
  return users_.rend() - std::find_if(users_.rbegin(), users_.rend(), std::mem_fn(&LbUser::isMe)) -
         1;
}

void Controller::updateMe(std::int32_t LbUser::*field, std::int32_t value) {
  const std::ptrdiff_t me = indexOfMe();
  if (me < 0) return;
  users_[static_cast<std::size_t>(me)].*field = value;
  rebuild();
}

void Controller::rebuild() {
  std::ranges::stable_sort(users_, {}, rankOf);
  scroller_->clear();
  for (std::size_t i = 0; i < users_.size(); ++i) {
    scroller_->addElement(Card::create(users_[i], kindOf(users_[i], users_.size() - 1 - i)));
  }
  scroller_->setBar();
  centerMe();
  loadAvatarsInView();
}

void Controller::centerMe() {
  // Leaves two cards before the own one: index 7 scrolls to (7 - 2) * 84 = 420.
  scroller_->scrollTo(static_cast<double>(indexOfMe() - 2) * CARD_WIDTH);
}

void Controller::loadAvatarsInView() {
  for (const Ref<DisplayObject>& card : scroller_->getSeenElements()) card.as<Card>()->loadAvatar();
}

void Controller::sendGifts() {
  Globals->sendGiftSource = SendGiftSource::FRIENDS_BAR;
  App::sendMultipleGifts();
  KontAgent::trackEvent("Invite Friends Button", "Clicks", "", 1);
}

}  // namespace bg::FriendsBar
