#pragma once

#include "runtime/core/macros.h"
#include "runtime/data/value.h"

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

namespace bg {

/// The run-time description of an enumeration.
struct EnumType {
  std::string_view name;
  std::span<const std::string_view> names;

  /// The member of that name; null when there is none.
  EnumMember find(std::string_view member) const;
};

/// Base of the classes that ENUMERATION makes: one of the members, or null.
///
///     ENUMERATION(EnumPlayType, ReviewMatch, TurnBased, MultiPlayer)
///     EnumPlayType type = EnumPlayType::TurnBased;
template <class Self>
class Enumeration {
 public:
  constexpr Enumeration() noexcept = default;
  constexpr Enumeration(std::nullptr_t) noexcept {}

  constexpr bool isNull() const noexcept { return ordinal_ < 0; }
  constexpr std::int32_t ordinal() const noexcept { return ordinal_; }
  std::string_view name() const { return member().name(); }
  EnumMember member() const {
    return isNull() ? EnumMember{} : EnumMember{&Self::enumType(), ordinal_};
  }

  static std::int32_t count() { return static_cast<std::int32_t>(Self::enumType().names.size()); }
  /// The member of that name; null when there is none.
  static Self byName(std::string_view name) { return at(Self::enumType().find(name).ordinal); }
  /// The member with that ordinal; null when there is none.
  static Self at(std::int32_t ordinal) {
    Self self;
    self.ordinal_ = ordinal < count() ? ordinal : -1;
    return self;
  }

  friend constexpr bool operator==(const Self& one, const Self& other) noexcept {
    return one.ordinal_ == other.ordinal_;
  }

 protected:
  std::int32_t ordinal_ = -1;
};

template <class T>
requires std::derived_from<T, Enumeration<T>>
struct Conversion<T> {
  static constexpr const char* NAME = "enumeration";
  static Value toValue(const T& item) { return item.member(); }
  static T fromValue(const Value& value) {
    const auto member = value.as<EnumMember>();
    if (!member.isNull() && member.type != &T::enumType()) detail::wrongKind(value, NAME);
    return T::at(member.ordinal);
  }
};

}  // namespace bg

#define ENUMERATION(Class, ...)                   \
  class Class : public ::bg::Enumeration<Class> { \
   public:                                        \
    MEMBERS(Class, __VA_ARGS__)                   \
  };

/// Declares the members of an enumeration that has methods of its own, inside its class:
///
///     class EnumMessage : public Enumeration<EnumMessage> {
///      public:
///       MEMBERS(EnumMessage, ConnectionLost, RoomClosed)
#define MEMBERS(Class, ...)                                                         \
  enum Member : std::int32_t { __VA_ARGS__ };                                       \
  using Enumeration::Enumeration;                                                   \
  constexpr Class() noexcept = default;                                             \
  constexpr Class(Member member) noexcept {                                         \
    ordinal_ = member;                                                              \
  }                                                                                 \
  static const ::bg::EnumType& enumType() {                                         \
    static constexpr std::string_view names[] = {FOR_EACH(ENUM_NAME, __VA_ARGS__)}; \
    static constexpr ::bg::EnumType type{#Class, names};                            \
    return type;                                                                    \
  }
#define ENUM_NAME(name) #name,
