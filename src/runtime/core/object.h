#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <new>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace bg {

class Object;
template <class T>
class Ref;

namespace detail {

/// The reference counts. They precede the object in memory, so that a constructor can already hand
/// out references to itself.
struct alignas(std::max_align_t) Count {
  std::uint32_t strong = 1;
  std::uint32_t weak = 1;  ///< all strong references together hold one
  Object* object = nullptr;

  void hold() noexcept { ++strong; }
  void release() noexcept {
    if (--strong == 0) destroy();
  }
  void releaseWeak() noexcept {
    if (--weak == 0) deallocate();
  }
  void destroy() noexcept;
  void deallocate() noexcept;
};

/// Owns an object's memory while make() constructs it.
class Site {
 public:
  explicit Site(std::size_t size);
  ~Site();
  Site(const Site&) = delete;
  Site& operator=(const Site&) = delete;

  void* memory() const { return count_ + 1; }
  Count* finish(Object* object);

 private:
  Count* count_;
  Count* outer_;
};

Count* countOf(const Object* object) noexcept;
void callCreated(Object& object);
[[noreturn]] void nullReference(const std::type_info& type);

}  // namespace detail

/// The name of a class as it stands in the code, without its namespace.
std::string classNameOf(const std::type_info& type);

/// The base of all reference-counted objects: created by make<T>(), kept alive by Ref<T>.
class Object {
 public:
  virtual ~Object() { count_->object = nullptr; }
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

 protected:
  Object();
  /// Called right after the constructor, when virtual calls are safe.
  virtual void created() {}

 private:
  friend detail::Count* detail::countOf(const Object*) noexcept;
  friend void detail::callCreated(Object&);
  detail::Count* count_;
};

/// A shared handle, or null. Using a null one throws an Error.
template <class T>
class Ref {
 public:
  Ref() noexcept = default;
  Ref(std::nullptr_t) noexcept {}
  Ref(T* object) noexcept : object_(object) {
    if (object == nullptr) return;
    if constexpr (std::is_base_of_v<Object, std::remove_const_t<T>>) {
      count_ = detail::countOf(object);
    } else {
      count_ = detail::countOf(dynamic_cast<const Object*>(object));
    }
    count_->hold();
  }
  Ref(const Ref& other) noexcept : Ref(other.object_, other.count_) {}
  Ref(Ref&& other) noexcept
      : object_(std::exchange(other.object_, nullptr)),
        count_(std::exchange(other.count_, nullptr)) {}
  template <class Other>
  requires std::convertible_to<Other*, T*> Ref(const Ref<Other>& other)
  noexcept : Ref(other.object_, other.count_) {}
  ~Ref() {
    if (count_ != nullptr) count_->release();
  }
  Ref& operator=(Ref other) noexcept {
    std::swap(object_, other.object_);
    std::swap(count_, other.count_);
    return *this;
  }

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (object_ == nullptr) detail::nullReference(typeid(T));
    return *object_;
  }
  T* get() const noexcept { return object_; }
  explicit operator bool() const noexcept { return object_ != nullptr; }

  /// A dynamic cast; null when the object is no Other.
  template <class Other>
  Ref<Other> as() const {
    return Ref<Other>(dynamic_cast<Other*>(object_), count_);
  }
  template <class Other>
  bool is() const {
    return dynamic_cast<const Other*>(object_) != nullptr;
  }

  template <class Other>
  friend bool operator==(const Ref& one, const Ref<Other>& other) {
    return one.get() == other.get();
  }
  friend bool operator==(const Ref& one, const T* other) { return one.object_ == other; }
  friend bool operator==(const Ref& one, std::nullptr_t) { return one.object_ == nullptr; }

 private:
  template <class>
  friend class Ref;
  template <class>
  friend class Weak;
  template <class Made, class... Args>
  friend Ref<Made> make(Args&&... args);

  Ref(T* object, detail::Count* count) noexcept
      : object_(object), count_(object == nullptr ? nullptr : count) {
    if (count_ != nullptr) count_->hold();
  }

  T* object_ = nullptr;
  detail::Count* count_ = nullptr;
};

/// A weak reference: it does not keep the object alive.
template <class T>
class Weak {
 public:
  Weak() noexcept = default;
  Weak(std::nullptr_t) noexcept {}
  Weak(T* object) noexcept : Weak(Ref<T>(object)) {}
  template <class Other>
  requires std::convertible_to<Other*, T*> Weak(const Ref<Other>& ref)
  noexcept : object_(ref.object_), count_(ref.count_) {
    if (count_ != nullptr) ++count_->weak;
  }
  Weak(const Weak& other) noexcept : object_(other.object_), count_(other.count_) {
    if (count_ != nullptr) ++count_->weak;
  }
  Weak(Weak&& other) noexcept
      : object_(std::exchange(other.object_, nullptr)),
        count_(std::exchange(other.count_, nullptr)) {}
  ~Weak() {
    if (count_ != nullptr) count_->releaseWeak();
  }
  Weak& operator=(Weak other) noexcept {
    std::swap(object_, other.object_);
    std::swap(count_, other.count_);
    return *this;
  }

  /// The object, or null once it is destroyed.
  Ref<T> lock() const noexcept {
    return count_ != nullptr && count_->object != nullptr ? Ref<T>(object_, count_) : Ref<T>();
  }
  bool gone() const noexcept { return count_ == nullptr || count_->object == nullptr; }
  /// Whether both refer to the same object, alive or not.
  bool same(const Weak& other) const noexcept { return count_ == other.count_; }

 private:
  T* object_ = nullptr;
  detail::Count* count_ = nullptr;
};

/// Creates a reference-counted object.
template <class T, class... Args>
Ref<T> make(Args&&... args) {
  static_assert(alignof(T) <= alignof(detail::Count));
  Ref<T> made;
  {
    detail::Site site(sizeof(T));
    T* object = new (site.memory()) T(std::forward<Args>(args)...);
    made.object_ = object;
    made.count_ = site.finish(object);
  }
  detail::callCreated(*made);
  return made;
}

}  // namespace bg

template <class T>
struct std::hash<bg::Ref<T>> {
  std::size_t operator()(const bg::Ref<T>& ref) const noexcept {
    return std::hash<T*>()(ref.get());
  }
};
