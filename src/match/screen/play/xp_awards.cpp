/*
 * Turns game events and accepted entries of the shared state into XP by named rules, and floats
 * each gain up over the screen. Both sources meet in addXP, which finds the rule, credits the XP,
 * refreshes the displays and starts the animation. Level-ups come separately as user messages,
 * which showLevelUps shows and deletes. The animations run on after the call that starts them, so
 * dispose has to cancel them before the part goes.
 */
#include "match/screen/play/xp_awards.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/services/social_event.h"
#include "app/widgets/level_up_animation.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "match/board/board_container.h"
#include "model/match/game_event.h"
#include "model/player/my_messages.h"
#include "model/player/my_xp.h"
#include "popups/xp/xp_bar.h"
#include "runtime/tween/tween.h"
#include "social/shares/share.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr double PREMIUM_FACTOR = 1.5;
/// The place of an award, above the Roll button, in board units.
constexpr Point ACTION_PLACE{BoardContainer::BOARD_CENTER_X, BoardContainer::BOARD_CENTER_Y - 45};

Text digits(const Value& number) {
  return std::to_string(fromJson<std::int32_t>(number));
}

}  // namespace

XpAwards::XpAwards(Ref<GameSession> shared) : ScreenPart(std::move(shared)) {
  updateXP();
  const Ref<BGGame> game = session->game;
  ui.on(game, EntryEvent::ACCEPTED, {this, &XpAwards::gotEntry});
  // The event names one die, since both show the same: a 3 leads to the rule Double_3_3.
  const auto rolledDouble = [this](const GameEvent& event) {
    const Text die = digits(event.data["dice"]);
    addXP("Double_" + die + "_" + die);
  };
  ui.on(game, GameEvent::XP_DOUBLE, {this, rolledDouble});
  ui.on(game, GameEvent::XP_NO_MOVES, {this, [this] { addXP("NoMoves"); }});
  const auto captured = [this](const GameEvent& event) {
    addXP("CaptureOpponentPiece", event.data["count"].as<std::int32_t>());
  };
  ui.on(game, GameEvent::XP_CAPTURE, {this, captured});
  ui.on(MyXp::instance(), MyXpEvent::UPDATE, {this, &XpAwards::updateXP});
  ui.on(MyMessages::INSTANCE(), UserMessageEvent::GOT_NEW_MESSAGES,
        {this, &XpAwards::showLevelUps});
}

/// The player's client writes the bot's entries, too; those earn nothing.
void XpAwards::gotEntry(const EntryEvent& entry) {
  if (!session->isMe(entry.storedByUserId)) return;
  const Text& key = entry.key;
  if (key == MatchKey::DOUBLE || key == MatchKey::DOUBLE_BOT || key == MatchKey::BEAVER) {
    const Text cube = digits(entry.value);
    // DOUBLE_BOT passes the test above because the player's own client stores it, so its key has
    // to exclude it here. It is tracked all the same.
    if (key != MatchKey::DOUBLE_BOT) addXP("AcceptDouble_x" + cube);
    KontAgent::trackEvent("Doubling Cube",
                          (key == MatchKey::BEAVER ? "Beaver x" : "Accept x") + cube);
  } else if (key == MatchKey::REJECT) {
    KontAgent::trackEvent("Doubling Cube", "Reject");
  } else if (key == MatchKey::OFFER_DOUBLE && !StaticConfig->isUserFirstMatch()) {
    addXP("OfferDouble_x" + digits(entry.value));
  }
}

void XpAwards::addXP(const Text& ruleName, std::int32_t count) {
  const XpRule* rule = XpRule::getRule(ruleName);
  // A name without a rule earns nothing and shows nothing, so rules can be missing for some cubes
  // or dice.
  if (rule == nullptr) return;
  // The premium gain is rounded up for a single action, before the count: 5 XP become 7.5 and then
  // 8, so three captures show 24 and not 23.
  const auto xp =
      static_cast<std::int32_t>(std::ceil(rule->xp * (Globals->isPremium ? PREMIUM_FACTOR : 1)));
  MyXp::instance()->xpAction(rule->id, xp, count);
  updateXP();
  // The place is in board units and the gain is added to a layer of the view, so the point goes
  // through global coordinates.
  showXpAnimation(xp * count, view().globalToLocal(session->game->localToGlobal(ACTION_PLACE)));
}

/// On phones the gain stays within the side bar, between its buttons and the player.
void XpAwards::showResultXp(std::int32_t amount) {
  const Rect picture = view().topBar()->myAvatar()->boundsIn(view());
  if (Environment::isPhone()) {
    showXpAnimation(amount, {picture.x + 4, picture.y - 75}, picture.width - 8);
  } else {
    showXpAnimation(amount, {picture.x + picture.width + 90, picture.y + picture.height / 2 + 118});
  }
}

void XpAwards::showXpAnimation(std::int32_t amount, Point place, double room) {
  if (amount == 0) return;
  const Ref<Clip> gain = assets()->newXpAnimation();
  gain->child<TextField>("txt")->setText(
      I18n::getVar("+$xp$xp", {{"xp", StaticGUI::commaNum(amount)}}));
  if (room > 0) {
    const Rect drawn = gain->contentBounds();
    // The gain shrinks to fit but never grows: art 200 wide in a room of 150 gets a scale of 0.75,
    // and art 100 wide keeps 1.
    gain->setScale(std::min(1.0, room / drawn.width));
    // Puts the drawn left edge, not the art's origin, at the place. If the drawing begins at -40
    // and the scale is 0.75, the gain moves 30 to the right.
    place.x -= drawn.x * gain->scaleX();
  }
  gain->moveTo(place);
  gain->setAlpha(0.12);
  view().layerXP()->add(gain);

  // The second half of the motion, begun when the first ends. The gain rises 15 in 0.35 seconds,
  // rests for 0.85, then fades on its way to 40 above the place in 0.8 and is detached, 2 seconds
  // in all. The callback holds a plain pointer, so the gain must stay in its layer until then.
  const auto leave = [gain = gain.get(), place] {
    tween(gain, {.y = place.y - 40, .alpha = 0.5}, 0.8,
          {.delay = 0.85, .complete = {gain, &DisplayObject::detach}});
  };
  tween(gain, {.y = place.y - 15, .alpha = 1}, 0.35,
        {.ease = ease::expoIn, .complete = {gain, leave}});
}

void XpAwards::updateXP() {
  const MyXp& xp = *MyXp::instance();
  // The top bar may have no XP bar, but the level in the player's details is set either way.
  if (const Ref<XPBar> bar = view().topBar()->xpBar()) {
    bar->updateXP(xp.xp(), xp.nextLevelXp(), xp.level());
  }
  view().myDetails()->updatetXPLevel(xp.level());
}

void XpAwards::showLevelUps() {
  const bool isRolling = !view().msmGame()->visible();  // the roll hides the popups
  // Returning here leaves the messages undeleted, so a later call can still show them.
  if (isRolling) return;
  const Ref<MyMessages> messages = MyMessages::INSTANCE();
  for (const Ref<UserMessage>& message : messages->getMessages()) {
    const auto levelUp = message.as<XPMessageLevelUp>();
    if (!levelUp) continue;
    showLevelUp(*levelUp);
    messages->deleteMessage(message);
  }
}

void XpAwards::showLevelUp(const XPMessageLevelUp& levelUp) {
  MyXp::instance()->reachLevel(levelUp);
  LevelUpAnimation::show(view().layerLevelUpPopup(), levelUp.level, levelUp.bonus,
                         !session->isGameInProgress);
  if (!Environment::isMirvo()) {
    Globals->shareSource = ShareSource::CONGRATULATIONS;
    Share::addShare(make<ShareLevelUp>(levelUp.level));
  }
  KontAgent::trackEvent("Install", "Match", "LevelUp");
}

void XpAwards::dispose() {
  // The tweens work on plain pointers to the gains, so they are stopped while the layer still
  // holds them.
  for (const Ref<DisplayObject>& gain : view().layerXP()->children()) cancelTweens(gain.get());
  ScreenPart::dispose();
}

}  // namespace bg
