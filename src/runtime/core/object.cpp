#include "runtime/core/object.h"

#include "runtime/core/census.h"
#include "runtime/core/error.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace bg {

namespace {

/// The count of the object under construction, for its Object constructor to take.
thread_local detail::Count* building = nullptr;

/// The strong count during a destructor, so that temporary references cannot destroy it twice.
constexpr std::uint32_t DYING = 1u << 30;

}  // namespace

namespace detail {

void Count::destroy() noexcept {
  strong = DYING;
  Census::noteDestroyed(object);
  std::exchange(object, nullptr)->~Object();
  if (strong != DYING) std::abort();  // a reference taken in a destructor outlives its object
  releaseWeak();
}

void Count::deallocate() noexcept {
  ::operator delete(this);
}

Site::Site(std::size_t size) : count_(new (::operator new(sizeof(Count) + size)) Count) {
  outer_ = std::exchange(building, count_);
}

Site::~Site() {
  building = outer_;
  if (count_ != nullptr) count_->releaseWeak();
}

Count* Site::finish(Object* object) {
  count_->object = object;
  Census::noteMade(object);
  return std::exchange(count_, nullptr);
}

Count* countOf(const Object* object) noexcept {
  return object->count_;
}

void callCreated(Object& object) {
  object.created();
}

void nullReference(const std::type_info& type) {
  throw Error("Null reference to " + classNameOf(type));
}

}  // namespace detail

std::string classNameOf(const std::type_info& type) {
  const std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  const std::string full = name ? name.get() : type.name();
  const std::size_t start = full.substr(0, full.find('<')).rfind("::");
  return start == full.npos ? full : full.substr(start + 2);
}

Object::Object() : count_(std::exchange(building, nullptr)) {
  if (count_ == nullptr) throw Error("Objects are made by make<T>()");
  count_->object = this;
}

}  // namespace bg
