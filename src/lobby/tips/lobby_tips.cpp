/*
 * Offers the player one lobby tip at a time, taken from an ordered table, and points it at the
 * control it speaks of. Everything runs through a single delayed attempt: the constructor, the
 * closing of the bonus slot, an invitation and an attempt that finds the lobby covered each start
 * it anew. When the table has nothing left to show, the web page is asked instead, and its answer
 * comes back through a JavaScript callback that accepts just the invite tip. Each tip has a
 * function that finds its target and may scroll the carousel.
 */
#include "lobby/tips/lobby_tips.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "config/locations/level.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "lobby/carousel/lobby_locations.h"
#include "model/player/my_xp.h"
#include "popups/promotions/rate_us_flow.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/art/art.h"
#include "social/friends_bar/leaderboard.h"

#include <algorithm>

namespace bg {

namespace {

constexpr double DELAY_SECONDS = 3;
constexpr const char* SHOW_TUTORIAL = "showTutorial";

/// A tip's art, and where it points.
struct Placement {
  Ref<Container> art;
  Ref<DisplayObject> target;
  Point offset;
  double radius = 140;
};

// Points at the middle of the button's lower edge: a button of 120 by 40 gives the offset {60,
// 40}. The radius keeps its default of 140.
Placement below(const Ref<Container>& art, const Ref<DisplayObject>& button) {
  return {art, button, {button->width() / 2, button->height()}};
}

Placement atFirstLocation(const LobbyView& view, LobbyLocations& locations) {
  // This check must come first, since front() on an empty list is undefined.
  if (locations.icons().empty()) return {};
  locations.scrollTo(Level::getFirst());
  // The offset is given for icons at scale 1 and grows with them: at an icon scale of 1.5 it
  // becomes {159, 273}.
  const Point middle{106 * view.iconScale(), 182 * view.iconScale()};
  return {assets()->newTutorialRoyalPalace(), locations.icons().front(), middle};
}

Placement atXpBar(const LobbyView& view, LobbyLocations&) {
  return {assets()->newTutorialXpBar(), view.topBar()->xpBar()->tooltip(), {0, 0}, 137};
}

Placement atInviteButton(const LobbyView& view, LobbyLocations&) {
  const Ref<Button>& button = view.buttons().inviteFriends;
  // The button is null in a view that does not have it, and its width is read below.
  if (!button) return {};
  // Matters on mobile alone. A button 200 wide is pointed at 130 from its left on a phone and at
  // 150 on a tablet without the messenger; the web edition uses the middle, 100.
  const double share = Environment::isPhone() || Environment::isMirvo() ? 0.65 : 0.75;
  return {
      assets()->newTutorialInviteFriend(), button,
      Environment::isMobile() ? Point{button->width() * share, 0} : Point{button->width() / 2, 15}};
}

Placement atFullScreenButton(const LobbyView& view, LobbyLocations&) {
  return {Art::create("tutorial_full_screen"), view.buttons().fullScreen};
}

Placement atBuyButton(const LobbyView& view, LobbyLocations&) {
  return below(assets()->newTutorialBuyButton(), view.topBar()->buyBtn());
}

Placement atRightArrow(const LobbyView& view, LobbyLocations& locations) {
  // Goes back to the start of the carousel, from where the right arrow leads onward.
  locations.scrollTo(Level::getFirst());
  return {Art::create("tutorial_right_arrow"), view.buttons().right, {20, 22}, 80};
}

Placement atStoreButton(const LobbyView& view, LobbyLocations&) {
  return below(assets()->newTutorialStore(), view.topBar()->storeBtn());
}

Placement atLeaderboard(const LobbyView&, LobbyLocations&) {
  if (Environment::isMobile()) return {};
  return {assets()->newTutorialLeaderboardTop(), Leaderboard::getInstance(), {652, 30}, 160};
}

// The name is the key under which the tutorial keeps track of the tip. Title and body are looked
// up in the translations when the tip is shown, and `place` is called no earlier, because it may
// move the carousel.
struct LobbyTip {
  const char* name;
  Placement (*place)(const LobbyView&, LobbyLocations&);
  const char* title;
  const char* body;
  bool isWebOnly = false;
};

// Stands apart from the table because pageAsked shows it too, without asking whether it is still
// wanted.
constexpr LobbyTip INVITE_TIP{Tutorial::INVITE_BTN, atInviteButton, "Play with Friends",
                              "It's a win-win! Invite a friends to play + earn a special bonus!"};
// The order is the priority: tryShow takes the first entry that is wanted, so moving an entry
// changes which tip a new player sees first.
constexpr LobbyTip TIPS[] = {
    {Tutorial::CLICK_ROYAL_PALACE, atFirstLocation, "Royal Palace", "Play now!"},
    {Tutorial::XP_BAR, atXpBar, "XP - Experience Points",
     "You've reached level $level$. Play to increase your XP! \nMore XP = more unlocked boards & a "
     "step closer to the top of the leaderboard!"},
    INVITE_TIP,
    {Tutorial::FULL_SCREEN_BTN, atFullScreenButton, "Full Screen", "Click for Full Screen", true},
    {Tutorial::BUY_BTN, atBuyButton, "Buy More Coins",
     "Want to be a High Roller? Got to get money to make money!"},
    {Tutorial::RIGHT_ARROW, atRightArrow, "View More Boards",
     "Check out ALL the beautiful Backgammon Boards", true},
    {Tutorial::STORE_BTN, atStoreButton, "Improve your luck & XP!",
     "Visit the Store! Get more XP with every item you buy!"},
    {Tutorial::LEADERBOARD_TOP, atLeaderboard, "Top the Leaderboard!",
     "Want to be #1? Make sure you are high up in the leaderboard!"},
};

bool isWanted(const LobbyTip& tip) {
  return !(tip.isWebOnly && Environment::isMobile()) &&
         Tutorial::INSTANCE->shouldShow(Tutorial::LOBBY, tip.name);
}

void show(const LobbyTip& tip, const LobbyView& view, LobbyLocations& locations) {
  const Placement place = tip.place(view, locations);
  // Fills in $level$ where the text has it: at level 7 the XP tip starts with "You've reached
  // level 7". The other texts have no such variable.
  const Text body = I18n::getVar(tip.body, {{"level", MyXp::instance()->level()}});
  // The invite tip counts as coming from JavaScript even when tryShow took it from the table,
  // since the name alone decides.
  Tutorial::INSTANCE->show2(
      {Tutorial::LOBBY, tip.name, place.art, I18n::getVar(tip.title), body}, place.target,
      place.offset,
      {.maskRadius = place.radius, .isFromJS = Text(tip.name) == Tutorial::INVITE_BTN});
}

}  // namespace

LobbyTips::LobbyTips(const Ref<LobbyView>& view, const Ref<LobbyLocations>& locations,
                     const Options& options)
    : view_(view), locations_(locations), options_(options) {
  ui.onApp(AppEvent::CLOSE_SLOT, {this, &LobbyTips::tryLater});
  ui.onService(BGLoaderEvent::INVITATION_RECIEVED, {this, &LobbyTips::invited});
  tryLater();
}

LobbyTips::~LobbyTips() = default;

void LobbyTips::cancel() {
  attempt_.cancel();
}

// Adds the invitation notice to what the view itself counts as covering, because the view's own
// check leaves that layer out.
bool LobbyTips::isLobbyCovered() const {
  return view_->isCovered() || view_->layers().inviteNotification->visible();
}

void LobbyTips::tryLater() {
  // Keeps at most one attempt pending. An event that arrives two seconds into the wait starts the
  // three seconds again.
  cancel();
  attempt_ = ui.later(DELAY_SECONDS, {this, &LobbyTips::tryShow});
}

void LobbyTips::tryShow() {
  // Looks again every three seconds until the lobby is free and no request for a rating is due.
  if (isLobbyCovered() || RateUsFlow::isDue()) return tryLater();
  // Ends without a new attempt, so a player before the first match sees no tip until the slot
  // closes or an invitation restarts the wait.
  if (options_.isFirstShowing && StaticConfig->isUserFirstMatch()) return;
  const auto wanted = std::ranges::find_if(TIPS, isWanted);
  if (wanted != std::end(TIPS)) return show(*wanted, *view_, *locations_);
  // Registered before the call, so that an answer given during the call is not lost.
  JavaScript::addCallback(SHOW_TUTORIAL, {this, &LobbyTips::pageAsked});
  JavaScript::call("qdr.backgammon.tryToShowTutorial", Tutorial::INVITE_BTN);
}

void LobbyTips::invited(const BGLoaderEvent& result) {
  // Does nothing unless a tutorial is on screen, so an invitation does not disturb an attempt that
  // is still pending.
  if (!fromJson<bool>(result.data["invitor"]) || !Tutorial::INSTANCE->isShowing()) return;
  Tutorial::INSTANCE->hide();
  tryLater();
}

void LobbyTips::pageAsked(const Value& name) {
  // The cover is checked again because a popup may have opened before the page answered. An answer
  // that comes at such a time is dropped, not put off.
  if (name == Value(INVITE_TIP.name) && !isLobbyCovered()) show(INVITE_TIP, *view_, *locations_);
}

void LobbyTips::dispose() {
  ui.dispose();
  // The callback was registered outside `ui`, so disposing of `ui` does not remove it.
  JavaScript::removeCallback(SHOW_TUTORIAL);
}

}  // namespace bg
