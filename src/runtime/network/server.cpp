/*
 * Turns what arrives on a listening port into objects for the program: an HttpExchange holds a
 * parsed request and the one chance to reply to it, and a SocketServer wraps accepted links in
 * Sockets. Servers listen through the current world's network for as long as they hold their Port.
 */
#include "runtime/network/server.h"

#include "runtime/data/bytes.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

Dict fieldsOf(std::string_view text) {
  // A single field without "=" makes parseForm() return null, so "a=1&b" gives no fields at all.
  const Dict fields = parseForm(text);
  return fields.isNull() ? Dict::make() : fields;
}

}  // namespace

HttpExchange::HttpExchange(Text method, std::string_view url, HttpHeaders headers, Bytes body,
                           Reply reply)
    : method_(std::move(method)),
      headers_(std::move(headers)),
      body_(std::move(body)),
      reply_(std::move(reply)) {
  const Url parts = splitUrl(url);
  path_ = decodeUrlPart(parts.path);
  query_ = fieldsOf(parts.query);
}

HttpExchange::~HttpExchange() {
  // Once answered, reply_ is empty, so null is reported just for an unanswered request.
  if (reply_) reply_(nullptr);
}

Dict HttpExchange::form() const {
  return fieldsOf(charsOf(body_));
}

void HttpExchange::answer(const HttpBody& body, std::int32_t status, const HttpHeaders& headers) {
  if (!reply_) throw Error("A request was answered twice");
  HttpAnswer answer{.status = status, .headers = headers, .body = body.bytes};
  if (answer.body.isNull()) answer.body = Bytes::make();
  if (!body.type.isNull()) answer.headers.emplace_back("Content-Type", body.type);
  // Emptied before the call, so that a second answer throws and the destructor stays silent.
  std::exchange(reply_, nullptr)(&answer);
}

HttpServer::HttpServer(const Network::HttpHandler& handler, std::int32_t port)
    : port_(World::current().network().acceptHttp(port, handler)) {}

SocketServer::SocketServer(Handler handler, std::int32_t port, Network::Protocol protocol)
    : handler_(std::move(handler)),
      port_(World::current().network().accept(port, protocol, {this, &SocketServer::accepted})) {}

void SocketServer::accepted(const std::shared_ptr<Network::Link>& link) {
  handler_(make<Socket>(link));
}

}  // namespace bg
