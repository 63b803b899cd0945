#include "localserver/api/api.h"

#include "localserver/to_json.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

namespace {

using Reply = ApiFaults::Reply;

Reply errorReply(std::int32_t status, const Text& message) {
  const Dict body{{"status", "error"}, {"code", std::to_string(status)}, {"message", message}};
  return {HttpBody::json(body), status};
}

/// Null when the body is no JSON object.
Dict fieldsOf(const Bytes& body) {
  try {
    return parseJson(charsOf(body), {.size = 1u << 20}).as<Dict>();
  } catch (const Error&) {
    return nullptr;
  }
}

}  // namespace

Api::Api(const Ref<Accounts>& accounts, const Ref<LocalServer>& http)
    : accounts_(accounts), http_(http) {
  accounts_->database().define("CREATE TABLE IF NOT EXISTS page_purchases (id TEXT PRIMARY KEY)");
  http_->add("/Api.ashx", {this, &Api::asked});
}

void Api::add(const Text& method, Operation operation, const OperationOptions& options) {
  const bool isNew = operations_.emplace(method, Registered{std::move(operation), options}).second;
  if (!isNew) throw Error("The operation " + method + " was added twice");
}

void Api::addToConfig(Personalizer personalizer) {
  personalizers_.push_back(std::move(personalizer));
}

void Api::onSignIn(SignInListener listener) {
  signInListeners_.push_back(std::move(listener));
}

void Api::addOrder(const Text& name, Order order) {
  orders_[name] = std::move(order);
  http_->addOrder(name, {this, [this, name](const Dict& fields) { this->order(name, fields); }});
}

void Api::order(const Text& name, const Dict& fields) {
  const auto found = orders_.find(name);
  if (found == orders_.end()) throw Error("There is no order " + name);
  const auto user = fromJson<std::int32_t>(fields["user"]);
  if (user == 0) return waitingOrders_.push_back({found->second, fields});
  accounts_->transaction([&] { found->second(Call(*this, accounts_->get(user), fields)); });
}

Dict Api::signIn(const Text& identity, const SignInListener& created) {
  const std::optional<Account> known = accounts_->findByIdentity(identity);
  const Account account = known ? *known : accounts_->create(identity);
  if (!known && created) created(account);
  for (const auto& [order, fields] : std::exchange(waitingOrders_, {})) {
    order(Call(*this, account, fields));
  }
  for (const SignInListener& listener : signInListeners_) listener(account);
  return {{"user_id", account.id()}, {"guid", accounts_->openSession(account)}};
}

Dict Api::configOf(const Account& account) const {
  const auto config = toJson(accounts_->config().document()["config"]).as<Dict>();
  for (const Personalizer& personalize : personalizers_) personalize(account, config);
  return config;
}

bool Api::isAnotherOnline(const Account& account) const {
  const std::int64_t since = World::now() - 60000;
  return std::ranges::any_of(lastRequests_, [&](const auto& last) {
    return last.first != account.id() && last.second > since;
  });
}

void Api::asked(const Ref<HttpExchange>& exchange) {
  const Dict fields = fieldsOf(exchange->body());
  const auto method = fromJson<Text>(Value(fields)["method"]);
  faults_->answer(method, exchange, [&] {
    try {
      demand(!method.empty(), "A request is a JSON object with a method");
      return replyTo(method, fields);
    } catch (const Declined& declined) {
      return Reply{HttpBody::json(Dict{{"status", "error"}, {"message", declined.message()}})};
    } catch (const DatabaseError& error) {
      reportViolation("The database failed in " + method + ": " + error.message());
      return errorReply(500, "The database failed");
    } catch (const Error& error) {
      reportViolation("A client broke a rule of " + method + ": " + error.message());
      return errorReply(400, error.message());
    }
  });
}

Reply Api::replyTo(const Text& method, const Dict& fields) {
  const auto found = operations_.find(method);
  if (found == operations_.end()) {
    logEvent("There is no operation " + method);
    return errorReply(501, "There is no such operation");
  }
  std::optional<Account> account = Account(*accounts_, 0);
  if (found->second.options.needsSession) {
    account = accounts_->findBySession(fromJson<Text>(fields["guid"]));
    if (!account) return errorReply(401, "The session has expired");
    lastRequests_[account->id()] = World::now();
  }
  Reply reply;
  accounts_->transaction(
      [&] { reply.body = HttpBody::json(carryOut(found->second, Call(*this, *account, fields))); });
  return reply;
}

/// The hosting page asks again for a purchase whose reply was lost, and with it the new balance.
bool Api::isRepeated(const Call& call) const {
  if (!call.has("purchaseId")) return false;
  const std::int32_t added = accounts_->database().run(
      "INSERT OR IGNORE INTO page_purchases VALUES (?)", {call.get<Text>("purchaseId")});
  if (added == 0) call.account.push("upd_coins");
  return added == 0;
}

Value Api::carryOut(const Registered& registered, const Call& call) {
  Value reply = isRepeated(call) ? Value() : toJson(registered.operation(call));
  if (reply.isNull()) reply = Dict{{"success", true}};
  if (!registered.options.carriesUpdates || !reply.isDict()) return reply;
  const Dict updates = call.account.takeUpdates();
  if (!updates.empty()) reply.as<Dict>().set("events", updates);
  return reply;
}

}  // namespace bg::local
