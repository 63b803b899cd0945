#pragma once

#include "app/services/bg_loader_event.h"
#include "model/player/user_message.h"

#include <vector>

namespace bg {

namespace UserMessageEvent {
/// Raised by MyMessages, without data.
inline constexpr const char* GOT_NEW_MESSAGES = "gotNewMessages";
}  // namespace UserMessageEvent

/// The server's messages for the player, kept until a screen has shown and deleted them. They
/// outlive a session reset, and are cleared when another player signs in.
class MyMessages final : public EventDispatcher {
 public:
  /// Starts listening to the service. Calling it again has no effect.
  static void init();
  static Ref<MyMessages> INSTANCE();

  /// A copy, in the order of arrival.
  std::vector<Ref<UserMessage>> getMessages() const { return messages_; }
  void clear() { messages_.clear(); }
  /// Removes the first message of the same kind.
  void deleteMessage(const Ref<UserMessage>& message) { remove(message); }
  /// The same, and tells the server if one was removed.
  void deleteBonusMessage(const Ref<BonusMessageInviteFriend>& message);
  /// Asks the server for the bonus messages of a match.
  void readBonusMessage(const List<Text>& categories, const Text& matchString);

 private:
  void gotMessages(const BGLoaderEvent& result);
  bool remove(const Ref<UserMessage>& message);

  std::vector<Ref<UserMessage>> messages_;
};

}  // namespace bg
