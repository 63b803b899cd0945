/*
 * Keeps a world's open network tasks in a list and fails them when the network goes away. A
 * NetworkTask enters the list in begin() and leaves it in end(). Network::drop() walks the list: a
 * task hangs up at once, but reports its failure later, from an alarm on the world's clock. A task
 * has a single alarm for time-outs and for failures, so setting one replaces the other.
 */
#include "runtime/network/network.h"

#include "runtime/device/device.h"
#include "runtime/network/http.h"
#include "runtime/world/world.h"

#include <strings.h>

#include <algorithm>
#include <utility>

namespace bg {

namespace {

/// The network of a world that was given none.
class NoNetwork final : public Network {
 public:
  NoNetwork() : Network(false) {}

  std::unique_ptr<Transfer> fetch(const HttpRequest&, Transfer::Events) override { refuse(); }
  std::shared_ptr<Link> connect(const Text&, const HttpHeaders&) override { refuse(); }
  std::unique_ptr<Port> accept(std::int32_t, Protocol, LinkHandler) override { refuse(); }
  std::unique_ptr<Port> acceptHttp(std::int32_t, HttpHandler) override { refuse(); }

 private:
  // Being noreturn, it lets the overrides above do without a return value.
  [[noreturn]] static void refuse() { throw Error("This world was given no network"); }
};

const PerWorld<NoNetwork> noNetwork{};

}  // namespace

Network& World::network() {
  return setup_.network != nullptr ? *setup_.network : *noNetwork;
}

Text HttpHeaders::find(const std::string& name) const {
  const auto found = std::find_if(begin(), end(), [&](const auto& header) {
    return strcasecmp(header.first.c_str(), name.c_str()) == 0;
  });
  // With a repeated header the first one wins.
  return found == end() ? Text() : found->second;
}

Network::~Network() {
  // Listed tasks may outlive the network. With the pointer cleared, their end() leaves the list
  // alone.
  for (NetworkTask* task : tasks_) task->network_ = nullptr;
}

void Network::setOnline(bool online) {
  const bool wasOnline = std::exchange(online_, online);
  if (!online) drop();
  if (online != wasOnline) {
    World::current().device().dispatch(DeviceEvent(DeviceEvent::NETWORK_CHANGE));
  }
}

void Network::drop() {
  // The list keeps its entries here: a task is taken out by end(), which runs later, from the
  // alarm.
  for (NetworkTask* task : tasks_) task->drop("The connection was lost");
}

bool Network::awaits() const {
  return std::any_of(tasks_.begin(), tasks_.end(),
                     [](const NetworkTask* task) { return task->awaits(); });
}

NetworkTask::NetworkTask()
    : world_(World::current()), clock_(world_.clock()), network_(&world_.network()) {}

NetworkTask::~NetworkTask() {
  end();
}

bool NetworkTask::begin() {
  open_ = true;
  network_->tasks_.push_back(this);
  // The task stays listed, and its alarm is due after 0 ms, so the caller returns before failed()
  // is called.
  if (!network_->online()) drop("There is no network");
  return network_->online();
}

void NetworkTask::end() {
  expectNothing();
  open_ = false;
  if (network_ != nullptr) std::erase(network_->tasks_, this);
}

void NetworkTask::expectWithin(std::int64_t milliseconds) {
  failIn(milliseconds, "Nothing has come for too long");
}

void NetworkTask::expectNothing() {
  if (alarm_) clock_.cancel(*alarm_);
  alarm_.reset();
}

void NetworkTask::drop(const char* why) {
  hangUp();
  failIn(0, why);
}

void NetworkTask::failIn(std::int64_t milliseconds, const char* why) {
  expectNothing();
  // The alarm holds a bare this, which is sound because the destructor cancels it through end().
  // The text is kept as a pointer too, so it must outlive the alarm; the callers here pass
  // literals.
  alarm_ = clock_.wakeAt(clock_.now() + milliseconds, world_, [this, why] {
    // Keeps the task alive through failed(), whose listeners may release the last other reference.
    const Ref<NetworkTask> self(this);
    end();
    failed(why);
  });
}

}  // namespace bg
