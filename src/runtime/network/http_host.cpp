/*
 * Serves HTTP on a port that Listening opens. Each accepted socket gets a session that goes round
 * through read, ask and answer: it reads one request, gives it to the handler in the listening
 * world, and reads the next one once the answer is written. No one owns a session; it lives
 * through the shared pointers in its pending read or write and in the reply function. When the
 * last of them is gone, its socket closes.
 */
#include "runtime/network/listening.h"
#include "runtime/network/protocols.h"
#include "runtime/network/server.h"

#include <boost/asio/io_context.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/vector_body.hpp>
#include <boost/beast/http/write.hpp>

#include <optional>

namespace bg {

namespace {

using boost::asio::ip::tcp;
namespace http = boost::beast::http;
using BytesBody = http::vector_body<std::uint8_t>;

constexpr std::uint64_t LARGEST_QUESTION = 16u << 20;
/// For a whole request to arrive, or a whole answer to be taken.
constexpr std::chrono::seconds REQUEST_TIMEOUT{30};

/// One connection of an HTTP server; its requests are answered in order.
class HttpSession : public std::enable_shared_from_this<HttpSession> {
 public:
  HttpSession(tcp::socket socket, std::shared_ptr<Listening> listening,
              Network::HttpHandler handler)
      : socket_(std::move(socket)),
        deadline_(socket_.get_executor()),
        listening_(std::move(listening)),
        handler_(std::move(handler)) {}

  void read() {
    // A parser serves for one message, so each request gets a new one. The buffer stays, because
    // it may already hold the beginning of the next request.
    parser_.emplace().body_limit(LARGEST_QUESTION);
    startDeadline();
    http::async_read(socket_, buffer_, *parser_,
                     [this, self = shared_from_this()](auto failure, std::size_t) {
                       if (!failure) ask();
                     });
  }

 private:
  void startDeadline() {
    deadline_.expires_after(REQUEST_TIMEOUT);
    // Holds the session weakly, so that a waiting timer does not keep a finished one alive. A new
    // expiry cancels the wait before it, which then ends with an error and closes nothing.
    deadline_.async_wait([weak = weak_from_this()](auto cancelled) {
      const auto self = weak.lock();
      if (self && !cancelled) self->socket_.close();
    });
  }

  void ask() {
    deadline_.cancel();
    auto question = parser_->release();
    HttpHeaders headers;
    for (const auto& field : question) {
      headers.emplace_back(validText(std::string_view(field.name_string())),
                           validText(std::string_view(field.value())));
    }
    const std::string url = "http://localhost" + std::string(question.target());
    const auto reply = [self = shared_from_this(), keep = question.keep_alive()](
                           const HttpAnswer* given) { self->answer(given, keep); };
    // Once the port is closed, the handler does not run. The reply function is then dropped, and
    // with it the session and its connection.
    listening_->serve([&] {
      handler_(make<HttpExchange>(std::string(question.method_string()), url, std::move(headers),
                                  Bytes(std::move(question.body())), reply));
    });
  }

  void answer(const HttpAnswer* given, bool keep) {
    if (given == nullptr) return socket_.close();
    answer_ = {};
    answer_.result(static_cast<unsigned>(given->status));
    for (const auto& [name, value] : given->headers) {
      answer_.insert(std::string(name), std::string(value));
    }
    answer_.body() = given->body.items();
    answer_.keep_alive(keep);
    // Sets the Content-Length from the body, so the body has to be in place by now.
    answer_.prepare_payload();
    startDeadline();
    http::async_write(socket_, answer_,
                      [this, keep, self = shared_from_this()](auto failure, std::size_t) {
                        if (!failure && keep) read();
                      });
  }

  tcp::socket socket_;
  boost::asio::steady_timer deadline_;
  std::shared_ptr<Listening> listening_;
  Network::HttpHandler handler_;
  boost::beast::flat_buffer buffer_;
  std::optional<http::request_parser<BytesBody>> parser_;
  http::response<BytesBody> answer_;
};

}  // namespace

std::unique_ptr<Network::Port> acceptHttp(boost::asio::io_context& io, std::int32_t port,
                                          Network::HttpHandler handler) {
  return Listening::open(io, port, [handler](tcp::socket socket, const auto& listening) {
    std::make_shared<HttpSession>(std::move(socket), listening, handler)->read();
  });
}

}  // namespace bg
