#pragma once

#include "app/services/i_service.h"
#include "model/api/bg_loader.h"

#include <map>
#include <string>
#include <utility>

namespace bg {

class BalanceCheck;
class MultipleLoader;
class Timer;

/// The game-server API of the web edition, and the base of the other editions' services. It puts
/// the session's envelope around each request and acts on the updates that replies carry.
class WebService : public IService {
 public:
  static Ref<WebService> getInstance();
  WebService();
  ~WebService() override;

  /// The hosting page has signed the player in, so this answers at once.
  void login(const Text& accessToken) override;
  void loadConfig(std::int32_t userId) override;
  /// Lets the hosting page push updates.
  void registerEvents() override;
  void dispose() override;

  void doubtBalance() override;
  void processIGBEvent(std::int32_t userId, const Text& event, std::int32_t bet, bool win) override;
  void getFriendsDetails(const List<Text>& socialIds, const Callback<const Value&>& onSuccess,
                         const Callback<>& onFail = {}) override;
  void sendGiftToUsers(const List<Text>& socialIds) override;

  /// The signature of an "xpAction" body that has its "time", but not yet its "guid".
  static Text countActionKey(const Dict& body);

 protected:
  void callService(Dict body, const CallOptions& options = {}) override;
  /// Posts a body as it is. Every request goes through here.
  virtual void send(const Dict& body, Arrival arrival, const BGLoader::OnSuccess& onSuccess,
                    const BGLoader::OnFail& onFail);
  /// Acts on the pushed updates of a reply.
  void handleEvents(const Value& reply);
  /// Asks for pushed updates every 20 s, until `dispose`. Calling it again has no effect.
  void startPolling();
  void raise(const char* type, const Value& data = {}, const Dict& request = {});
  /// The milliseconds since the app started.
  static std::int64_t time();

 private:
  static Dict withEnvelope(Dict body);
  void sendWaiting();
  void onSuccessLoad(const Dict& request, const Value& reply, const char* event);
  void onFailLoad(const Dict& request, const Text& reason, const char* event);
  void gotConfig(const Value& document);
  void gotIncludes();
  void pagePushedEvents(const Value& reply);
  void pagePushedCoins(const Value& current, const Value& wallet);
  void pagePushedXp(const Value& xp);
  void pagePushedMessages(const Value& messages);

  // Both are held only while the configuration loads.
  Value document_;
  Ref<MultipleLoader> includes_;
  Ref<Timer> poll_;
  // For a guid, by method. They are about the device, so they outlast a reset.
  std::map<std::string, std::pair<Dict, CallOptions>> waiting_;
  const Ref<BalanceCheck> balance_;
};

}  // namespace bg
