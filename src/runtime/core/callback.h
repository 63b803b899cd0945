#pragma once

#include "runtime/core/error.h"
#include "runtime/core/object.h"

#include <cstddef>
#include <memory>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace bg {

namespace detail {

[[noreturn]] void wrongClass(const std::type_info& wanted, const std::type_info& given);

/// Converts an argument for the callee: a handler may take a derived event class.
template <class Wanted, class Given>
Wanted pass(Given&& given) {
  if constexpr (std::is_convertible_v<Given, Wanted>) {
    return std::forward<Given>(given);
  } else {
    auto* derived = dynamic_cast<std::remove_reference_t<Wanted>*>(&given);
    if (derived == nullptr) wrongClass(typeid(Wanted), typeid(given));
    return *derived;
  }
}

template <class... Params, class Function, class Arguments, std::size_t... I>
void callWith(const Function& function, Arguments& given, std::index_sequence<I...>) {
  function(pass<Params>(std::get<I>(given))...);
}

}  // namespace detail

/// A stored function: an object and its method, or an owner and a lambda. It holds the object
/// weakly, keeps it alive during the call, and does nothing once the object is destroyed. The
/// callee may take fewer arguments than are passed.
///
///     timer.listen(Timer::TICK, {this, &Clock::tick});
///
/// Two callbacks with the same object and method are equal; a lambda equals only its own copies.
template <class... Args>
class Callback {
 public:
  Callback() noexcept = default;
  Callback(std::nullptr_t) noexcept {}

  template <class Owner, class Class, class Result, class... Params>
  requires std::derived_from<Owner, Class> Callback(Owner* owner,
                                                    Result (Class::*method)(Params...))
      : owner_(owner),
        body_(std::make_shared<MethodBody<Class, Result, Params...>>(owner, method)) {}

  template <class Owner, class Class, class Result, class... Params>
  requires std::derived_from<Owner, Class> Callback(const Ref<Owner>& owner,
                                                    Result (Class::*method)(Params...))
      : Callback(owner.get(), method) {}

  template <class Owner, class Function>
  requires std::is_class_v<Function> Callback(Owner* owner, Function function)
      : owner_(owner), body_(std::make_shared<FunctionBody<Function>>(std::move(function))) {}

  template <class Owner, class Function>
  requires std::is_class_v<Function> Callback(const Ref<Owner>& owner, Function function)
      : Callback(owner.get(), std::move(function)) {}

  /// Whether a function is set; its object may be destroyed.
  explicit operator bool() const noexcept { return body_ != nullptr; }
  /// Whether a call would do nothing.
  bool dead() const noexcept { return body_ == nullptr || owner_.gone(); }
  bool belongsTo(const Object* owner) const { return owner_.lock() == owner; }

  void operator()(Args... args) const {
    const Ref<Object> owner = owner_.lock();
    if (!owner) return;
    const auto body = body_;
    body->call(std::tuple<Args...>(std::forward<Args>(args)...));
  }

  friend bool operator==(const Callback& one, const Callback& other) {
    if (one.body_ == other.body_) return true;
    return one.body_ && other.body_ && one.owner_.same(other.owner_) &&
           one.body_->same(*other.body_);
  }

 private:
  struct Body {
    virtual ~Body() = default;
    virtual void call(std::tuple<Args...> args) = 0;
    virtual bool same(const Body&) const { return false; }
  };

  template <class Class, class Result, class... Params>
  struct MethodBody final : Body {
    using Method = Result (Class::*)(Params...);
    MethodBody(Class* object, Method method) : object_(object), method_(method) {}
    void call(std::tuple<Args...> args) override {
      const auto function = [this](auto&&... given) {
        (object_->*method_)(std::forward<decltype(given)>(given)...);
      };
      detail::callWith<Params...>(function, args, std::index_sequence_for<Params...>());
    }
    bool same(const Body& other) const override {
      const auto* method = dynamic_cast<const MethodBody*>(&other);
      return method != nullptr && method->method_ == method_;
    }
    Class* object_;
    Method method_;
  };

  template <class Function>
  struct FunctionBody final : Body {
    explicit FunctionBody(Function function) : function_(std::move(function)) {}
    void call(std::tuple<Args...> args) override {
      if constexpr (std::is_invocable_v<Function&, Args...>) {
        std::apply(function_, std::move(args));
      } else {
        callDeclared(&Function::operator(), args);
      }
    }
    template <class Result, class Class, class... Params>
    void callDeclared(Result (Class::*)(Params...) const, std::tuple<Args...>& args) {
      detail::callWith<Params...>(function_, args, std::index_sequence_for<Params...>());
    }
    Function function_;
  };

  Weak<Object> owner_;
  std::shared_ptr<Body> body_;
};

}  // namespace bg
