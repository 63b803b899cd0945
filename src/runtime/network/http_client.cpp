#include "runtime/network/http.h"
#include "runtime/network/protocols.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/steady_timer.hpp>
#include <curl/curl.h>
#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>

#include <chrono>
#include <map>
#include <optional>

namespace bg {

namespace {

using boost::asio::posix::stream_descriptor;
using ErrorCode = boost::system::error_code;

/// A connection may have died unnoticed after that, and would swallow a request until its time-out.
constexpr long LONGEST_IDLE_SECONDS = 30;

struct Freed {
  void operator()(CURL* easy) const { curl_easy_cleanup(easy); }
  void operator()(curl_slist* lines) const { curl_slist_free_all(lines); }
};

/// Lets a connection fail once nothing has got through for 20 s, or lets it be as patient as usual:
/// then a lost request is sent again for a quarter of an hour, and an answer is awaited for ever.
void setImpatient(curl_socket_t socket, bool isImpatient) {
  const auto set = [socket](int level, int option, int value) {
    setsockopt(socket, level, option, &value, sizeof value);
  };
  set(SOL_SOCKET, SO_KEEPALIVE, isImpatient ? 1 : 0);
  set(IPPROTO_TCP, TCP_KEEPIDLE, 10);
  set(IPPROTO_TCP, TCP_KEEPINTVL, 5);
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, isImpatient ? 20'000 : 0);
}

/// One libcurl transfer. Received data is buffered until curl has returned: curl is not re-entrant,
/// and listeners may do anything.
class Exchange {
 public:
  Exchange(const HttpRequest& request, Network::Transfer::Events events);

  CURL* easy() const { return easy_.get(); }
  void finish(CURLcode result) { result_ = result; }
  /// Makes it use a new connection from now on. False if it did so already.
  bool stopSharing();
  void drop() { isDropped_ = true; }
  bool hasData() const { return received_ > 0; }
  bool hasNews() const { return !data_.empty() || result_; }
  bool isRepeatable() const { return isRepeatable_; }
  /// curl may try several sockets at once. The one that it has chosen comes last.
  void use(curl_socket_t socket) { socket_ = socket; }
  /// Whether the server has confirmed the request.
  bool hasArrived() const;
  /// Lets the system drop what the server has not confirmed as soon as the connection is closed.
  void takeBack() const;
  void tellNews();

 private:
  static std::size_t onData(const char* data, std::size_t, std::size_t size, void* exchange);

  template <class Setting>
  void set(CURLoption option, Setting setting) {
    curl_easy_setopt(easy(), option, setting);
  }
  void trustCertificates();
  void addHeader(const std::string& line) {
    curl_slist* lines = curl_slist_append(headers_.get(), line.c_str());
    if (!headers_) headers_.reset(lines);
  }
  template <class Function>
  void tell(const Function& function) {
    if (!isDropped_) world_.serve(function);
  }
  void tellStatus();

  World& world_ = World::current();
  std::unique_ptr<curl_slist, Freed> headers_;
  std::unique_ptr<CURL, Freed> easy_{curl_easy_init()};
  Network::Transfer::Events events_;
  std::vector<std::uint8_t> data_;
  std::size_t received_ = 0;
  const std::size_t limit_;
  const bool isRepeatable_;
  curl_socket_t socket_ = CURL_SOCKET_BAD;
  bool isSharing_ = true;  // a connection with earlier transfers
  std::optional<CURLcode> result_;
  bool isBegun_ = false;
  bool isDropped_ = false;
};

Exchange::Exchange(const HttpRequest& request, Network::Transfer::Events events)
    : events_(std::move(events)), limit_(request.limit), isRepeatable_(request.isRepeatable) {
  const Url url = splitUrl(request.url);
  set(CURLOPT_URL, request.url.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, url.scheme == "https" ? "https" : "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 10L);
  set(CURLOPT_ACCEPT_ENCODING, "");
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // otherwise whoever ends a transfer waits for its name lookup
  set(CURLOPT_MAXAGE_CONN, LONGEST_IDLE_SECONDS);
  // Over HTTP/2 all would share one connection, where calls wait behind art and sounds.
  set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
  trustCertificates();
  set(CURLOPT_WRITEFUNCTION, &onData);
  set(CURLOPT_WRITEDATA, this);
  if (url.host == "localhost" || url.host.starts_with("127.")) set(CURLOPT_PROXY, "");

  for (const auto& [name, value] : request.headers) addHeader(name + ": " + value);
  if (!request.body.bytes.isNull()) {
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.bytes.size()));
    set(CURLOPT_COPYPOSTFIELDS, request.body.bytes.items().data());
    addHeader("Expect:");  // otherwise large bodies wait a second for "100 Continue"
    // On a shared connection that closes unanswered, curl would send the request a second time.
    if (!request.isRepeatable) stopSharing();
  }
  set(CURLOPT_HTTPHEADER, headers_.get());
}

bool Exchange::stopSharing() {
  set(CURLOPT_FRESH_CONNECT, 1L);
  return std::exchange(isSharing_, false);
}

bool Exchange::hasArrived() const {
  long sent = 0;
  curl_easy_getinfo(easy(), CURLINFO_REQUEST_SIZE, &sent);
  int unconfirmed = 0;
  return sent > 0 && ioctl(socket_, SIOCOUTQ, &unconfirmed) == 0 && unconfirmed == 0;
}

void Exchange::takeBack() const {
  const linger none{.l_onoff = 1, .l_linger = 0};
  setsockopt(socket_, SOL_SOCKET, SO_LINGER, &none, sizeof none);
}

/// curl keeps the certificates of a file for all connections, but not while it is given a folder as
/// well: then each connection reads the whole file anew.
void Exchange::trustCertificates() {
  const char* file = nullptr;
  curl_easy_getinfo(easy(), CURLINFO_CAINFO, &file);
  if (file != nullptr) set(CURLOPT_CAPATH, static_cast<const char*>(nullptr));
}

/// Ends the transfer with the first piece beyond the limit: curl unpacks a compressed answer in one
/// go, before anyone else sees its size.
std::size_t Exchange::onData(const char* data, std::size_t, std::size_t size, void* exchange) {
  Exchange& self = *static_cast<Exchange*>(exchange);
  self.data_.insert(self.data_.end(), data, data + size);
  self.received_ += size;
  return self.received_ > self.limit_ ? 0 : size;
}

void Exchange::tellNews() {
  if (!isBegun_ && (!data_.empty() || result_ == CURLE_OK)) tellStatus();
  if (!data_.empty()) {
    const Bytes part(std::exchange(data_, {}));
    tell([&] { events_.arrived(part); });
  }
  if (!result_) return;
  const Text failure = *result_ == CURLE_OK ? Text() : Text(curl_easy_strerror(*result_));
  tell([&] { events_.ended(failure); });
}

void Exchange::tellStatus() {
  isBegun_ = true;
  long status = 0;
  curl_easy_getinfo(easy(), CURLINFO_RESPONSE_CODE, &status);
  HttpHeaders all;
  for (curl_header* header = nullptr;
       (header = curl_easy_nextheader(easy(), CURLH_HEADER, -1, header)) != nullptr;) {
    all.emplace_back(validText(header->name), validText(header->value));
  }
  tell([&] { events_.begun(static_cast<std::int32_t>(status), all); });
}

class CurlClient final : public HttpClient, public std::enable_shared_from_this<CurlClient> {
 public:
  explicit CurlClient(boost::asio::io_context& io);
  ~CurlClient() override { curl_multi_cleanup(multi_); }

  std::unique_ptr<Network::Transfer> fetch(const HttpRequest& request,
                                           Network::Transfer::Events events) override;
  void end(CURL* easy);

 private:
  /// A socket that curl watches, and for what: CURL_POLL_IN, CURL_POLL_OUT or both.
  struct Watched {
    stream_descriptor socket;
    int wanted = 0;
    int awaited = 0;
  };

  static int onSocket(CURL* easy, curl_socket_t socket, int wanted, void* client, void*);
  static int onTimer(CURLM*, long milliseconds, void* client);

  void watch(CURL* easy, curl_socket_t socket, int wanted);
  void await(const std::shared_ptr<Watched>& watched, int what);
  void wakeIn(long milliseconds);
  void act(curl_socket_t socket, int what);
  void finish(CURL* easy, CURLcode result);
  void checkArrival(Exchange& exchange);

  boost::asio::io_context& io_;
  boost::asio::steady_timer timer_;
  CURLM* multi_ = curl_multi_init();
  std::map<curl_socket_t, std::shared_ptr<Watched>> sockets_;
  std::map<CURL*, std::shared_ptr<Exchange>> exchanges_;
};

CurlClient::CurlClient(boost::asio::io_context& io) : io_(io), timer_(io) {
  curl_multi_setopt(multi_, CURLMOPT_SOCKETFUNCTION, &onSocket);
  curl_multi_setopt(multi_, CURLMOPT_SOCKETDATA, this);
  curl_multi_setopt(multi_, CURLMOPT_TIMERFUNCTION, &onTimer);
  curl_multi_setopt(multi_, CURLMOPT_TIMERDATA, this);
}

std::unique_ptr<Network::Transfer> CurlClient::fetch(const HttpRequest& request,
                                                     Network::Transfer::Events events) {
  struct Transfer final : Network::Transfer {
    ~Transfer() override { client->end(easy); }
    std::shared_ptr<CurlClient> client;
    CURL* easy = nullptr;
    std::optional<boost::asio::steady_timer> deadline;
  };
  auto exchange = std::make_shared<Exchange>(request, std::move(events));
  auto transfer = std::make_unique<Transfer>();
  transfer->client = shared_from_this();
  transfer->easy = exchange->easy();
  exchanges_.emplace(exchange->easy(), exchange);
  curl_multi_add_handle(multi_, exchange->easy());
  if (request.arrivesWithin == 0) return transfer;
  transfer->deadline.emplace(io_, std::chrono::milliseconds(request.arrivesWithin));
  transfer->deadline->async_wait(
      [weak = weak_from_this(), late = std::weak_ptr(exchange)](const ErrorCode& failure) {
        const auto self = weak.lock();
        const auto running = late.lock();
        if (self && running && !failure) self->checkArrival(*running);
      });
  return transfer;
}

/// The answer to a request that has arrived is awaited as long as any other. TCP_USER_TIMEOUT would
/// not do: it counts from the first repetition, which can come half a minute after a slow connect.
void CurlClient::checkArrival(Exchange& exchange) {
  if (exchange.hasArrived()) return;
  exchange.takeBack();
  curl_multi_remove_handle(multi_, exchange.easy());
  exchange.finish(CURLE_OPERATION_TIMEDOUT);
  exchange.tellNews();
}

void CurlClient::end(CURL* easy) {
  const auto exchange = exchanges_.extract(easy);
  if (exchange.empty()) return;
  exchange.mapped()->drop();
  curl_multi_remove_handle(multi_, easy);
}

int CurlClient::onSocket(CURL* easy, curl_socket_t socket, int wanted, void* client, void*) {
  static_cast<CurlClient*>(client)->watch(easy, socket, wanted);
  return 0;
}

/// Each transfer that uses a connection begins to watch it anew.
void CurlClient::watch(CURL* easy, curl_socket_t socket, int wanted) {
  auto& watched = sockets_[socket];
  if (wanted == CURL_POLL_REMOVE) {
    setImpatient(socket, true);              // while it rests, so that no transfer gets a dead one
    if (watched) watched->socket.release();  // curl closes it
    sockets_.erase(socket);
    return;
  }
  const auto user = exchanges_.find(easy);  // curl has transfers of its own, too
  if (!watched) {
    watched = std::make_shared<Watched>(Watched{stream_descriptor(io_, socket)});
    if (user != exchanges_.end()) setImpatient(socket, user->second->isRepeatable());
  }
  if (user != exchanges_.end()) user->second->use(socket);
  watched->wanted = wanted;
  await(watched, CURL_POLL_IN);
  await(watched, CURL_POLL_OUT);
}

void CurlClient::await(const std::shared_ptr<Watched>& watched, int what) {
  if ((watched->wanted & what) == 0 || (watched->awaited & what) != 0) return;
  watched->awaited |= what;
  const auto kind =
      what == CURL_POLL_IN ? stream_descriptor::wait_read : stream_descriptor::wait_write;
  watched->socket.async_wait(kind, [weak = weak_from_this(), watched, what](ErrorCode) {
    watched->awaited &= ~what;
    const auto self = weak.lock();
    if (!self || !watched->socket.is_open()) return;
    if ((watched->wanted & what) != 0) {
      self->act(watched->socket.native_handle(),
                what == CURL_POLL_IN ? CURL_CSELECT_IN : CURL_CSELECT_OUT);
    }
    if (watched->socket.is_open()) self->await(watched, what);
  });
}

int CurlClient::onTimer(CURLM*, long milliseconds, void* client) {
  static_cast<CurlClient*>(client)->wakeIn(milliseconds);
  return 0;
}

void CurlClient::wakeIn(long milliseconds) {
  timer_.cancel();
  if (milliseconds < 0) return;
  timer_.expires_after(std::chrono::milliseconds(milliseconds));
  timer_.async_wait([weak = weak_from_this()](const ErrorCode& failure) {
    const auto self = weak.lock();
    if (self && !failure) self->act(CURL_SOCKET_TIMEOUT, 0);
  });
}

void CurlClient::act(curl_socket_t socket, int what) {
  int count = 0;
  curl_multi_socket_action(multi_, socket, what, &count);
  while (const CURLMsg* message = curl_multi_info_read(multi_, &count)) {
    if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
  }
  std::vector<std::shared_ptr<Exchange>> changed;
  for (const auto& [easy, exchange] : exchanges_) {
    if (exchange->hasNews()) changed.push_back(exchange);
  }
  for (const auto& exchange : changed) exchange->tellNews();
}

/// Servers close connections that rest, often after 5 s, and routers forget them. Over HTTPS curl
/// notices that only when it uses one, and fails after a handful of them, however many there are.
void CurlClient::finish(CURL* easy, CURLcode result) {
  Exchange& exchange = *exchanges_.at(easy);
  const bool isCutOff = result == CURLE_SEND_ERROR || result == CURLE_RECV_ERROR;
  if (!isCutOff || exchange.hasData() || !exchange.stopSharing()) return exchange.finish(result);
  curl_multi_remove_handle(multi_, easy);
  curl_multi_add_handle(multi_, easy);
}

}  // namespace

std::shared_ptr<HttpClient> makeHttpClient(boost::asio::io_context& io) {
  return std::make_shared<CurlClient>(io);
}

}  // namespace bg
