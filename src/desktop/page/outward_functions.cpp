/*
 * Registers page functions that reach beyond the app. Those in the long list do nothing here,
 * while goTo opens an address on the device and requestFriendsPerms reports back to the app. The
 * last two take part in failures ordered by the driver.
 */
#include "desktop/page/desktop_page.h"
#include "desktop/page/page_functions.h"
#include "framework/records/from_json.h"
#include "runtime/device/device.h"
#include "runtime/world/world.h"

namespace bg {

void addOutwardFunctions(DesktopPage& page) {
  // Each name has to be registered although it does nothing, because DesktopPage::call throws for
  // a name it does not know. A function missing here would turn the app's harmless call into an
  // error.
  for (const char* name : {"qdr.backgammon.backgammonRssClick",
                           "qdr.backgammon.openReportAbuse",
                           "qdr.backgammon.publishAchievement",
                           "qdr.backgammon.versionConflict",
                           "qdr.bg.user.infoNewUserMessage",
                           "qdr.facebook.events.publishBigWin",
                           "qdr.facebook.events.publishHolPlay",
                           "qdr.facebook.events.publishHolWin",
                           "qdr.facebook.events.publishPlayedIn",
                           "qdr.facebook.events.publishScorePlay",
                           "qdr.facebook.events.publishScoreWin",
                           "qdr.facebook.events.publishSlotsFreeSpins",
                           "qdr.facebook.events.publishSlotsWin",
                           "qdr.facebook.events.publishTournamentAccept",
                           "qdr.facebook.events.publishTournamentWin",
                           "qdr.feeds.levelUp",
                           "qdr.feeds.postBJWins",
                           "qdr.feeds.postHolWinsInARow",
                           "qdr.feeds.postOnFriendWall",
                           "qdr.feeds.postSlotsWinsInARow",
                           "qdr.feeds.postUserWon",
                           "qdr.feeds.score",
                           "qdr.feeds.tournamentWin",
                           "qdr.feeds.unlockLocation"}) {
    page.add(name, [](const List<Value>&) { return Value(); });
  }
  page.add("qdr.backgammon.goTo", [&page](const List<Value>& arguments) {
    // A call ordered to fail opens nothing, and the app gets the same null result either way.
    if (!page.isFailing()) World::current().device().open(fromJson<Text>(arguments[0]));
    return Value();
  });
  page.add("qdr.facebook.requestFriendsPerms", [&page](const List<Value>&) {
    // The flag is read now and passed as a value, since call clears it before the callback runs in
    // a later step. Normally the app gets true, and after page-fail it gets false.
    page.callBack("gotFriendsPermissions", !page.isFailing());
    return Value();
  });
}

}  // namespace bg
