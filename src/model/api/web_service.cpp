/*
 * Turns the app's calls into posted requests and the replies into events. A read call goes from
 * callService through withEnvelope and send to BGLoader. Its reply is first reported to
 * BalanceCheck, then handleEvents acts on what the server pushed, and last the event that the
 * caller named is raised. Calls that need a guid wait in waiting_ until GOT_GUID. The
 * configuration has its own path: loadConfig, gotConfig, the included files, gotIncludes. Updates
 * from the hosting page enter through the pagePushed methods.
 */
#include "model/api/web_service.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/services/java_script.h"
#include "config/static_config.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "framework/records/qdrjson.h"
#include "framework/texts.h"
#include "model/api/balance_check.h"
#include "model/api/multiple_loader.h"
#include "model/player/my_wallet.h"
#include "runtime/formats/md5.h"
#include "runtime/network/network.h"
#include "runtime/world/timer.h"
#include "runtime/world/world.h"

#include <string>
#include <string_view>

namespace bg {

namespace {

using Result = BGLoaderEvent;

constexpr double POLL_MILLISECONDS = 20'000;

/// A file that is merged into the configuration. Its address stands under its key and "_inc".
struct Include {
  const char* section;
  const char* key;
  Value::Kind kind;
  bool isNullIfMissing = false;  ///< and not empty, so that it is asked for again
};
constexpr Include INCLUDES[] = {
    {"custom_init_info", "i18n", Value::Kind::Dict},
    {.section = "config", .key = "xp_rules", .kind = Value::Kind::List, .isNullIfMissing = true},
    {"config", "taunts", Value::Kind::List},
    {"config", "ban_words", Value::Kind::List}};

const PerWorld<Logger> webServiceLog{"WebService", 1000};

// For "xp_rules" this is "xp_rules_inc".
std::string addressKey(const Include& include) {
  return std::string(include.key) + "_inc";
}

// The replacement has the kind that readers of the section expect, so a missing "taunts" becomes
// an empty list; only an include marked isNullIfMissing becomes null.
Value replacementFor(const Include& include) {
  if (include.isNullIfMissing) return nullptr;
  return include.kind == Value::Kind::Dict ? Value(Dict::make()) : Value(List<Value>::make());
}

/// Whether a reply tells the player's own balance, as its result or as a pushed update.
bool hasBalance(const char* event, const Value& reply, const Dict& request) {
  const BGLoaderEvent pushed(Result::COINS, reply["events"]["upd_coins"]);
  if (Balance::from(pushed, StaticConfig->my_user_id)) return true;
  // The reply itself is looked at only when the call was for COINS. With a null event, as for
  // updates from the page, just the pushed balance above counts.
  return event != nullptr && std::string_view(event) == Result::COINS &&
         Balance::from(BGLoaderEvent(event, reply, request), Globals->userId).has_value();
}

}  // namespace

Ref<WebService> WebService::getInstance() {
  static const PerWorld<WebService> service;
  return &*service;
}

WebService::WebService()
    : balance_(make<BalanceCheck>(Callback<>(this, [this] { getCoins(Globals->userId); }))) {
  App::addEventListener(AppEvent::GOT_GUID, {this, &WebService::sendWaiting});
}
WebService::~WebService() = default;

void WebService::login(const Text&) {
  // Set before the event is raised, so that requests its listeners send already carry the guid.
  Globals->setGuid(fromJson<Text>(JavaScript::parameter("guid")));
  raise(Result::SERVICE_LOGIN, Dict{{"user_id", JavaScript::parameter("user_id")}});
}

void WebService::dispose() {
  for (const char* name :
       {"gotXpUpdate", "updateTokens", "gotMessages", "gotInvited", "handleEvents"}) {
    JavaScript::removeCallback(name);
  }
  document_ = nullptr;
  includes_ = nullptr;
  // Null again, so that startPolling can start a new timer in the next session.
  poll_ = nullptr;
  balance_->forget();
}

// Operations that need the models.

void WebService::processIGBEvent(std::int32_t userId, const Text& event, std::int32_t bet,
                                 bool win) {
  // The hash covers the values in this fixed order without separators: user 7, event "x", a win
  // and a bet of 50 give "7xtrue50", followed by the key.
  const Text hash = md5(std::to_string(userId) + event + (win ? "true" : "false") +
                        std::to_string(bet) + Globals->STATIC_KEY);
  callService({{"method", "processGbEvent"},
               {"hash", hash},
               {"event", event},
               {"win", win},
               {"bet", bet},
               {"wt", MyWallet::instance()->currentBalance()}},
              {Result::IGB_PROCESS_EVENT_LOADED, Result::IGB_PROCESS_EVENT_FAILED});
}

void WebService::getFriendsDetails(const List<Text>& socialIds,
                                   const Callback<const Value&>& onSuccess,
                                   const Callback<>& onFail) {
  const Dict body{{"method", "getFriends"}, {"ids", socialIds}, {"userId", Globals->userSocialId}};
  // Skips callService, so the reply goes straight to the handler: its pushed updates are not acted
  // on and BalanceCheck does not hear of it. The reason of a failure is dropped.
  send(withEnvelope(body), Arrival::Late, onSuccess, {this, [onFail] { onFail(); }});
}

void WebService::sendGiftToUsers(const List<Text>& socialIds) {
  callService({{"method", "sendGiftToUsers"},
               {"itemId", StaticConfig->config->curGiftId()},
               {"thirdPartyIds", socialIds}});
}

// The envelope.

void WebService::callService(Dict fields, const CallOptions& options) {
  if (options.waitsForGuid && Globals->guid().empty()) {
    // Kept by method: a second call of the same method replaces the first, and only the latest is
    // sent.
    waiting_[fields["method"].as<Text>()] = {fields, options};
    return;
  }
  const Dict body = withEnvelope(std::move(fields));
  // A call that is no read gets no handlers, so neither its reply nor its failure raises an event.
  if (!options.isRead) return send(body, options.arrival, {}, {});
  // Taken before the request leaves, so that BalanceCheck can tell whether a newer balance or a
  // doubt came in while it was under way.
  const std::int64_t number = balance_->sent();
  const auto succeeded = [=, this](const Value& reply) {
    // Comes before the events are raised. A request that a listener sends then gets a higher
    // number than this balance; the other way round it would count as overtaken by it.
    balance_->answered(number, hasBalance(options.successEvent, reply, body));
    onSuccessLoad(body, reply, options.successEvent);
  };
  const auto failed = [=, this](const Text& reason) {
    balance_->failed(number);
    onFailLoad(body, reason, options.failEvent);
  };
  send(body, options.arrival, {this, succeeded}, {this, failed});
}

void WebService::sendWaiting() {
  // The map is emptied first, because callService puts a call back into waiting_ if there is still
  // no guid, which must not happen to a map that is being walked.
  for (const auto& [method, call] : std::exchange(waiting_, {}))
    callService(call.first, call.second);
}

void WebService::doubtBalance() {
  balance_->doubt();
}

Dict WebService::withEnvelope(Dict body) {
  body.set("time", time());
  // Between the two others on purpose: the signature covers "time", and countActionKey adds the
  // guid itself at the end, so the body must not hold it yet.
  if (body["method"] == Value("xpAction")) body.set("actionKey", countActionKey(body));
  body.set("guid", Globals->guid());
  return body;
}

Text WebService::countActionKey(const Dict& body) {
  std::string text = Globals->STATIC_KEY;
  // Only the values are joined; the keys just give their order. A body with "method" "xpAction"
  // and "time" 5 gives the static key, "xpAction", "5" and then the guid.
  for (const Text& key : QDRJSON::getSortedKeys(body)) text += StaticFunctions::textOf(body[key]);
  return md5(text + Globals->guid());
}

std::int64_t WebService::time() {
  return World::now();
}

void WebService::send(const Dict& body, Arrival arrival, const BGLoader::OnSuccess& onSuccess,
                      const BGLoader::OnFail& onFail) {
  BGLoader::load(body, Globals->serviceUrl, arrival, onSuccess, onFail);
}

void WebService::onSuccessLoad(const Dict& request, const Value& reply, const char* event) {
  handleEvents(reply);
  const auto guid = fromJson<Text>(reply["guid"]);
  // A reply may bring a new guid. It is taken over before the event, so that requests from
  // listeners carry it.
  if (!guid.isNull() && guid != Globals->guid()) Globals->setGuid(guid);
  raise(event, reply, request);
}

void WebService::onFailLoad(const Dict& request, const Text& reason, const char* event) {
  webServiceLog->error(request["method"], " failed: ", reason);
  // Null data is how a listener tells a failure that has the same event type as a success.
  raise(event, nullptr, request);
}

void WebService::raise(const char* type, const Value& data, const Dict& request) {
  // Calls that name no event end here without a word.
  if (type != nullptr) dispatch(BGLoaderEvent(type, data, request));
}

// The configuration.

void WebService::loadConfig(std::int32_t) {
  // Goes past callService, so it neither waits for a guid nor counts as a balance request. The
  // user id is not used.
  send(withEnvelope({{"method", "getConfig"}}), Arrival::Repeatable, {this, &WebService::gotConfig},
       {this, [this](const Text& reason) { raise(Result::CONFIG_FAILED, reason); }});
}

void WebService::gotConfig(const Value& document) {
  Dict urls = Dict::make();
  for (const Include& include : INCLUDES) {
    const Value& section = document[include.section];
    if (!section.isDict()) {
      // A document without one of the sections ends here, before anything is kept or fetched.
      return MyErrorHandler::throwError(std::string("Failed to load config e=it has no ") +
                                        include.section);
    }
    urls.set(include.key, section[addressKey(include)]);
  }
  document_ = document;
  includes_ = make<MultipleLoader>(urls);
  // The listener is added before load, so that COMPLETE cannot be missed.
  includes_->listen(MultipleLoader::COMPLETE, {this, &WebService::gotIncludes});
  includes_->load();
}

/// The session can go on without a file, unless the network was lost meanwhile.
void WebService::gotIncludes() {
  // Both members are emptied before an event is raised, so that a listener may start loading anew.
  const Ref<MultipleLoader> files = std::exchange(includes_, nullptr);
  const Value document = std::exchange(document_, nullptr);
  const bool isOnline = World::current().network().online();
  // A separate pass before the merge: offline, one lacking file fails the whole configuration, and
  // it does so before any section is changed.
  for (const Include& include : INCLUDES) {
    if (!isOnline && !files->has(include.key, include.kind)) {
      return raise(Result::CONFIG_FAILED, std::string("it has no ") + include.key);
    }
  }
  for (const Include& include : INCLUDES) {
    // gotConfig has made sure that the section is an object.
    auto section = document[include.section].as<Dict>();
    section.set(include.key, files->getData(include.key, include.kind, replacementFor(include)));
    section.remove(addressKey(include));
  }
  raise(Result::CONFIG_LOADED, document);
}

// Pushed updates.

void WebService::handleEvents(const Value& reply) {
  // Many replies carry no updates, and then there is nothing to do.
  if (!reply["events"].isDict()) return;
  const auto events = reply["events"].as<Dict>();
  // Some updates bring their value along and are passed on as events. Others only say that
  // something changed, and the new state is fetched or the listeners are told without data.
  const auto pass = [&](const char* key, const char* type) {
    if (events.has(key)) raise(type, events[key]);
  };
  if (events.has("upd_xp")) {
    getXp();
    // The reply comes back through handleEvents and may carry further updates.
    callService({{"method", "getXpMessages"}}, {Result::GOT_MESSAGES});
  }
  pass("upd_coins", Result::COINS);
  pass("upd_inv_status", Result::INVITATION_UPDATED);
  if (events.has("upd_invites")) getInvitation();
  if (events.has("upd_store")) raise(Result::UPDATE_COINS_STORE);
  if (events.has("upd_vi_store")) raise(Result::UPDATE_VIRTUAL_STORE);
  pass("upd_ad_completed", Result::AD_COMPLETED);
  if (events.has("upd_l")) getLocations();
  pass("upd_tournament_moved_up", Result::TOURNAMENT_MOVED_UP);
  pass("upd_tournament_wins", Result::TOURNAMENT_ACHIEVEMENT_RECEIVED);
  if (events.has("upd_suspected")) raise(Result::GOT_WARNING_MESSAGE);
  if (events.has("upd_subscriptions")) getSubscriptions();
}

void WebService::startPolling() {
  if (poll_) return;
  poll_ = make<Timer>(POLL_MILLISECONDS);
  // The call names no event of its own; what it brings is raised by handleEvents.
  poll_->listen(Timer::TICK, {this, [this] { callService({{"method", "getEventMessages"}}); }});
  poll_->start();
}

// A name that is added here must also stand in the list in dispose, or the page keeps its callback
// after the session.
void WebService::registerEvents() {
  JavaScript::addCallback("updateTokens", {this, &WebService::pagePushedCoins});
  JavaScript::addCallback("gotXpUpdate", {this, &WebService::pagePushedXp});
  JavaScript::addCallback("gotMessages", {this, &WebService::pagePushedMessages});
  JavaScript::addCallback("handleEvents", {this, &WebService::pagePushedEvents});
}

/// The page's replies and the app's own may overtake each other.
void WebService::pagePushedEvents(const Value& reply) {
  handleEvents(reply);
  // The update has been shown already. Since it has no request number to be ordered by, the server
  // is asked again.
  if (hasBalance(nullptr, reply, {})) balance_->doubt();
}

void WebService::pagePushedCoins(const Value& current, const Value& wallet) {
  const auto all = fromJson<std::int32_t>(wallet);
  // The page tells what is free and what is owned; the difference is reserved. With 70 current and
  // 100 in the wallet, 30 are reserved.
  raise(Result::COINS, Dict{{"wallet", all}, {"reserved", all - fromJson<std::int32_t>(current)}});
  balance_->doubt();
}

void WebService::pagePushedXp(const Value& xp) {
  if (!xp.isNull()) raise(Result::XP, xp);
}

void WebService::pagePushedMessages(const Value& messages) {
  // Uses the same event as the reply to getXpMessages, with the bare messages put under a key.
  raise(Result::GOT_MESSAGES, Dict{{"messages", messages}});
}

}  // namespace bg
