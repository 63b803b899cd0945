/*
 * Checks the lifetime of counted objects and of the callbacks bound to them. Node raises a counter
 * owned by the test when it is built and lowers it when it dies, so the counter shows leaks and
 * early deaths alike. The callback tests build on this to check that a running method keeps its
 * object, which callbacks are equal, and how arguments are matched.
 */
#include "runtime/core/object.h"

#include "runtime/core/callback.h"
#include "tests/support/error_of.h"

#include <gtest/gtest.h>

namespace bg {
namespace {

class Node : public Object {
 public:
  // Takes a weak reference to itself while still under construction, which must be equal to the
  // later strong ones.
  explicit Node(int* alive) : alive_(alive), self_(this) { ++*alive_; }
  ~Node() override { --*alive_; }
  void created() override { name = "made"; }

  void hit(int by) { hits += by; }
  // Gives up the reference in the test's hands and then writes to a member. This is valid only
  // because the running callback still holds the object.
  void drop() {
    holder->reset();
    ++hits;
  }

  std::string name;
  int hits = 0;
  std::optional<Ref<Node>>* holder = nullptr;
  Weak<Node> seenInConstructor() const { return self_; }

 private:
  int* alive_;
  Weak<Node> self_;
};

class Throwing : public Node {
 public:
  // Node's constructor has finished by now, so its destructor runs and the counter returns to 0,
  // although a weak reference to the object was already made.
  explicit Throwing(int* alive) : Node(alive) { throw Error("no"); }
};

TEST(Object, LivesAsLongAsItIsHeldAndCanBeSeenFromItsConstructor) {
  int alive = 0;
  Weak<Node> weak;
  {
    const Ref<Object> object = make<Node>(&alive);
    const Ref<Node> node = object.as<Node>();
    EXPECT_EQ(node->name, "made");
    EXPECT_EQ(node->seenInConstructor().lock(), node);
    weak = node;
  }
  EXPECT_EQ(alive, 0);
  EXPECT_TRUE(weak.gone());
  EXPECT_THROW(make<Throwing>(&alive), Error);
  EXPECT_EQ(alive, 0);
  EXPECT_THROW(Ref<Node>()->hit(1), Error);
}

TEST(Callback, KeepsItsObjectWhileItRunsAndIsSilentAfterwards) {
  int alive = 0;
  std::optional<Ref<Node>> node = make<Node>(&alive);
  (*node)->holder = &node;
  // The callback does not keep the node alive between calls: after drop() has run, the node is
  // gone and a second call does nothing.
  const Callback<> drop{*node, &Node::drop};
  drop();
  EXPECT_EQ(alive, 0);
  EXPECT_TRUE(drop.dead());
  drop();
}

TEST(Callback, EqualsByObjectAndMethod) {
  int alive = 0;
  const auto one = make<Node>(&alive);
  const auto other = make<Node>(&alive);
  const Callback<int> hit{one, &Node::hit};
  EXPECT_TRUE(hit == (Callback<int>{one, &Node::hit}));
  EXPECT_FALSE(hit == (Callback<int>{other, &Node::hit}));

  // Lambdas cannot be compared, so a copy equals its source but not a callback built from
  // something else.
  const Callback<int> lambda{one, [&](int by) { one->hits += 10 * by; }};
  const Callback<int> copy = lambda;
  EXPECT_TRUE(copy == lambda);
  EXPECT_FALSE(hit == lambda);
  copy(2);
  // A handler may take fewer arguments than it is given. The lambda adds 10 * 2 and this one adds
  // 1, which makes 21.
  const Callback<int> fewer{one, [&] { ++one->hits; }};
  fewer(5);
  EXPECT_EQ(one->hits, 21);
}

TEST(Callback, TellsWhichClassItTakesWhenItGetsAnother) {
  int alive = 0;
  const auto node = make<Node>(&alive);
  const Callback<Object&> callback{node, [](const Throwing&) {}};
  EXPECT_EQ(errorOf([&] { callback(*node); }), "A handler that takes Throwing got Node");
}

}  // namespace
}  // namespace bg
