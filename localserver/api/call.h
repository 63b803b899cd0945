#pragma once

#include "localserver/accounts/accounts.h"
#include "localserver/server_log.h"
#include "runtime/world/world.h"

#include <string_view>

namespace bg::local {

class Api;

/// The date in milliseconds since the start of 1970 UTC.
inline double dateNow() {
  return World::current().clock().date().milliseconds;
}
/// The player's own day in which a date lies, counted from 1970: by the local time of this machine,
/// on which the player sits too.
std::int32_t localDay(double date = dateNow());

/// One request to an operation, or one order: who asks, and with which fields. It runs in one
/// transaction, and has two ways to fail, which both undo it:
///
///     demand(bet > 0, "A bet is positive");    // a broken rule: status 400, and a violation
///     throw Declined("No spins are left");     // status 200 with {"status": "error"}
class Call final {
 public:
  Call(Api& itsApi, const Account& itsAccount, const Dict& itsFields);

  Api& api;
  Accounts& accounts;
  const GameConfig& config;
  const Account account;  ///< that of the checked session; none in an operation without one
  const Dict fields;

  bool has(std::string_view name) const { return !fields[name].isNull(); }
  /// A field as a number, flag, text, list or record. One that is missing or of another kind is a
  /// broken rule; numbers and flags may stand in texts.
  template <class Wanted>
  Wanted get(std::string_view name) const {
    return checked(name, fieldKind<Wanted>).template as<Wanted>();
  }
  /// The same for a field that may be missing.
  template <class Wanted>
  Wanted get(std::string_view name, const Wanted& otherwise) const {
    return has(name) ? get<Wanted>(name) : otherwise;
  }
  /// The location whose id stands in a field.
  const Location& location(std::string_view name) const;
  /// The same where it may also be a tournament's location.
  Location venue(std::string_view name) const;

  /// Demands that the field is the MD5 of the text.
  void checkSignature(std::string_view name, const Text& signedText) const;

 private:
  Value checked(std::string_view name, const FieldKind& kind) const;
};

}  // namespace bg::local
