#pragma once

#include "runtime/data/value.h"
#include "runtime/network/network_task.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>

namespace bg {

class HttpCall;

/// The body of a request or an answer.
struct HttpBody {
  Bytes bytes;
  Text type;  ///< the content type, such as "image/png"

  static HttpBody form(const Dict& fields);
  static HttpBody json(const Value& value);
  static HttpBody text(std::string_view text, const Text& type = "text/plain; charset=utf-8");
};

/// What a server answered, or why there is no answer.
struct HttpAnswer {
  std::int32_t status = 0;  ///< 0 until the server has answered
  HttpHeaders headers;
  Bytes body;    ///< as much as has arrived; never null
  Text failure;  ///< null if the answer arrived completely, whatever its status

  Text text() const;
};

/// An HTTP request, written in one line:
///
///     HttpRequest{url}.send({this, &Loader::got});
///     HttpRequest{.url = url, .body = HttpBody::form(fields)}.send({this, &Loader::got});
struct HttpRequest {
  Text url;
  Dict query;     ///< appended to the address
  HttpBody body;  ///< POST if set, else GET
  HttpHeaders headers;
  std::int64_t timeout = 120000;  ///< of inactivity, in milliseconds
  std::size_t limit = 64u << 20;  ///< of the answer, in bytes
  /// Whether a POST does no harm when it arrives twice. Only then does it share connections, where
  /// the network sends it again if one breaks without an answer, and only then does a connection
  /// count as broken once nothing has got through for 20 s.
  bool isRepeatable = false;
  /// Within how many milliseconds it must reach the server. If it does not, it fails, and does not
  /// come later either. 0 lets it come at any time.
  std::int64_t arrivesWithin = 0;
  /// Whether it may wait for its turn, as art and sounds do: few of these run at once. Its time-out
  /// begins when it starts.
  bool mayQueue = false;

  Text method() const { return body.bytes.isNull() ? "GET" : "POST"; }
  /// Calls `done` once, in a later step.
  Ref<HttpCall> send(const Callback<const HttpAnswer&>& done = {}) const;
};

struct HttpEvent : Event {
  static constexpr const char* STATUS = "httpStatus";
  static constexpr const char* PROGRESS = "progress";
  static constexpr const char* COMPLETE = "complete";  ///< with any status
  static constexpr const char* FAILED = "ioError";     ///< no answer, or only a part of one

  HttpEvent(const char* type, const HttpAnswer& soFar) : Event(type), answer(soFar) {}
  const HttpAnswer& answer;
};

/// A running request. The world keeps it alive until it ends.
class HttpCall : public NetworkTask {
 public:
  HttpCall(HttpRequest request, Callback<const HttpAnswer&> done);

  const HttpRequest& request() const { return request_; }
  const HttpAnswer& answer() const { return answer_; }
  bool running() const { return open(); }
  /// Aborts the request; no callback follows.
  void cancel();

 protected:
  void created() override;
  void hangUp() override;
  void failed(const Text& why) override;

 private:
  friend class Downloads;
  void start();
  void gotStatus(std::int32_t status, const HttpHeaders& headers);
  void gotData(const Bytes& data);
  void gotEnd(const Text& failure);
  void finish(const char* event);
  void leave();

  HttpRequest request_;
  Callback<const HttpAnswer&> done_;
  HttpAnswer answer_;
  std::unique_ptr<Network::Transfer> transfer_;
};

}  // namespace bg
