#pragma once

#include "app/app_event.h"
#include "app/services/i_social.h"
#include "messenger/mirvo/mirvo_contacts.h"
#include "messenger/mirvo/mirvo_loader.h"
#include "runtime/inject/inject.h"
#include "runtime/world/timer.h"

namespace bg {

/// The mobile edition's social network: signs the player in through the messenger app, reads the
/// contacts and sends them messages. It shares no stories.
class Mirvo final : public ISocial, public Injected {
 public:
  static Ref<Mirvo> getInstance();
  Mirvo();
  void postConstruct() override;

  /// Uses the stored token, or switches to the messenger app, which answers with a link. Raises
  /// LOGIN_CANCELED when the player comes back without one.
  void login() override;
  /// Forgets the token, the player's id and the contacts.
  void logout() override;
  bool isSocialAuthenticated() override;
  Text getAccessToken() override { return token_; }
  const Text& token() const { return token_; }

  void getFriends(bool withApp, bool withNoApp, const Ref<Promise>& promise) override;
  void getUsersInfo(const List<Text>& socialIds, std::int32_t width, std::int32_t height,
                    const Ref<Promise>& promise) override;
  void getRightsToFriendsPresence(const Ref<Promise>& promise) override;

  void invite(const Text& socialId) override;
  void sendGift(const Text& socialId) override;
  void inviteToPlay(const Text& socialId, const Text& message, const Text& matchString,
                    const Text& requestId = "", bool hasApp = false) override;

 private:
  enum class MessageType { PLAIN = 1, OPENS_APP = 2 };

  void switchToMessenger();
  void returned();
  void invoked(const AppEvent& event);
  void stopWatchingReturn();
  void loadProfile();
  void storeToken();
  void forgetPlayer();

  void askContacts(const Ref<Promise>& promise, MirvoContacts::Selection select);
  void sendMessage(const Text& to, MessageType type, const char* tag, const Value& texts);
  void onSendOnActiveUser();
  void call(const char* method, Dict body, const MirvoLoader::OnSuccess& onSuccess = {},
            const MirvoLoader::OnFail& onFail = {});

  Inject<EventDispatcher> dispatcher_;
  Text token_;
  /// Replaced when the player changes. It owns the callbacks of that player's requests, so that
  /// their late answers are dropped.
  Ref<MirvoContacts> contacts_ = make<MirvoContacts>();
  const Ref<Timer> linkWait_;
  std::optional<std::int64_t> lastLinkTime_;  // of a cancelled sign-in
};

}  // namespace bg
