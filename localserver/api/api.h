#pragma once

#include "localserver/api/api_faults.h"
#include "localserver/api/call.h"
#include "localserver/api/products.h"
#include "localserver/local_server.h"

#include <functional>
#include <map>
#include <vector>

namespace bg::local {

struct OperationOptions {
  bool needsSession = true;
  /// False where the client does not look into the reply, so that pushed updates would be lost.
  bool carriesUpdates = true;
};
constexpr OperationOptions REPLY_NOT_READ{.carriesUpdates = false};
constexpr OperationOptions WITHOUT_SESSION{.needsSession = false, .carriesUpdates = false};

/// The game server's HTTP API, /Api.ashx: a registry of operations by method name. It checks the
/// session, runs the operation in one transaction, and adds the pushed updates to its reply. Each
/// file in `features` registers its own; `features/tutorials.cpp` is a short example.
class Api final : public Object {
 public:
  Api(const Ref<Accounts>& accounts, const Ref<LocalServer>& http);

  /// Returns the reply: JSON or records. Null stands for {"success": true}.
  using Operation = std::function<Value(const Call& call)>;
  void add(const Text& method, Operation operation, const OperationOptions& options = {});

  /// Changes a player's own copy of the configuration's "config".
  using Personalizer = std::function<void(const Account& account, Dict config)>;
  void addToConfig(Personalizer personalizer);

  using SignInListener = std::function<void(const Account& account)>;
  /// Runs at each login, in its transaction.
  void onSignIn(SignInListener listener);

  /// Something that tests and developers can do to a player: `/NAME?user=1001&...`. Without "user"
  /// it waits for the next player who signs in.
  using Order = std::function<void(const Call& call)>;
  void addOrder(const Text& name, Order order);

  /// Gives an order as over HTTP: `order("account", {{"user", id}, {"level", 5}})`.
  void order(const Text& name, const Dict& fields);
  /// Opens a session for the account of an identity, which is created if need be, and returns the
  /// reply of a login. `created` may fill a new account in.
  Dict signIn(const Text& identity, const SignInListener& created = {});
  /// The "config" of a player's configuration document.
  Dict configOf(const Account& account) const;
  /// Whether a player sits at the game server's table for that match string.
  std::function<bool(std::int32_t userId, const Text& matchString)> isSeatedFor =
      [](std::int32_t, const Text&) { return false; };
  /// Whether any other player has made a request within the last minute.
  bool isAnotherOnline(const Account& account) const;

  Accounts& accounts() const { return *accounts_; }
  ApiFaults& faults() const { return *faults_; }
  /// What is sold for money; each feature adds its own.
  Products& products() { return products_; }
  /// The HTTP server, for a feature that also has addresses outside the API.
  LocalServer& http() const { return *http_; }

 private:
  struct Registered {
    Operation operation;
    OperationOptions options;
  };
  void asked(const Ref<HttpExchange>& exchange);
  ApiFaults::Reply replyTo(const Text& method, const Dict& fields);
  bool isRepeated(const Call& call) const;
  Value carryOut(const Registered& registered, const Call& call);

  Ref<Accounts> accounts_;
  Ref<LocalServer> http_;
  Ref<ApiFaults> faults_ = make<ApiFaults>();
  Products products_;
  std::map<std::string, Registered> operations_;
  std::vector<Personalizer> personalizers_;
  std::vector<SignInListener> signInListeners_;
  std::map<std::int32_t, std::int64_t> lastRequests_;  ///< their times, by account
  std::map<std::string, Order> orders_;
  std::vector<std::pair<Order, Dict>> waitingOrders_;
};

}  // namespace bg::local
