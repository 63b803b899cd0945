#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

#include <string_view>

namespace bg {

class Container;
class TestPanel;
class VersionPanel;

/// The names of the developer switches.
namespace TestUnitsEnum {
inline constexpr const char* PLAY_BOT = "PLAY_BOT";
inline constexpr const char* PLAY_HUMAN = "PLAY_HUMAN";
inline constexpr const char* BOT_NO_DELAY = "BOT_NO_DELAY";
inline constexpr const char* BOT_ACCEPTS_DOUBLE = "BOT_ACCEPTS_DOUBLE";
inline constexpr const char* BOT_REJECTS_DOUBLE = "BOT_REJECTS_DOUBLE";
inline constexpr const char* BLACK_BOT = "BLACK_BOT";  ///< the bot moves second
inline constexpr const char* WHITE_BOT = "WHITE_BOT";  ///< the bot moves first
inline constexpr const char* BOT_STUCK = "BOT_STUCK";
inline constexpr const char* FAST_SINGLE_PLAYER = "FAST_SINGLE_PLAYER";
inline constexpr const char* DISABLE_POPUPS = "DISABLE_POPUPS";
inline constexpr const char* DISABLE_NO_CON_POPUP = "DISABLE_NO_CON_POPUP";
inline constexpr const char* DISABLE_CAROUSEL_AUTO_SCROLL = "DISABLE_CAROUSEL_AUTO_SCROLL";
inline constexpr const char* USE_MOBILE_STORAGE = "USE_MOBILE_STORAGE";
inline constexpr const char* ACCESS_ALL_LEVELS = "ACCESS_ALL_LEVELS";
inline constexpr const char* MOCK_SESSION_EXPIRE = "MOCK_SESSION_EXPIRE";
inline constexpr const char* CLOSE_CONNECTION = "CLOSE_CONNECTION";
inline constexpr const char* SLOW_JAVA = "SLOW_JAVA";  ///< the game server answers late
inline constexpr const char* MOCK_AFTER_CRASH = "MOCK_AFTER_CRASH";
inline constexpr const char* FAIL_GRAPH_API = "FAIL_GRAPH_API";
}  // namespace TestUnitsEnum

/// One developer switch.
class TestInfo final : public Object {
 public:
  TestInfo(Text switchName, bool isOn, Callback<> turnOn, Callback<> turnOff)
      : name(std::move(switchName)),
        isActive(isOn),
        turnOnFunc(std::move(turnOn)),
        turnOffFunc(std::move(turnOff)) {}

  const Text name;
  bool isActive;
  const Callback<> turnOnFunc;
  const Callback<> turnOffFunc;

  void toggle() { isActive = !isActive; }
  /// Runs the action of its current state.
  void callFunction() const { (isActive ? turnOnFunc : turnOffFunc)(); }
};

/// The switches by name. All are off until the developer panel has registered them.
class TestUnit final {
 public:
  static bool isActive(std::string_view name);
  /// Sets the state only; the switch's action does not run.
  static void setActive(std::string_view name, bool value);
  /// Null when there is none.
  static Ref<TestInfo> getTest(std::string_view name);

  /// Adds the developer panel, hidden, and the button that opens it to a layer.
  static void init(const Ref<Container>& container, const Ref<TestPanel>& panel,
                   const Ref<VersionPanel>& versionPanel);
  /// Null before init().
  static Ref<VersionPanel> versionPanel();

  // Registered permanently, and shown if there is a panel.

  /// Throws if the name is taken.
  static void addTest(const Text& testName, bool isActive, const Callback<>& turnOnFunc = {},
                      const Callback<>& turnOffFunc = {});
  static void addButton(const Text& label, const Callback<>& onClick = {});
};

}  // namespace bg
