/*
 * Delays the traffic of another network in both directions, using alarms on the world's clock. A
 * Wire joins the user's callbacks (near) to the real transfer or link (far): send() queues steps
 * towards the far side, hear() queues news back, and each direction keeps its own time line. The
 * user holds a small wrapper whose destructor cuts the near side off. Wires also share a count of
 * those that still wait for an answer, which awaits() reports.
 */
#include "runtime/network/slow_network.h"

#include "runtime/network/http.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <functional>

namespace bg {

/// A Transfer or a Link of the other network, and who hears it. It lives until all that was sent
/// has left.
template <class Kind>
class SlowNetwork::Wire final : public Object {
 public:
  using Events = typename Kind::Events;

  explicit Wire(SlowNetwork& network) : network_(network) {}
  ~Wire() override { await(false); }

  Events near;
  std::shared_ptr<Kind> far;

  void send(const std::function<void()>& step) {
    passAt(sent_, [this, step] {
      // Set when the step runs, not when it is queued, so a message that is still on its way does
      // not count as awaiting an answer.
      await(true);
      step();
    });
  }
  void hear(const std::function<void(const Events&)>& news) {
    // The callbacks are looked up on delivery, so news that is still under way when the user lets
    // go finds them cleared. The copy keeps them intact if a callback clears near while it runs.
    passAt(heard_, [this, news] { news(Events(near)); });
  }
  void hearData(const Bytes& data) {
    hear([data](const Events& to) { to.arrived(data); });
  }
  void hearEnd(const Text& failure) {
    // The wait is over as soon as the far side ends, though the user hears of it after the delay.
    await(false);
    hear([failure](const Events& to) { to.ended(failure); });
  }
  void await(bool answer) {
    // Adds the change of this wire's flag: 1 from false to true, -1 back, and 0 when repeated. A
    // wire thus counts once however much it sends.
    network_.awaited_ += static_cast<int>(answer) - static_cast<int>(awaits_);
    awaits_ = answer;
  }

 private:
  void passAt(std::int64_t& last, const std::function<void()>& step) {
    const Delay& delay = network_.delay_;
    // The 1 makes the longest delay possible: for 100 to 300 ms it draws below 201, and 0 to 200
    // is added to 100.
    const std::int32_t drawn = network_.random_.below(delay.longest - delay.shortest + 1);
    // Never earlier than the step before it in this direction. If that one is due at 500 and this
    // one would be due at 450, it waits until 500.
    last = std::max(last, World::now() + delay.shortest + drawn);
    World& world = World::current();
    // The reference keeps the wire alive until the step has run, so steps may capture it as a bare
    // pointer.
    world.clock().wakeAt(last, world, [self = Ref<Wire>(this), step] { step(); });
  }

  SlowNetwork& network_;
  std::int64_t sent_ = 0;
  std::int64_t heard_ = 0;
  bool awaits_ = false;
};

std::unique_ptr<Network::Transfer> SlowNetwork::fetch(const HttpRequest& request,
                                                      Transfer::Events events) {
  using Request = Wire<Transfer>;
  struct SlowTransfer final : Transfer {
    explicit SlowTransfer(const Ref<Request>& itsWire) : wire(itsWire) {}
    ~SlowTransfer() override {
      wire->near = {};
      // A cancelled request is released at once, without the delay that closing a link has.
      wire->far.reset();
      wire->await(false);
    }
    Ref<Request> wire;
  };
  const auto made = make<Request>(*this);
  made->near = std::move(events);
  made->send([this, wire = made.get(), request] {
    // The destructor of SlowTransfer has cleared near, so the request is never made. The wait that
    // send() has just set must be undone.
    if (!wire->near.ended) return wire->await(false);  // it was cancelled
    const auto begun = [wire](std::int32_t status, const HttpHeaders& headers) {
      wire->hear([status, headers](const Transfer::Events& to) { to.begun(status, headers); });
    };
    wire->far = network_.fetch(request, {.begun = {wire, begun},
                                         .arrived = {wire, &Request::hearData},
                                         .ended = {wire, &Request::hearEnd}});
  });
  return std::make_unique<SlowTransfer>(made);
}

std::shared_ptr<Network::Link> SlowNetwork::connect(const Text& url, const HttpHeaders& headers) {
  using Connection = Wire<Link>;
  struct SlowLink final : Link {
    explicit SlowLink(const Ref<Connection>& itsWire) : wire(itsWire) {}
    ~SlowLink() override {
      wire->near = {};
      // Uses the same time line as the data. The queued step holds the wire, which therefore
      // outlives this link.
      wire->send([end = wire.get()] {  // after all that was sent
        end->far.reset();
        end->await(false);
      });
    }
    void listen(Events events) override { wire->near = std::move(events); }
    void send(const Bytes& data, bool isText) override {
      // Copied because it leaves later. The connecting step was queued first, and it is what sets
      // far.
      wire->send([to = wire.get(), data = data.copy(), isText] { to->far->send(data, isText); });
    }
    Ref<Connection> wire;
  };
  const auto made = make<Connection>(*this);
  made->send([this, wire = made.get(), url, headers] {
    const auto opened = [wire] {
      wire->await(false);
      wire->hear([](const Link::Events& to) { to.opened(); });
    };
    const auto arrived = [wire](const Bytes& data) {
      wire->await(false);
      wire->hearData(data);
    };
    wire->far = network_.connect(url, headers);
    wire->far->listen({.opened = {wire, opened},
                       .arrived = {wire, arrived},
                       .ended = {wire, &Connection::hearEnd}});
  });
  return std::make_shared<SlowLink>(made);
}

std::unique_ptr<Network::Port> SlowNetwork::accept(std::int32_t port, Protocol protocol,
                                                   LinkHandler handler) {
  // Accepted links are handed on unwrapped, so this class adds no delay to them.
  return network_.accept(port, protocol, std::move(handler));
}

std::unique_ptr<Network::Port> SlowNetwork::acceptHttp(std::int32_t port, HttpHandler handler) {
  return network_.acceptHttp(port, std::move(handler));
}

}  // namespace bg
