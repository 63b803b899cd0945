/*
 * Checks how components find each other through Inject members and when their life-cycle methods
 * run. The test components write to a shared journal, whose lines give the order of the calls. One
 * test registers components with the world directly; the other has a popup wired by its coming
 * onto the stage, with a mediator that hears of it.
 */
#include "runtime/inject/inject.h"

#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class Journal : public Object {
 public:
  std::vector<std::string> lines;
};

class NetworkWatch : public Object {
 public:
  bool connected() const { return connected_; }
  void setConnected(bool connected) { connected_ = connected; }

 private:
  bool connected_ = true;
};
class MobileNetworkWatch : public NetworkWatch {};

class Greeter : public Object, public Injected {
 public:
  explicit Greeter(std::string name) : name_(std::move(name)) {}

  // Runs once the injected members can be used, which they need not be in the constructor.
  void postConstruct() override {
    const bool online = network_->connected();
    journal_->lines.push_back(name_ + (online ? " online" : " offline"));
    dispatcher_->listen("ping", {this, &Greeter::pinged});
  }
  void preDestroy() override { journal_->lines.push_back(name_ + " leaves"); }

 private:
  void pinged() { journal_->lines.push_back(name_ + " hears"); }

  Inject<EventDispatcher> dispatcher_;
  Inject<NetworkWatch> network_{"Network"};
  Inject<Journal> journal_;
  std::string name_;
};

class Popup : public Container, public Injected {
 public:
  void postConstruct() override { journal_->lines.push_back("popup ready"); }
  void preDestroy() override { journal_->lines.push_back("popup done"); }

 private:
  Inject<Journal> journal_;
};

class PopupMediator : public Object, public Injected {
 public:
  void postConstruct() override {
    // The parameter type of the two methods selects the objects that are reported, here Popup.
    World::current().components().mediate(this, &PopupMediator::added, &PopupMediator::removed);
  }

 private:
  void added(Popup& popup) { journal_->lines.push_back("added " + popup.name()); }
  void removed(Popup& popup) { journal_->lines.push_back("removed " + popup.name()); }

  Inject<Journal> journal_;
};

class InjectTest : public WorldTest {};

TEST_F(InjectTest, WiresComponentsInTheOrderOfTheirRegistration) {
  const auto journal = make<Journal>();
  const auto network = make<MobileNetworkWatch>();
  // Stays empty until a component is registered under that name, and using it before then throws.
  // The same object finds its component after start().
  const Inject<NetworkWatch> early{"Network"};
  EXPECT_FALSE(early);
  EXPECT_THROW(early->connected(), Error);
  // Ann uses a network and a journal that stand after her in the list, so the whole list is
  // registered before the first postConstruct(). The unnamed NetworkWatch must not answer for
  // "Network".
  world().components().start({{make<Greeter>("Ann")},
                              {make<NetworkWatch>()},
                              {network, "Network"},
                              {make<Greeter>("Ben")},
                              {journal}});
  EXPECT_EQ(early.get(), network);
  network->setConnected(false);
  world().components().start({{make<Greeter>("Cid")}});
  Inject<EventDispatcher>()->dispatch(Event("ping"));
  world().components().close();
  // Cid starts after the network went down. Closing runs backwards, so a component leaves before
  // those registered ahead of it.
  EXPECT_EQ(journal->lines, (std::vector<std::string>{"Ann online", "Ben online", "Cid offline",
                                                      "Ann hears", "Ben hears", "Cid hears",
                                                      "Cid leaves", "Ben leaves", "Ann leaves"}));
}

TEST_F(InjectTest, WiresWhatComesOntoTheDisplayBeforeTheCallReturns) {
  const auto journal = make<Journal>();
  world().components().start({{journal}, {make<PopupMediator>()}});
  const auto popup = make<Popup>();
  popup->setName("store");
  const auto layer = make<Container>();
  layer->add(popup);
  EXPECT_TRUE(journal->lines.empty());
  world().stage().add(layer);
  EXPECT_EQ(journal->lines, (std::vector<std::string>{"popup ready", "added store"}));
  journal->lines.clear();
  // Leaving mirrors arriving: the mediator hears of the popup before its preDestroy(), as it was
  // told after its postConstruct().
  layer->remove(popup);
  EXPECT_EQ(journal->lines, (std::vector<std::string>{"removed store", "popup done"}));
  layer->add(popup);
  EXPECT_EQ(journal->lines.size(), 4u);
}

}  // namespace
}  // namespace bg
