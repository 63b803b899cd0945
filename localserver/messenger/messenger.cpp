/*
 * Answers the messenger platform's HTTP calls from the local accounts. A REST request passes from
 * asked, which takes the method name from the path and hands the work to the fault layer, to
 * replyTo, which settles sign-in, unknown methods and ordered statuses, and then to carryOut,
 * which finds the account by its token. A sent message is also checked against the sender's
 * contacts before it is kept. Once a REST method is recognised, a refusal is a status number
 * inside the JSON reply, not an HTTP error.
 */
#include "localserver/messenger/messenger.h"

#include "app/edition/app_settings.h"
#include "localserver/content/faces.h"
#include "localserver/social/contacts.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/json.h"
#include "runtime/formats/md5.h"

#include <algorithm>
#include <utility>

namespace bg::local {

namespace {

constexpr std::string_view MIRVO_PATH = "/mirvoapi/1/";
// The methods that need a listing to reach carryOut: replyTo answers 404 to a name that is absent
// here, so a new branch in carryOut needs an entry too.
constexpr std::string_view METHODS[] = {"get_profile", "get_contacts", "send_message",
                                        "on_active_user"};
constexpr std::size_t LONGEST_TEXT = 500;

// These numbers go to the client as they stand. The enum is unscoped so that its members convert
// to the integer that withStatus takes.
enum Status : std::int32_t {
  SUCCESS = 0,
  BAD_APPID = 2,
  NOT_AUTHENTICATED = 5,
  RECEIVER_NOT_REG = 6,
  INVALID_DATA = 7,
  INVALID_MESSAGE_TYPE = 8,
  INVALID_DESTINATION = 9,
  BAD_PARAMETERS = 11,
  NO_POST_DATA = -200,
};

/// Some made-up players have other names in the address book than in the game.
constexpr std::pair<std::int32_t, const char*> ADDRESS_BOOK_NAMES[] = {
    {109, "נועה לוי"},
    {111, "Yasmin from the Thursday backgammon club"},
    {118, "אבי כהן"},
    {123, "Georgios Papadopoulos-Konstantinidis"},
    {126, "שמואל בן־ציון מהעבודה"},
    {131, "Alessandro Massimiliano della Rovere"},
};

Dict withStatus(std::int32_t status) {
  return {{"status", status}};
}

// A body that fails to parse becomes an empty value instead of an exception. carryOut sees that it
// is no dictionary and answers NO_POST_DATA.
Value parsed(const Bytes& body) {
  try {
    return parseJson(charsOf(body), {.size = 1u << 20});
  } catch (const Error&) {
    return {};
  }
}

bool namesThisApp(const Value& body) {
  return fromJson<Text>(body["app_id"]) == AppSettings->MV_APP_ID;
}

Text addressBookName(const Profile& profile) {
  for (const auto& [id, name] : ADDRESS_BOOK_NAMES) {
    if (id == profile.id) return name;
  }
  return profile.name;
}

Dict addressBook(Accounts& accounts, const Account& account) {
  Dict book = Dict::make();
  for (const Contact& contact : contactsOf(accounts, account)) {
    // The photo is the picture's file name without folder and extension: "faces/12.png" gives
    // "12".
    const Text photo = std::filesystem::path(contact.profile.picture.c_str()).stem().string();
    book.set(contact.socialId(), Dict{{"Name", addressBookName(contact.profile)},
                                      {"Photo", photo},
                                      {"Has", contact.hasGame}});
  }
  return book;
}

// The order of the tests decides which status a message with several faults gets: type, receiver,
// the receiver's game, shape, then content. For example, type 2 to the made-up player 111 gives
// INVALID_DESTINATION whatever its text, because 111 divides by 3 and contactsOf marks such
// players as having no game.
Status check(const MessengerMessage& sent, const std::vector<Contact>& contacts) {
  const bool opensApp = sent.type == 2;
  if (sent.type != 1 && !opensApp) return INVALID_MESSAGE_TYPE;
  const auto receiver = std::ranges::find(contacts, sent.dest, &Contact::socialId);
  if (receiver == contacts.end()) return RECEIVER_NOT_REG;
  if (opensApp && !receiver->hasGame) return INVALID_DESTINATION;
  // "#action" must be present exactly when the type is 2. The null test comes first because
  // sendMessage passes null for a message that is not a dictionary.
  if (!sent.message || sent.message.has("#action") != opensApp) return BAD_PARAMETERS;

  const auto text = fromJson<Text>(sent.message["#txt"]);
  // A text of length 500 still passes, 501 does not. An empty text or one with "://" in it is
  // refused as well.
  const bool isPlainText =
      !text.empty() && text.size() <= LONGEST_TEXT && text.find("://") == Text::npos;
  return isPlainText && fromJson<Text>(sent.message["#img"]).starts_with("http") ? SUCCESS
                                                                                 : INVALID_DATA;
}

}  // namespace

Messenger::Messenger(const Ref<Api>& api) : api_(api) {
  LocalServer& http = api_->http();
  http.add(MIRVO_PATH, {this, &Messenger::asked});
  http.add("/1/photo_download", {this, &Messenger::askedForPhoto});
  // The status waits in orderedStatus_ until a recognised REST call takes it; a second order
  // before that replaces the first.
  http.addOrder("messenger", {this, [this](const Dict& order) {
                                orderedStatus_ = fromJson<std::int32_t>(order["status"]);
                              }});
}

/// The token is derived, so that the database holds neither it nor the name.
Text Messenger::authorize(const Text& user) {
  // The same user gives the same token each time, which is how a later sign-in finds the account
  // again. Changing the prefix would give existing users new accounts.
  const Text token = md5("messenger token of " + user);
  Accounts& accounts = api_->accounts();
  if (accounts.findByIdentity(identityOf(token))) return token;
  const Account account = accounts.create(identityOf(token));
  account.setName("Player " + std::to_string(account.id()));
  return token;
}

void Messenger::asked(const Ref<HttpExchange>& exchange) {
  // "/mirvoapi/1/get_profile" leaves "get_profile", which also serves as the name that faults are
  // matched by.
  const Text method = exchange->path().substr(MIRVO_PATH.size());
  api_->faults().answer(method, exchange,
                        [&] { return replyTo(method, parsed(exchange->body())); });
}

ApiFaults::Reply Messenger::replyTo(const Text& method, const Value& body) {
  // Handled before the list of methods, in which it does not appear. It answers in plain text and
  // leaves an ordered status waiting.
  if (method == "authorize") {  // the messenger app's own call
    const auto user = fromJson<Text>(body["user"]);
    if (user.empty() || !namesThisApp(body)) return {HttpBody::text("Refused"), 403};
    return {HttpBody::text(authorize(user))};
  }
  if (std::ranges::count(METHODS, std::string_view(method)) == 0) {
    return {HttpBody::text("No such method"), 404};
  }
  // Taking and clearing in one step limits the order to one call. An ordered status replaces the
  // work itself, so a send_message answered this way stores nothing.
  const auto ordered = std::exchange(orderedStatus_, std::nullopt);
  return {HttpBody::json(ordered ? withStatus(*ordered) : carryOut(method, body))};
}

Dict Messenger::carryOut(const Text& method, const Value& body) {
  if (!body.isDict()) return withStatus(NO_POST_DATA);
  const auto token = fromJson<Text>(body["token"]);
  const std::optional<Account> account = api_->accounts().findByIdentity(identityOf(token));
  const bool isPing = method == "on_active_user";
  // A ping may come without an account, but only with an empty token; an unknown token is refused
  // even there. The other methods dereference account below and rely on this test.
  if (!account && !(isPing && token.empty())) return withStatus(NOT_AUTHENTICATED);

  if (method == "send_message") return sendMessage(*account, body);
  Dict reply = withStatus(SUCCESS);
  if (method == "get_profile") reply.set("Id", std::to_string(account->id()));
  if (method == "get_contacts")
    reply.set("AppAddressBook", addressBook(api_->accounts(), *account));
  if (isPing) {
    if (!namesThisApp(body)) return withStatus(BAD_APPID);
    pings_.push_back(fromJson<Text>(body["user_id"]));
  }
  return reply;
}

Dict Messenger::sendMessage(const Account& sender, const Value& body) {
  const Value& message = body["message"];
  const MessengerMessage sent{.sender = sender.id(),
                              .dest = fromJson<Text>(body["dest"]),
                              .type = fromJson<std::int32_t>(body["type"]),
                              .tag = fromJson<Text>(body["tag"]),
                              .message = message.isDict() ? message.as<Dict>() : nullptr};
  const Status status = check(sent, contactsOf(api_->accounts(), sender));
  logEvent("messenger: " + sent.tag + " from " + std::to_string(sent.sender) + " to " + sent.dest +
           ", status " + std::to_string(status));
  // A refused message leaves its trace only in the log, so messages() holds just those that passed
  // every check.
  if (status == SUCCESS) messages_.push_back(sent);
  return withStatus(status);
}

void Messenger::askedForPhoto(const Ref<HttpExchange>& exchange) {
  serveFace(api_->http().files(), exchange, fromJson<Text>(exchange->query()["object_id"]));
}

}  // namespace bg::local
