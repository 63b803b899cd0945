/*
 * Builds the stories a player can post after a match, and keeps the pending ones until they are
 * cleared. A story fixes its text when it is constructed; addShare then files it in the win or the
 * level-up slot, and getSharesAsArray lists what the slots hold. Posting passes through the social
 * service and is followed by tracking, but does not empty the slots.
 */
#include "social/shares/share.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/utils.h"
#include "app/services/tracking.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "model/player/my_xp.h"

#include <algorithm>

namespace bg {

namespace {

// Higher levels share the last icon: level 40 gives Level_31.jpg.
constexpr std::int32_t HIGHEST_LEVEL_ICON = 31;

struct PendingShares {
  Ref<ShareLevelUp> levelUp;
  Ref<Share> win;
};
const PerWorld<PendingShares> pending;

struct WinStory {
  const char* text;
  const char* event;
};
constexpr WinStory WIN_STORIES[] = {
    {"$userName$ won a game of Dorvane!", "ShareVictory"},
    {"$userName$ won a game by Gammon!!", "ShareGammonVictory"},
    {"$userName$ won a game by Backgammon!!", "ShareBackGammonVictory"},
};

const WinStory& storyOf(std::int32_t winType) {
  // Types 1 to 3 map to indexes 0 to 2. Clamping keeps the index inside the table: 0 is told as a
  // plain win, 5 as a backgammon.
  return WIN_STORIES[std::clamp(winType, 1, 3) - 1];
}

/// A text takes its direction from its first letter, so a Hebrew name at the start of an English
/// sentence would reverse it, and an English name a Hebrew sentence.
Text withOwnName(const char* untranslatedText) {
  constexpr const char* LEFT_TO_RIGHT_MARK = "\u200E";
  constexpr const char* RIGHT_TO_LEFT_MARK = "\u200F";
  const Text name = StaticConfig->my_user->name();
  const Text text = I18n::getVar(untranslatedText, {{"userName", name}});
  // Judges the sentence without the player's name filled in, since the name's own letters could
  // otherwise decide the result.
  const bool isRightToLeft = Utils::hasRTLFonts(I18n::getVar(untranslatedText));
  if (Utils::hasRTLFonts(name) == isRightToLeft) return text;
  // The mark comes first and so sets the direction: a Hebrew name in an English sentence gets the
  // left-to-right mark.
  return (isRightToLeft ? RIGHT_TO_LEFT_MARK : LEFT_TO_RIGHT_MARK) + text;
}

void trackPost(const char* subType) {
  service()->trackEvent("social", subType, Globals->shareSource, 1,
                        Dict{{"userId", Globals->userId}});
}

// A guest gets the login popup and a refusal; a signed-in player on Mirvo is refused without a
// popup.
bool mayPost() {
  if (Globals->isGuest) Shell::instance()->openLoginPopup();
  return !Globals->isGuest && !Environment::isMirvo();
}

}  // namespace

Share::Share(const char* itsType, const char* untranslatedText)
    : type(itsType), text(withOwnName(untranslatedText)) {}

// A new win replaces the pending one, but a level-up must be higher to do so: after level 7, level
// 5 is dropped.
void Share::addShare(const Ref<Share>& share) {
  const auto levelUp = share.as<ShareLevelUp>();
  if (!levelUp) {
    pending->win = share;
  } else if (!pending->levelUp || levelUp->level > pending->levelUp->level) {
    pending->levelUp = levelUp;
  }
}

std::vector<Ref<Share>> Share::getSharesAsArray() {
  std::vector<Ref<Share>> shares;
  if (pending->levelUp) shares.push_back(pending->levelUp);
  if (pending->win) shares.push_back(pending->win);
  return shares;
}

void Share::clearShares() {
  *pending = {};
}

ShareWin::ShareWin(const Match& match) : Share(WIN, storyOf(match.winType).text), match_(match) {
  // The stored type is clamped as well, because the icon's file name and the posted value are made
  // from it.
  match_.winType = std::clamp(match.winType, 1, 3);
  if (!Environment::isMobile()) return;
  KontAgent::trackEvent(storyOf(match.winType).event,
                        "Level " + std::to_string(MyXp::instance()->level()));
}

bool ShareWin::sendPost() {
  const std::int32_t locationId = Level::locations->currentLevel->id;
  // An invited match is shared with its opponent, without asking mayPost. On Mirvo it falls
  // through to the general path, where mayPost refuses it.
  if (match_.isInvite && !Environment::isMirvo()) {
    social()->shareWinFriend(locationId, match_.opponentId);
    KontAgent::trackEvent("Post Victory", "Click");
    trackPost("Share");
    return true;
  }
  if (!mayPost()) return false;
  social()->shareWin(locationId, std::to_string(match_.winType));
  KontAgent::trackEvent("Share Victory", "Click");
  trackPost("Open Graph");
  return true;
}

Text ShareWin::getIconUrl() const {
  return Globals->getShareIconsUrl() + "Won_x" + std::to_string(match_.winType) + ".jpg";
}

ShareLevelUp::ShareLevelUp(std::int32_t reached)
    : Share(LEVEL_UP, "Congrats! $userName$ has improved and reached the next level!"),
      level(reached) {
  // Counted when the story is created, whether or not it is ever posted.
  if (Environment::isMobile()) KontAgent::trackEvent("LevelUp", "Level " + std::to_string(level));
}

bool ShareLevelUp::sendPost() {
  if (!mayPost()) return false;
  social()->shareLevelUp(level);
  trackPost("Share");
  return true;
}

Text ShareLevelUp::getIconUrl() const {
  return Globals->getShareIconsUrl() + "Level_" +
         std::to_string(std::min(level, HIGHEST_LEVEL_ICON)) + ".jpg";
}

}  // namespace bg
