/*
 * Answers the functions that the app calls on its hosting page, and calls back into the app. The
 * constructor fills a table by name, in which call looks each function up; results that take time
 * reach the app through callBack. Server traffic goes through request, which adds the player's
 * guid and hands on events, and purchase builds on it for payments. load signs in and keeps the
 * session that later requests draw on, while reload repeats this and then restarts the app.
 */
#include "desktop/page/desktop_page.h"

#include "app/display/display.h"
#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "app/helpers/utils.h"
#include "app/screens/screens.h"
#include "app/screens/state_base.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "connection/scheduler.h"
#include "desktop/page/page_functions.h"
#include "desktop/server_reply.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "runtime/display/key_event.h"
#include "runtime/display/stage.h"
#include "runtime/driver/driver.h"
#include "runtime/formats/json.h"
#include "runtime/network/http.h"
#include "runtime/storage/storage.h"
#include "runtime/tween/delayed_call.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

constexpr double POLL_MILLISECONDS = 3000;
constexpr std::int32_t SESSION_EXPIRED = 401;
// The wait before a new sign-in as well as before a repeated request.
constexpr double RETRY_SECONDS = 2;
constexpr std::int64_t PATIENCE_MILLISECONDS = 10000;
constexpr std::int32_t PURCHASE_ATTEMPTS = 3;
constexpr std::int64_t REQUEST_TIMEOUT = 15'000;
constexpr const char* NO_SUCH_FUNCTION = "The page has no such function";

/// The page's tabs, on the keys F1, F2 and so on.
struct Tab {
  const char* callback;
  const char* argument = nullptr;
};
// The order is that of the keys: F1 calls playFromJS with "Tab", and the ninth entry,
// showAFKMessage, is on F9. An entry put in between shifts all that follow.
constexpr Tab TABS[] = {{"playFromJS", "Tab"},
                        {JSCallbacksEnum::ON_TOURNAMENT_ENTER},
                        {JSCallbacksEnum::ON_RETURN_MAIN_LOBBY},
                        {"showStoreMessage"},
                        {"showFreeGiftsMessage"},
                        {"showInviteFriendsMessage"},
                        {"showPremiumMessage"},
                        {"showLikeMessage"},
                        {"showAFKMessage"}};

/// The social network's token of this device's player, made up at the first visit.
Text storedToken() {
  constexpr const char* KEY = "pageToken";
  KeyValueStore secrets = World::current().storage().secrets();
  // Writes only if no text is stored yet, so later visits sign in with the same token.
  if (!secrets.read(KEY).isText()) secrets.write(KEY, Utils::generateRandomString(32));
  return secrets.read(KEY).as<Text>();
}

}  // namespace

Ref<DesktopPage> DesktopPage::open() {
  const auto page = make<DesktopPage>();
  JavaScript::setPage(page);
  return page;
}

DesktopPage::DesktopPage() : accessToken_(storedToken()), poll_(make<Timer>(POLL_MILLISECONDS)) {
  // The tick needs no reply of its own, since request forwards the events in the answer.
  poll_->listen(Timer::TICK, {this, [this] { request("getEventMessages"); }});
  World::current().stage().listen(KeyEvent::DOWN, {this, &DesktopPage::keyPressed});
  // add replaces a function of the same name, so among these groups the later one would win.
  addOwnFunctions();
  addOutwardFunctions(*this);
  addPromotionFunctions(*this);
  addFriendFunctions(*this);
  addPurchaseFunction(*this);
  addRecoupFunction(*this);
  addItemFunction(*this);
  addLocationFunction(*this);
  addCommands();
}

void DesktopPage::addOwnFunctions() {
  // The result is fixed when the function is added, not when the app calls it.
  const auto returning = [this](const char* name, const Value& result) {
    add(name, [result](const List<Value>&) { return result; });
  };
  returning("qdr.backgammon.getAccessToken", accessToken_);
  returning("qdr.user.getAccessToken", accessToken_);
  returning("qdr.util.getBrowser", "Desktop");
  returning("window.location.href.toString", AppSettings->ROOT_URL);

  // On a call that was ordered to fail, the action is skipped.
  const auto doing = [this](const char* name, const std::function<void()>& action) {
    add(name, [this, action](const List<Value>&) {
      if (!isFailing_) action();
      return Value();
    });
  };
  doing("qdr.backgammon.initFacebook", [this] { callBack("gotFacebookInit"); });
  doing("qdr.backgammon.stopService", [this] { poll_->stop(); });
  doing("location.reload", [this] { reload(); });
  // The local edition has no session of the page's, and polls by itself.
  doing("qdr.backgammon.vexelLoaded", [this] {
    if (!session_.isNull()) poll_->start();
  });
  doing("qdr.backgammon.stateChanged", [this] {
    if (Screens::currentStateIs(Screens::LOAD)) poll_->stop();
  });
}

void DesktopPage::addCommands() {
  Driver& driver = Driver::current();
  driver.add("page", [](const Driver::Command& command) {
    // Without a space, find returns npos and min turns it into the length, so the argument list is
    // empty. The words playFromJS "Tab" give the name playFromJS and the JSON array [ "Tab"].
    // Arguments are separated by commas, and the first two are passed on.
    const std::size_t space = std::min(command.words.find(' '), command.words.size());
    const Value arguments = parseJson("[" + command.words.substr(space) + "]");
    JavaScript::callApp(command.words.substr(0, space), arguments[0], arguments[1]);
    return true;
  });
  driver.add("page-called", [this](Driver::Command& command) {
    const auto call = lastCalls_.find(command.words);
    if (call == lastCalls_.end()) {
      // Returning false makes the driver ask again in a later frame, until the patience of 10
      // seconds runs out.
      if (command.elapsed() < PATIENCE_MILLISECONDS) return false;
      throw Error("the app has not called " + command.words);
    }
    command.output = jsonText(call->second) + "\n";
    // A call is reported once, so the next page-called for this name waits for a new one.
    lastCalls_.erase(call);
    return true;
  });
  // The local edition passes the loading screen within one frame, so any other screen ends it.
  driver.add("page-reload", [this, old = Weak<StateBase>()](const auto& command) mutable {
    // Frame 0 notes the current screen and starts the reload, and the later frames wait for
    // another screen. The weak reference does not keep the old one alive.
    if (command.frame > 0) return Screens::getState() != old.lock();
    old = Screens::getState();
    reload();
    return false;
  });
  driver.add("page-fail", [this](const Driver::Command& command) {
    // An unknown name fails here, rather than leaving a mark that no call would use up.
    if (!functions_.contains(command.words)) throw Error(NO_SUCH_FUNCTION);
    toFail_.insert(command.words);
    return true;
  });
}

void DesktopPage::load(const Callback<>& startApp) {
  signIn({this, [this, startApp] {
            // The app starts first. callBack looks for gotGUID only in a later step, so the app
            // can register it while starting.
            startApp();
            callBack("gotGUID", session_["guid"]);
          }});
}

void DesktopPage::signIn(const Callback<>& then) {
  const Dict fields{
      {"accessToken", accessToken_}, {"device", "Web"}, {"deviceId", "1"}, {"platform", "Web"}};
  const auto answered = [this, then](const Value& reply) {
    // A failed request gives null and ends up here too. Sign-in is tried every 2 seconds without a
    // limit.
    if (reply["user_id"].isNull()) {
      callLater(RETRY_SECONDS, {this, [this, then] { signIn(then); }});
      return;
    }
    session_ = reply;
    then();
  };
  request("fbLogin", fields, {this, answered});
}

/// A browser would start the app from nothing; here it gets a new session instead.
void DesktopPage::reload() {
  // A stopped poll also keeps further expired answers from starting another reload, as request
  // checks that it is running.
  poll_->stop();
  const Callback<> restart{this, &DesktopPage::restart};
  if (session_.isNull()) {
    // The app itself may have called location.reload, so its call returns before the app is reset.
    callLater(0, restart);
  } else {
    load(restart);
  }
}

/// The app sends its last messages when the page closes, and then neither reports nor analytics. A
/// new page has both.
void DesktopPage::restart() {
  constexpr const char* PAGE_CLOSES = "vexelCallBack_onunloadEvent";
  if (JavaScript::hasCallback(PAGE_CLOSES)) {
    Scheduler::iOS_Reset();  // a burst of the server's messages would hold the last ones back
    ErrorHandler::catchErrors("page", [] { JavaScript::callApp(PAGE_CLOSES); });
  }
  // The closing callback has to run before this, while the app that registered it is still in
  // place.
  Shell::instance()->resetApp();
  ErrorHandler::shared->didReportError = false;
  MyErrorHandler::shared->DISABLE_ERROR_HANDLER = false;
  KontAgent::shared->DISABLE_KONTAGENT = false;
}

Value DesktopPage::call(std::string_view functionName, const List<Value>& arguments) {
  // Recorded before the lookup, so page-called also sees calls to functions the page lacks.
  lastCalls_.insert_or_assign(std::string(functionName), arguments);
  const auto found = functions_.find(functionName);
  if (found == functions_.end()) throw Error(NO_SUCH_FUNCTION);
  // Erasing uses the mark up: one page-fail affects just the next call of that function.
  if (toFail_.erase(found->first) == 0) return found->second(arguments);
  isFailing_ = true;
  // The function still runs, so that it can tell the app of the failure. Its requests reply with
  // null at once, and its own result is dropped.
  found->second(arguments);
  isFailing_ = false;
  return {};
}

void DesktopPage::add(const std::string& functionName, Function function) {
  functions_.insert_or_assign(functionName, std::move(function));
}

void DesktopPage::callBack(const std::string& name, const Value& first, const Value& second) {
  callLater(0, {this, [name, first, second] {
                  if (JavaScript::hasCallback(name)) JavaScript::callApp(name, first, second);
                }});
}

void DesktopPage::request(const Text& method, const Dict& fields, const Reply& reply,
                          std::int32_t attempts) {
  if (isFailing_) return reply({});
  Dict body = fields ? fields.copy() : Dict::make();
  // The method and guid go into a copy, which leaves the caller's fields unchanged.
  body.set("method", method);
  // Until the app has a guid of its own, the one from the page's login is used.
  body.set("guid", Globals->guid().empty() ? session_["guid"] : Value(Globals->guid()));
  const auto answered = [=, this](const HttpAnswer& answer) {
    // With 3 attempts the request is sent at most three times, 2 seconds apart. The last failure
    // goes on to the reply.
    if (!answer.failure.isNull() && attempts > 1) {
      callLater(RETRY_SECONDS, {this, [=, this] { request(method, fields, reply, attempts - 1); }});
      return;
    }
    // An expired session leads to a reload only while polling runs and no game is in progress, so
    // a match is not cut off. The reply below is still given.
    if (answer.status == SESSION_EXPIRED && poll_->running() &&
        !Shell::instance()->isGameInProgress()) {
      reload();
    }
    const Value data = replyOf(answer);
    if (data["events"].isDict() && JavaScript::hasCallback("handleEvents")) {
      JavaScript::callApp("handleEvents", data);
    }
    reply(data);
  };
  HttpRequest{.url = AppSettings->SERVICE_URL,
              .query = {{"method", method}},
              .body = HttpBody::json(body),
              .timeout = REQUEST_TIMEOUT}
      .send({this, answered});
}

void DesktopPage::purchase(const Text& method, const Dict& fields, const Reply& reply) {
  // A call that is turned away here gets no reply.
  if (isPaying_) return;
  isPaying_ = true;
  // The method and fields together are the key, so buying item 7 again finds its old id, while
  // item 8 gets another.
  const std::string bought = method + jsonText(fields);
  Text& id = unconfirmed_[bought];
  // The lookup above inserts a null text for a new key. An id left from an unconfirmed try is used
  // again.
  if (id.isNull()) id = Utils::generateRandomString(20);
  Dict body = fields.copy();
  body.set("purchaseId", id);
  const auto paid = [=, this](const Value& result) {
    // Any reply but null settles the purchase, even a refusal. After null the id stays for the
    // next try.
    if (!result.isNull()) unconfirmed_.erase(bought);
    callLater(0, {this, [this] { isPaying_ = false; }});  // as the app hears of the purchase
    reply(result);
  };
  // Every attempt sends the same body, and with it the same purchaseId.
  request(method, body, {this, paid}, PURCHASE_ATTEMPTS);
}

void DesktopPage::keyPressed(const KeyEvent& event) {
  if (event.key.code == KeyEvent::ESCAPE) Display::exitFullScreen();
  // F1 gives 0 and F9 gives 8. Other keys fall below 0 or past the table and are ignored.
  const std::int32_t tab = event.key.code - KeyEvent::F1;
  if (tab >= 0 && tab < std::ssize(TABS)) callBack(TABS[tab].callback, TABS[tab].argument);
}

}  // namespace bg
