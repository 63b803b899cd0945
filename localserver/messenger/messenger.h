#pragma once

#include "localserver/api/api.h"

#include <optional>
#include <vector>

namespace bg::local {

/// A message that the platform has delivered.
struct MessengerMessage {
  std::int32_t sender = 0;
  Text dest;
  std::int32_t type = 0;
  Text tag;
  Dict message;
};

/// The messenger platform: its sign-in, its REST API and its contact photos. A player's messenger
/// id is the account's id. The API's faults strike by method name, such as "get_contacts", and
/// `/messenger?status=12` makes the next REST call answer with that status.
class Messenger final : public Object {
 public:
  explicit Messenger(const Ref<Api>& api);

  /// The token of a messenger user, who gets an account at the first call. The name is a secret of
  /// the user's device.
  Text authorize(const Text& user);
  /// The identity of the account that a token signs in to, if the platform has issued it.
  static Text identityOf(const Text& token) { return "messenger:" + token; }

  /// All messages in the order of sending. They are kept in memory.
  const std::vector<MessengerMessage>& messages() const { return messages_; }
  /// The user ids of all active-user pings.
  const std::vector<Text>& pings() const { return pings_; }

 private:
  void asked(const Ref<HttpExchange>& exchange);
  ApiFaults::Reply replyTo(const Text& method, const Value& body);
  Dict carryOut(const Text& method, const Value& body);
  Dict sendMessage(const Account& sender, const Value& body);
  void askedForPhoto(const Ref<HttpExchange>& exchange);

  const Ref<Api> api_;
  std::optional<std::int32_t> orderedStatus_;
  std::vector<MessengerMessage> messages_;
  std::vector<Text> pings_;
};

}  // namespace bg::local
