/*
 * Holds a table of labels and functions for the developer panel and registers a button for each
 * row. The actions reach the app through its singletons, the current world and the views found on
 * the stage, and keep no state here. Some only print to the console, while others change the
 * running app, for example by deleting its storage or throwing an error.
 */
#include "devtools/panel/test_buttons.h"

#include "app/app.h"
#include "app/debug/bg_console.h"
#include "app/debug/test_unit.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/display_utils.h"
#include "app/helpers/guid.h"
#include "app/helpers/utils.h"
#include "app/popup_queue.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "config/locations/level.h"
#include "devtools/panel/match_string_box.h"
#include "devtools/panel/stats_monitor.h"
#include "devtools/panel/tool_text.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "lobby/banners/mobile_carousel_panel.h"
#include "lobby/start/play_board.h"
#include "match/board/board_container.h"
#include "match/board/cell_graphics.h"
#include "match/doubling/double_event.h"
#include "popups/app_popups.h"
#include "popups/notices/hacker_warning_popup.h"
#include "runtime/data/number.h"
#include "runtime/display/stage.h"
#include "runtime/formats/json.h"
#include "runtime/inject/inject.h"
#include "store/sales/sale.h"
#include "tournaments/popups/tournament_leave_popup.h"
#include "tournaments/popups/tournament_lost_popup.h"

namespace bg {

namespace {

// Looked up at each call, so an action works on the stage of the world that is current when it
// runs.
Ref<Stage> stage() {
  return &World::current().stage();
}

/// Calls a method of every object of its class that is on the stage.
template <class View>
void callOnStage(void (View::*method)()) {
  // With no such view on the stage the loop has nothing to do, so the button has no effect on
  // other screens.
  for (const Ref<View>& view : Utils::findDisplayObjects<View>(stage())) ((*view).*method)();
}

void printPermissions() {
  const auto print = [](const SocialEvent& answer) {
    BgConsole::print("facebook permissions: " + jsonText(answer.data));
  };
  social()->getRightsToFriendsPresence(make<Promise>(Promise::Answer(stage(), print)));
}

// Makes the promise for a friends request, which prints the caption and the length of the list.
// The callback keeps only the pointer to the caption, so the caption must outlive the answer; the
// callers pass string literals, which do.
Ref<Promise> printCount(const char* caption) {
  const auto print = [caption](const SocialEvent& answer) {
    const auto friends = fromJson<List<Value>>(answer.data);
    // An answer that yields no list is printed as 0.
    BgConsole::print(caption + std::to_string(friends ? friends.size() : 0));
  };
  return make<Promise>(Promise::Answer(stage(), print));
}

// Starts a game at the lobby's current location and does nothing when there is none. The match
// string is null when the call comes from playBot().
void playCurrentLocation(const Text& matchString) {
  const Ref<Level> level = Level::locations->currentLevel;
  if (level) PlayBoard::getInstance()->play(level, nullptr, {.matchString = matchString});
}

void askForMatchString() {
  const auto play = [](const Text& matchString) { playCurrentLocation(matchString); };
  // The callback is tied to the stage and not to the box, because the box has already left the
  // stage when it passes the text on.
  stage()->add(make<MatchStringBox>(Callback<const Text&>(stage(), play)));
}

void playBot() {
  // The switch is turned on before the game is started and is not turned off here, so it stays on
  // after this game.
  TestUnit::setActive(TestUnitsEnum::PLAY_BOT, true);
  playCurrentLocation(nullptr);
}

void printBoardParents() {
  const auto board = Utils::findDisplayObject<BoardContainer>(stage());
  if (board) Utils::printParentsPositions(board->getAsset());
}

template <class Shown>
void showPopup() {
  AppPopups::instance()->msm()->showPopup(make<Shown>(), {.background = true});
}

/// The mobile edition has no tournaments, and so no art for their popups.
template <class Shown>
void showTournamentPopup() {
  if (!Environment::isMobile()) showPopup<Shown>();
}

void showAtOnce(const char* type) {
  PopupQueue::addMessage({.type = type}, {.purge = true});
}

/// The newest lines are at the bottom of the stage, and a tap removes the dump.
void showLogs() {
  const Text traces = StaticFunctions::getTraces();
  StaticFunctions::setClipboard(traces);
  const Ref<TextField> field = makeToolText(traces);
  field->setName("logDump");
  field->setWidth(stage()->stageWidth());
  // A dump taller than the stage gets a negative y: 1000 high on a stage of 600, it starts at -400
  // and its last line sits at the bottom edge. A shorter dump starts at the top, at 0.
  field->setY(std::min(0.0, stage()->stageHeight() - field->height()));
  field->listen(PointerEvent::CLICK, {field, &DisplayObject::detach});
  stage()->add(field);
}

void printResolution() {
  BgConsole::print(numberText(stage()->fullScreenWidth()) + "x" +
                   numberText(DisplayPort::instance()->stageHeight()) + ", " +
                   numberText(stage()->dpi()) + " DPI");
}

void clearGuid() {
  Globals->resetApp();
  Globals->setGuid(nullptr);
}

// The action is a plain function pointer, which lets the table be constexpr. A lambda in a row
// therefore cannot capture anything and has to look up what it needs when it runs.
struct ButtonAction {
  const char* label;
  void (*run)();
};

// The order of the rows is the order of registration, and so that of the buttons on the panel. A
// new action needs only a new row. The row that throws an Error lets it leave the click callback,
// so handling it is up to the code that called the callback.
constexpr ButtonAction ACTIONS[] = {
    {"FB: track AppEvent", [] { App::trackFacebookAppEvent("Test", 2); }},
    {"FB: getPermissions", printPermissions},
    {"Social: getAllFriends",
     [] { social()->getFriends(true, true, printCount("total friends: ")); }},
    {"Socail: getInvitableFriends",
     [] { social()->getFriends(false, true, printCount("total invitable friends: ")); }},
    {"quick match", askForMatchString},
    {"tour single", playBot},
    {"carousel remove ads", [] { callOnStage(&MobileCarouselPanel::testRemoveAds); }},
    {"carousel show ads", [] { callOnStage(&MobileCarouselPanel::testShowAds); }},
    {"deactivate sale", [] { Sale::getInstance()->deactivateSpecialSale(); }},
    {"print board parnets", printBoardParents},
    {"show stats", [] { stage()->add(make<StatsMonitor>()); }},
    {"Tournament lost popup", showTournamentPopup<TournamentLostPopup>},
    {"Tournament leave popup", showTournamentPopup<TournamentLeavePopup>},
    {"Warning popup", showPopup<HackerWarningPopup>},
    {"Textfields Borders", [] { Utils::showTfBorders(DisplayPort::instance()); }},
    {"iOS Reset", [] { Shell::instance()->resetApp(); }},
    {"Android send logs", [] { MyErrorHandler::sendReport("Android send logs"); }},
    {"Invite Friends", [] { showAtOnce(PopupData::INVITE_FRIENDS); }},
    {"Show board cells", [] { callOnStage(&CellGraphics::testShowLabel); }},
    {"error +screenshot", [] { throw Error("Test Error with Screenshot"); }},
    {"send report", [] { MyErrorHandler::sendReport("Send Report"); }},
    {"oops error", [] { MyErrorHandler::throwError("test oops refresh button"); }},
    {"show logs", showLogs},
    {"Print Resolution", printResolution},
    {"new guid", [] { Globals->setGuid(newGuid()); }},
    {"show collect gifts popup", [] { showAtOnce(PopupData::COLLECT_GIFTS); }},
    {"offer double", [] { Inject<EventDispatcher>()->dispatch(DoubleEvent(DoubleEvent::DOUBLE)); }},
    {"delete storage", [] { Factory::getInstance()->getStorage()->deleteAll(); }},
    {"save storage dictionary", [] { Factory::getInstance()->getStorage()->writeInfo(); }},
    {"mock null guid", clearGuid},
};

}  // namespace

void addTestButtons(const Ref<Object>& owner) {
  for (const ButtonAction& action : ACTIONS) {
    // The function pointer is copied into the callback, so the button does not depend on the loop
    // variable.
    TestUnit::addButton(action.label, {owner, [run = action.run] { run(); }});
  }
}

}  // namespace bg
