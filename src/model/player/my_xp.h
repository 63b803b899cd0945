#pragma once

#include "app/services/bg_loader_event.h"

#include <cstdint>

namespace bg {

class User;
class XPMessageLevelUp;
struct XML_xp_info;

namespace MyXpEvent {
/// Raised by MyXp, without data, after its values were replaced.
inline constexpr const char* UPDATE = "update";
}  // namespace MyXpEvent

/// The client's copy of the player's experience. The game server owns the values.
class MyXp final : public EventDispatcher {
 public:
  /// Replaces the instance by one with the configuration's values.
  static void init(const Ref<User>& user, const XML_xp_info& info);
  /// Null until the first configuration is loaded.
  static const Ref<MyXp>& instance();

  /// Collected towards the next level.
  std::int32_t xp() const { return xp_; }
  std::int32_t nextLevelXp() const { return nextLevelXp_; }
  std::int32_t level() const { return level_; }

  /// Adds the XP once, up to the next level's, and reports the action. Raises no event.
  void xpAction(std::int32_t actionId, std::int32_t xpDelta, std::int32_t count = 1);
  /// Takes the server's values, and writes the level into the own user's profile.
  void setXp(std::int32_t xp, std::int32_t nextLevelXp, std::int32_t level);
  /// Takes the values of a level-up message, unless the server has sent later ones.
  void reachLevel(const XPMessageLevelUp& message);
  /// Asks the server for its values.
  void getXp();

  MyXp(Ref<User> user, const XML_xp_info& info);
  ~MyXp() override;

 private:
  void gotXp(const BGLoaderEvent& result);
  void take(const XML_xp_info& info);

  const Ref<User> user_;
  std::int32_t xp_ = 0;
  std::int32_t nextLevelXp_ = 0;
  std::int32_t level_ = 0;
};

}  // namespace bg
