#include "runtime/inject/inject.h"

#include "tests/world_test.h"

namespace bg {
namespace {

class Journal : public Object {
 public:
  std::vector<std::string> lines;
};

class Network : public Object {
 public:
  bool connected() const { return connected_; }
  void setConnected(bool connected) { connected_ = connected; }

 private:
  bool connected_ = true;
};
class MobileNetwork : public Network {};

class Greeter : public Object, public Injected {
 public:
  explicit Greeter(std::string name) : name_(std::move(name)) {}

  void postConstruct() override {
    const bool online = network_->connected();
    journal_->lines.push_back(name_ + (online ? " online" : " offline"));
    dispatcher_->listen("ping", {this, &Greeter::pinged});
  }
  void preDestroy() override { journal_->lines.push_back(name_ + " leaves"); }

 private:
  void pinged() { journal_->lines.push_back(name_ + " hears"); }

  Inject<EventDispatcher> dispatcher_;
  Inject<Network> network_{"Network"};
  Inject<Journal> journal_;
  std::string name_;
};

class InjectTest : public WorldTest {};

TEST_F(InjectTest, WiresComponentsInTheOrderOfTheirRegistration) {
  const auto journal = make<Journal>();
  const auto network = make<MobileNetwork>();
  const Inject<Network> early{"Network"};
  EXPECT_FALSE(early);
  EXPECT_THROW(early->connected(), Error);
  world().components().start({{make<Greeter>("Ann")},
                              {make<Network>()},
                              {network, "Network"},
                              {make<Greeter>("Ben")},
                              {journal}});
  EXPECT_EQ(early.get(), network);
  network->setConnected(false);
  world().components().start({{make<Greeter>("Cid")}});
  Inject<EventDispatcher>()->dispatch(Event("ping"));
  world().components().close();
  EXPECT_EQ(journal->lines, (std::vector<std::string>{"Ann online", "Ben online", "Cid offline",
                                                      "Ann hears", "Ben hears", "Cid hears",
                                                      "Cid leaves", "Ben leaves", "Ann leaves"}));
}

}  // namespace
}  // namespace bg
