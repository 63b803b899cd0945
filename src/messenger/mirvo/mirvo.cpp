/*
 * Signs the player in with a stored token or a link from the messenger app, and turns the game's
 * social calls into requests to the platform. Without a stored token, login switches to the
 * messenger; its link arrives as an INVOKE event, while a timer started at the player's return
 * decides that none came. Either kind of token leads to loadProfile, which raises the outcome. The
 * token reaches the cookies later, at SERVICE_LOGIN. Requests for the profile and the contacts are
 * tied to contacts_, which forgetPlayer replaces.
 */
#include "messenger/mirvo/mirvo.h"

#include "app/app.h"
#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/anes_enum.h"
#include "app/services/cookie.h"
#include "app/services/factory.h"
#include "config/document/app_config.h"
#include "config/static_config.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "framework/texts.h"
#include "messenger/extensions/extensions.h"
#include "messenger/mirvo/mirvo_event.h"
#include "messenger/mirvo/mirvo_links.h"
#include "runtime/device/device.h"
#include "runtime/formats/json.h"
#include "runtime/network/network.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

/// How long the messenger's link may follow the player's return to the game, in milliseconds.
constexpr double LINK_DELAY = 1000;
/// How long after a cancelled sign-in a late link still completes it, in milliseconds.
constexpr std::int64_t LATE_LINK_DELAY = 15'000;

const PerWorld<Logger> mirvoLog{"MobileMirvo", 10};

Device& device() {
  return World::current().device();
}

}  // namespace

Ref<Mirvo> Mirvo::getInstance() {
  static const PerWorld<Mirvo> adapter{};
  return &*adapter;
}

Mirvo::Mirvo() : linkWait_(make<Timer>(LINK_DELAY, 1)) {
  service()->listen(BGLoaderEvent::SERVICE_LOGIN, {this, &Mirvo::storeToken});
  // The INVOKE listener stays after the cancellation, and the deadline set here limits how long it
  // accepts a link. With a cancellation at 20,000 ms, a link is still taken at 35,000 ms but not
  // at 35,001.
  const auto noLinkCame = [this] {
    stopWatchingReturn();
    lastLinkTime_ = World::now() + LATE_LINK_DELAY;
    dispatch(SocialEvent(SocialEvent::LOGIN_CANCELED));
  };
  linkWait_->listen(Timer::COMPLETE, {this, noLinkCame});
}

void Mirvo::postConstruct() {
  dispatcher_->listen(MirvoEvent::SEND_ON_ACTIVE_USER, {this, &Mirvo::onSendOnActiveUser});
}

void Mirvo::login() {
  mirvoLog->info("login");
  token_ = fromJson<Text>(Cookie::read(Cookie::MIRVO_TOKEN));
  if (!token_.empty()) return loadProfile();

  extensionUsed(ANEsEnum::CAN_OPEN_URL, "canOpen");
  // Without the messenger app no link can come back, so the code below opens a web or store
  // address and ends the sign-in at once.
  if (Extensions->apps->canOpen(MirvoLinks::AUTH)) return switchToMessenger();
  device().open(Environment::isIOSDevice() ? Globals->IOS_MIRVO_URL : Globals->ANDROID_MIRVO_URL);
  dispatch(SocialEvent(SocialEvent::LOGIN_FAILED));
}

void Mirvo::switchToMessenger() {
  const Text address = MirvoLinks::signIn();
  mirvoLog->info(address);
  App::addEventListener(AppEvent::INVOKE, {this, &Mirvo::invoked});
  // A deadline left from an earlier cancelled sign-in would make invoked drop the link of this
  // one.
  lastLinkTime_.reset();
  linkWait_->reset();
  device().listen(DeviceEvent::ACTIVATE, {this, &Mirvo::returned});
  Extensions->apps->open(address);
}

// The wait begins when the player comes back, so the time spent in the messenger app does not
// count against it.
void Mirvo::returned() {
  linkWait_->start();
}

// Also stops a wait that is already running, so that no LOGIN_CANCELED follows once the sign-in
// has its answer.
void Mirvo::stopWatchingReturn() {
  device().unlisten(DeviceEvent::ACTIVATE, {this, &Mirvo::returned});
  linkWait_->reset();
}

/// Listens only while a sign-in is pending. An answer without a token leaves it pending.
void Mirvo::invoked(const AppEvent& event) {
  // Without a deadline the sign-in has not been cancelled, and a link is accepted however late it
  // comes.
  if (lastLinkTime_ && World::now() > *lastLinkTime_) return;
  const auto arguments = fromJson<List<Text>>(event.data["arguments"]);
  if (event.data["reason"] != Value(InvokeEvent::OPEN_URL) || arguments.empty()) return;
  const std::optional<Text> token = MirvoLinks::tokenIn(arguments.first());
  // No value means that the link is something else, and the wait goes on. An empty token is a real
  // answer and is handled as a failure below.
  if (!token) return;

  stopWatchingReturn();
  if (token->empty()) {
    token_ = nullptr;
    dispatch(SocialEvent(SocialEvent::LOGIN_FAILED));
    return dispatcher_->dispatch(MirvoEvent(MirvoEvent::NULL_TOKEN));
  }
  // This has to come before the new token is stored, because it clears token_. It also clears the
  // social id, so that loadProfile asks for the new player's, and stops listening for further
  // links.
  forgetPlayer();
  token_ = *token;
  loadProfile();
}

void Mirvo::loadProfile() {
  App::dispatchEvent(AppEvent::LOCK_LOGIN_SCREEN);
  // The id is cleared with the player, so one that is still set belongs to the current token and
  // needs no request.
  if (!Globals->userSocialId.empty()) return dispatch(SocialEvent(SocialEvent::LOGIN_SUCCESS));
  const auto loaded = [this](const Value& profile) {
    Globals->userSocialId = fromJson<Text>(profile["Id"]);
    dispatch(SocialEvent(SocialEvent::LOGIN_SUCCESS));
  };
  const auto failed = [this] {
    // When online, the failure is held against the token and its cookie is erased. When offline,
    // only the state in memory goes, and the next login reads the cookie again.
    if (World::current().network().online()) {
      logout();
    } else {
      forgetPlayer();  // the stored token may still be good
    }
    dispatch(SocialEvent(SocialEvent::LOGIN_FAILED));
  };
  call(MirvoAPIEnum::GET_PROFILE, Dict::make(), {contacts_, loaded}, {contacts_, failed});
}

/// Only a token that the game server has accepted is kept. The other editions log in without one.
void Mirvo::storeToken() {
  if (token_.empty()) return;
  Cookie::write(Cookie::MIRVO_TOKEN, token_);
  Cookie::write(Cookie::IS_MIRVO_AUTHENTICATED, true);
}

void Mirvo::logout() {
  Cookie::write(Cookie::IS_MIRVO_AUTHENTICATED, false);
  Cookie::write(Cookie::MIRVO_TOKEN, nullptr);
  forgetPlayer();
}

void Mirvo::forgetPlayer() {
  App::removeEventListener(AppEvent::INVOKE, {this, &Mirvo::invoked});
  stopWatchingReturn();
  token_ = nullptr;
  Globals->userSocialId = nullptr;
  // The new object is in place before the old one's waiting promises fail, so a caller that asks
  // again from its error handler reaches the new one.
  std::exchange(contacts_, make<MirvoContacts>())->failed();
}

bool Mirvo::isSocialAuthenticated() {
  return fromJson<bool>(Cookie::read(Cookie::IS_MIRVO_AUTHENTICATED));
}

void Mirvo::getFriends(bool withApp, bool withNoApp, const Ref<Promise>& promise) {
  askContacts(promise, [withApp, withNoApp](const std::vector<Friend>& all) {
    auto friends = List<Friend>::make();
    for (const Friend& contact : all) {
      // The flags choose independently: both true gives all contacts, both false gives an empty
      // list.
      if (contact.installedApp ? withApp : withNoApp) friends.add(contact);
    }
    return friends;
  });
}

void Mirvo::getUsersInfo(const List<Text>& socialIds, std::int32_t, std::int32_t,
                         const Ref<Promise>& promise) {
  // The answer may come after this call has returned, so the selection keeps its own copy of the
  // ids.
  askContacts(promise, [ids = socialIds.copy()](const std::vector<Friend>& all) {
    auto friends = List<Friend>::make();
    for (const Text& id : ids) {
      const auto found = std::ranges::find(all, id, &Friend::id);
      // Ids that are not among the contacts are left out, so the answer can be shorter than the
      // question. It follows the order of the ids, not that of the contacts.
      if (found != all.end()) friends.add(*found);
    }
    return friends;
  });
}

void Mirvo::askContacts(const Ref<Promise>& promise, MirvoContacts::Selection select) {
  // The local reference keeps this object alive if a promise answered inside ask leads to a
  // logout, which replaces contacts_.
  const Ref<MirvoContacts> contacts = contacts_;
  // False means that the promise was answered from memory or has joined a request already under
  // way.
  if (!contacts->ask(promise, std::move(select))) return;
  call(MirvoAPIEnum::GET_CONTACTS, Dict::make(), {contacts, &MirvoContacts::received},
       {contacts, &MirvoContacts::failed});
}

// Makes no request: the answer is a fixed grant, given before this method returns.
void Mirvo::getRightsToFriendsPresence(const Ref<Promise>& promise) {
  const Dict granted{{"permission", "user_friends"}, {"status", "granted"}};
  promise->success(SocialEvent(SocialEvent::RESPONSE, List<Value>{granted}));
}

void Mirvo::invite(const Text& socialId) {
  sendMessage(socialId, MessageType::PLAIN, "tag#2", StaticConfig->config->inviteFriends);
}

void Mirvo::sendGift(const Text& socialId) {
  sendMessage(socialId, MessageType::OPENS_APP, "tag#3", StaticConfig->config->freeGifts);
}

void Mirvo::inviteToPlay(const Text& socialId, const Text&, const Text&, const Text&, bool hasApp) {
  sendMessage(socialId, hasApp ? MessageType::OPENS_APP : MessageType::PLAIN, "tag#1",
              StaticConfig->config->playFriends);
}

void Mirvo::sendMessage(const Text& to, MessageType type, const char* tag, const Value& texts) {
  Dict message{{"#txt", texts["title"]}, {"#img", texts["image"]}, {"#caption", texts["btn_text"]}};
  // Only a message that opens the app carries a link to it. inviteToPlay therefore sends the plain
  // type to a friend who does not have the game.
  if (type == MessageType::OPENS_APP) message.set("#action", MirvoLinks::openApp());
  const Dict body{{"type", static_cast<std::int32_t>(type)},
                  {"dest", to},
                  {"tag", tag},
                  {"seq", StaticFunctions::random(1, INT32_MAX)},
                  {"message", message}};
  call(MirvoAPIEnum::SEND_MESSAGE, body,
       {this, [](const Value& reply) { mirvoLog->info("$ onMessageSent: " + jsonText(reply)); }},
       {this, [](const Text& error) { mirvoLog->warn("$ onMessageFailed: " + error); }});
}

void Mirvo::onSendOnActiveUser() {
  const Text userId = std::to_string(Globals->userId);
  mirvoLog->info("onSendOnActiveUser: try user_id " + userId + " app_id " + AppSettings->MV_APP_ID);
  // A guest is reported without a token. Any other player needs one, and nobody is reported before
  // the game's own user id is known.
  if (Globals->userId == 0 || (token_.empty() && !Globals->isGuest)) return;
  call(MirvoAPIEnum::ON_ACTIVE_USER,
       {{"user_id", userId}, {"app_id", fromJson<double>(AppSettings->MV_APP_ID)}});
}

void Mirvo::call(const char* method, Dict body, const MirvoLoader::OnSuccess& onSuccess,
                 const MirvoLoader::OnFail& onFail) {
  // Sends an empty string rather than null when there is no token, as for a guest.
  body.set("token", token_.empty() ? "" : token_);
  MirvoLoader::load(body, AppSettings->MIRVO_URL + "/" + method, onSuccess, onFail);
}

}  // namespace bg
