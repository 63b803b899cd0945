#pragma once

#include "framework/logs/logger.h"
#include "runtime/core/callback.h"

#include <string_view>

namespace bg {

/// The web page that hosts the app, where there is one.
class HostingPage : public Object {
 public:
  /// Calls a page function; throws an Error when it fails or does not exist.
  virtual Value call(std::string_view functionName, const List<Value>& arguments) = 0;
  /// A value that the page embeds the app with, such as "user_id"; null when there is none.
  virtual Value parameter(std::string_view) const { return {}; }
};

/// Names of page callbacks that are used in several places.
namespace JSCallbacksEnum {
inline constexpr const char* ON_RETURN_MAIN_LOBBY = "onReturnMainLobby";
inline constexpr const char* ON_TOURNAMENT_ENTER = "onTournamentEnter";
}  // namespace JSCallbacksEnum

/// The bridge to the hosting page. Without a page all calls do nothing.
class JavaScript final {
 public:
  using PageCallback = Callback<const Value&, const Value&>;

  static bool available();
  /// See HostingPage::parameter(); null without a page.
  static Value parameter(std::string_view name);
  /// Returns the page function's result; null when it fails.
  template <class... Args>
  static Value call(std::string_view functionName, const Args&... arguments) {
    return callPage(functionName, valuesOf(arguments...));
  }

  /// Registers a callback for the page, replacing an earlier one of that name.
  static void addCallback(std::string_view functionName, const PageCallback& closure);
  static void removeCallback(std::string_view functionName);

  // Called by the page.
  static void setPage(const Ref<HostingPage>& page);
  static bool hasCallback(std::string_view functionName);
  static void callApp(std::string_view functionName, const Value& first = {},
                      const Value& second = {});

 private:
  static Value callPage(std::string_view functionName, const List<Value>& arguments);
};

}  // namespace bg
