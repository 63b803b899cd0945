/*
 * Simulates a network between worlds in one process by turning messages into timed steps on a
 * shared clock. A Member looks up the target port in the common medium and, after a random delay,
 * enters the host in the host's own world. From then on each side hears the other through an
 * Inbox, which sets the arrival times and keeps the order. Ownership stands for being connected:
 * the medium, messages under way and the opposite side hold ports and inboxes weakly, so releasing
 * a port, transfer or link stops what would still reach it.
 */
#include "runtime/network/memory_network.h"

#include "runtime/network/http.h"
#include "runtime/network/server.h"
#include "runtime/network/url.h"
#include "runtime/world/random.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <functional>
#include <map>

namespace bg {

namespace {

constexpr std::int32_t FIRST_FREE_PORT = 49152;
constexpr const char* REFUSED = "The connection was refused";
constexpr const char* UNANSWERED = "The server closed the connection without an answer";

}  // namespace

/// The listener of a port, for connections or for requests.
struct MemoryHost {
  World& world;
  Network& network;
  std::string_view scheme;
  Network::LinkHandler onLink;
  Network::HttpHandler onRequest;
};

/// The state that the joined worlds share.
struct MemoryMedium {
  MemoryMedium(Clock& itsClock, std::uint64_t seed) : clock(itsClock), random(seed) {}

  Clock& clock;
  Random random;
  MemoryNetwork::Conditions conditions;
  std::map<std::int32_t, std::weak_ptr<MemoryHost>> ports;
  std::map<const World*, std::int64_t> extraDelays;
  std::int64_t lastArrival = 0;

  // Draws no random number for a share of 0, so a condition that is switched off does not shift
  // the sequence for the others.
  bool happens(double share) { return share > 0 && random.next() < share; }
  std::int64_t arrival() {
    // The 1 makes the longest delay possible after rounding down. With delays from 10 to 12 the
    // spread is 3, and a draw of 0.5 gives 10 + 1 = 11 ms.
    const auto spread = static_cast<double>(conditions.longest - conditions.shortest + 1);
    return clock.now() + conditions.shortest + static_cast<std::int64_t>(random.next() * spread);
  }
  void deliver(std::int64_t time, World& world, std::function<void()> step) {
    lastArrival = std::max(lastArrival, time);
    clock.wakeAt(time, world, std::move(step));
  }
  std::shared_ptr<MemoryHost> find(const Url& url) const {
    const auto found = ports.find(url.port);
    const auto host = found == ports.end() ? nullptr : found->second.lock();
    // The prefix lets a host for "http" also answer "https", and one for "ws" also "wss". The host
    // name in the URL plays no part.
    return host && host->network.online() && url.scheme.starts_with(host->scheme) ? host : nullptr;
  }
};

namespace {

/// Delivers to one side, in order and in its own world, until that side releases it.
template <class Events>
class Inbox : public std::enable_shared_from_this<Inbox<Events>> {
 public:
  explicit Inbox(std::shared_ptr<MemoryMedium> medium) : medium_(std::move(medium)) {}

  Events events;

  void tell(std::function<void(const Events&)> message) {
    // Once a message is lost, the inbox stays silent for good, its end included, since later
    // messages must not arrive across a gap.
    silent_ = silent_ || medium_->happens(medium_->conditions.lost);
    if (silent_) return;
    // Never earlier than the message before it: if that one arrives at 50 and this one draws 40,
    // it is moved to 50.
    last_ = std::max(last_, medium_->arrival() + medium_->extraDelays[&world_]);
    medium_->deliver(last_, world_, [self = this->weak_from_this(), message] {
      if (const auto inbox = self.lock()) message(inbox->events);
    });
  }
  void tellEnd(const Text& failure) {
    tell([failure](const Events& heard) { heard.ended(failure); });
  }

 private:
  std::shared_ptr<MemoryMedium> medium_;
  World& world_ = World::current();
  bool silent_ = false;
  std::int64_t last_ = 0;
};

// Owns the inbox of a request. Destroying the transfer therefore cancels it: messages under way
// find the inbox gone, and so does a later reply.
struct MemoryTransfer final : Network::Transfer {
  std::shared_ptr<Inbox<Events>> inbox;
};

struct MemoryPort final : Network::Port {
  MemoryPort(std::int32_t itsNumber, std::shared_ptr<MemoryHost> itsHost)
      : port(itsNumber), host(std::move(itsHost)) {}
  std::int32_t number() const override { return port; }
  std::int32_t port;
  // The lasting owner of the host. When the port object is destroyed, the weak entry in the medium
  // expires, which frees the number and refuses requests still on their way.
  std::shared_ptr<MemoryHost> host;
};

class MemoryLink final : public Network::Link {
 public:
  using Box = Inbox<Events>;

  // The inbox is declared before medium_, so it copies the pointer before the next initializer
  // moves it away. Changing the order of the members would hand it a null medium.
  MemoryLink(std::shared_ptr<MemoryMedium> medium, Network& network, bool isStream)
      : inbox(std::make_shared<Box>(medium)),
        medium_(std::move(medium)),
        network_(network),
        isStream_(isStream) {}
  ~MemoryLink() override {
    const auto box = other.lock();
    // A null failure marks an ordinary end. If this side's network is offline, the other side
    // hears nothing of it.
    if (box && network_.online()) box->tellEnd(nullptr);
  }

  void listen(Events events) override { inbox->events = std::move(events); }

  void send(const Bytes& data, bool) override {
    if (isStream_ && data.empty()) return;
    std::size_t cut = 0;
    if (isStream_ && medium_->happens(medium_->conditions.torn)) {
      // With 10 bytes and a draw of 0.35 the cut is 3, which sends parts of 3 and 7 bytes. A cut
      // of 0 leaves the data whole. Each part is a message of its own, with its own delay and
      // chance of loss.
      cut = static_cast<std::size_t>(medium_->random.next() * static_cast<double>(data.size()));
    }
    const auto middle = data.begin() + static_cast<std::ptrdiff_t>(cut);
    if (cut > 0) sendPart({data.begin(), middle});
    sendPart({middle, data.end()});
  }

  std::shared_ptr<Box> inbox;
  std::weak_ptr<Box> other;

 private:
  void sendPart(std::vector<std::uint8_t> part) {
    // Until the connection has reached the host, and after the other side is gone, there is no
    // inbox here and the data is dropped.
    const auto box = other.lock();
    if (box) box->tell([data = Bytes(std::move(part))](const Events& to) { to.arrived(data); });
  }

  std::shared_ptr<MemoryMedium> medium_;
  Network& network_;
  bool isStream_;
};

/// The network as one world sees it.
class Member final : public Network {
 public:
  explicit Member(std::shared_ptr<MemoryMedium> medium) : medium_(std::move(medium)) {}

  std::unique_ptr<Transfer> fetch(const HttpRequest& request, Transfer::Events events) override {
    auto transfer = std::make_unique<MemoryTransfer>();
    transfer->inbox = std::make_shared<Inbox<Transfer::Events>>(medium_);
    transfer->inbox->events = std::move(events);
    visit<Transfer::Events>(
        request.url, *transfer->inbox, [request](MemoryHost& host, const auto& asker) {
          host.onRequest(make<HttpExchange>(request.method(), request.url, request.headers,
                                            request.body.bytes, replyTo(asker, host.network)));
        });
    return transfer;
  }

  std::shared_ptr<Link> connect(const Text& url, const HttpHeaders&) override {
    const bool isStream = url.starts_with("tcp:");
    auto link = std::make_shared<MemoryLink>(medium_, *this, isStream);
    visit<Link::Events>(
        url, *link->inbox,
        [medium = medium_, near = std::weak_ptr(link), isStream](MemoryHost& host, auto& box) {
          // Created while the step runs in the host's world, so the inbox of the far end delivers
          // there.
          const auto far = std::make_shared<MemoryLink>(medium, host.network, isStream);
          far->other = box;
          // The near link still exists here: visit() enters only while its inbox is alive, and the
          // link is what keeps that alive.
          near.lock()->other = far->inbox;
          // Told before the handler runs, so that anything the handler sends at once arrives after
          // the opening.
          box->tell([](const Link::Events& events) { events.opened(); });
          host.onLink(far);
        });
    return link;
  }

  std::unique_ptr<Port> accept(std::int32_t port, Protocol protocol, LinkHandler handler) override {
    const char* scheme = protocol == Protocol::Tcp ? "tcp" : "ws";
    return open(port, {World::current(), *this, scheme, std::move(handler), {}});
  }
  std::unique_ptr<Port> acceptHttp(std::int32_t port, HttpHandler handler) override {
    return open(port, {World::current(), *this, "http", {}, std::move(handler)});
  }

 private:
  template <class Events>
  using Enter = std::function<void(MemoryHost&, const std::shared_ptr<Inbox<Events>>&)>;

  template <class Events>
  void visit(const Text& url, Inbox<Events>& guest, Enter<Events> enter) {
    const auto host = medium_->find(splitUrl(url));
    if (!host || medium_->happens(medium_->conditions.refused)) return guest.tellEnd(REFUSED);
    // A request lost on its way gets no refusal either: the guest hears nothing at all.
    if (medium_->happens(medium_->conditions.lost)) return;
    // Both sides may disappear during the delay. A guest that is gone needs no answer, while a
    // port closed meanwhile counts as refused.
    const auto arrive = [to = std::weak_ptr(host), from = guest.weak_from_this(), enter] {
      const auto inbox = from.lock();
      if (!inbox) return;
      const auto there = to.lock();
      if (!there) return inbox->tellEnd(REFUSED);
      enter(*there, inbox);
    };
    medium_->deliver(medium_->arrival(), host->world, arrive);
  }

  static HttpExchange::Reply replyTo(const std::weak_ptr<Inbox<Transfer::Events>>& asker,
                                     Network& from) {
    return [asker, &from](const HttpAnswer* answer) {
      const auto inbox = asker.lock();
      if (!inbox || !from.online()) return;
      if (answer == nullptr) return inbox->tellEnd(UNANSWERED);
      // Copies the answer, because the message is delivered later, when the handler's own may be
      // gone.
      inbox->tell([answer = *answer](const Transfer::Events& events) {
        events.begun(answer.status, answer.headers);
      });
      if (!answer->body.empty()) {
        inbox->tell([body = answer->body](const Transfer::Events& to) { to.arrived(body); });
      }
      inbox->tellEnd(nullptr);
    };
  }

  std::unique_ptr<Port> open(std::int32_t port, MemoryHost host) {
    if (port == 0) {
      port = FIRST_FREE_PORT;
      while (!medium_->ports[port].expired()) ++port;
    }
    auto& place = medium_->ports[port];
    if (!place.expired()) throw Error("Port " + std::to_string(port) + " is taken");
    auto owner = std::make_shared<MemoryHost>(std::move(host));
    place = owner;
    return std::make_unique<MemoryPort>(port, std::move(owner));
  }

  std::shared_ptr<MemoryMedium> medium_;
};

}  // namespace

struct MemoryNetwork::Shared {
  std::shared_ptr<MemoryMedium> medium;
  std::vector<std::unique_ptr<Network>> members;
};

MemoryNetwork::MemoryNetwork(Clock& clock, std::uint64_t seed)
    : shared_(std::make_unique<Shared>()) {
  shared_->medium = std::make_shared<MemoryMedium>(clock, seed);
}

MemoryNetwork::~MemoryNetwork() = default;

Network& MemoryNetwork::join() {
  // Members are held by pointer, so the returned reference stays valid when the vector grows, for
  // as long as the MemoryNetwork exists.
  return *shared_->members.emplace_back(std::make_unique<Member>(shared_->medium));
}

std::int64_t MemoryNetwork::lastArrival() const {
  return shared_->medium->lastArrival;
}

void MemoryNetwork::slowDown(const World& world, std::int64_t delay) {
  // Replaces an earlier delay instead of adding to it, and leaves messages already under way at
  // their time.
  shared_->medium->extraDelays[&world] = delay;
}

void MemoryNetwork::setConditions(const Conditions& conditions) {
  shared_->medium->conditions = conditions;
}

}  // namespace bg
