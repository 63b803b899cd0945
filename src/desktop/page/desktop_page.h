#pragma once

#include "app/services/java_script.h"
#include "runtime/world/timer.h"

#include <functional>
#include <map>
#include <set>
#include <string>

namespace bg {

class KeyEvent;

/// Stands in for the page that hosts the web and local editions. It signs its player in to the
/// local server, answers the page functions and forwards pushed updates. Function keys and driver
/// commands do what the page's own controls would; docs/driver.md lists them.
///
/// A feature adds its page functions in a file of this folder (see page_functions.h).
class DesktopPage final : public HostingPage {
 public:
  using Function = std::function<Value(const List<Value>& arguments)>;
  using Reply = Callback<const Value&>;

  /// Creates the page and installs it in the current world.
  static Ref<DesktopPage> open();
  /// Signs in, trying again until the server answers, then starts the app.
  void load(const Callback<>& startApp);

  Value call(std::string_view functionName, const List<Value>& arguments) override;
  Value parameter(std::string_view name) const override { return session_[name]; }

  // For the page functions.

  /// Adds a function, or replaces the one of that name.
  void add(const std::string& functionName, Function function);
  /// Calls the app in a later step, if it has that callback then.
  void callBack(const std::string& name, const Value& first = {}, const Value& second = {});
  /// Sends an API request in the player's session. `reply` gets null when the request fails. Pushed
  /// updates in the reply are forwarded to the app first. A request without any answer is repeated
  /// up to that many attempts.
  void request(const Text& method, const Dict& fields = {}, const Reply& reply = {},
               std::int32_t attempts = 1);
  /// Sends the request that pays for something, as the page's payment dialog would. The dialog
  /// covers the app, so a call while it is open buys nothing. A purchase keeps its id until it is
  /// confirmed, also when the player tries again, so that nothing is paid for twice.
  void purchase(const Text& method, const Dict& fields, const Reply& reply);
  /// Whether the function that is called now has to fail, by order of the driver (`page-fail`). Its
  /// requests fail by themselves.
  bool isFailing() const { return isFailing_; }

  DesktopPage();

 private:
  void addOwnFunctions();
  void addCommands();
  void signIn(const Callback<>& then);
  void reload();
  void restart();
  void keyPressed(const KeyEvent& event);

  Text accessToken_;
  Value session_;  // the login's reply
  std::map<std::string, Function, std::less<>> functions_;
  std::map<std::string, List<Value>, std::less<>> lastCalls_;  // for `page-called`
  std::set<std::string, std::less<>> toFail_;
  bool isFailing_ = false;
  bool isPaying_ = false;                    ///< the payment dialog is open
  std::map<std::string, Text> unconfirmed_;  ///< ids of purchases, by what they buy
  const Ref<Timer> poll_;
};

}  // namespace bg
