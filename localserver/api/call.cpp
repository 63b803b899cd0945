/*
 * Turns the loosely typed fields of a request into checked values. A typed read goes through
 * checked to convert, where a missing or unfit field becomes null, and null is then a broken rule.
 * The location lookups and the signature check build on these reads, so a bad field ends them in
 * the same way.
 */
#include "localserver/api/call.h"

#include "localserver/api/api.h"
#include "runtime/data/date.h"
#include "runtime/formats/md5.h"

#include <cmath>

namespace bg::local {

namespace {

/// The value as that kind; null when it is none.
Value convert(const Value& value, const FieldKind& kind) {
  // A kind is recognised by its address, as there is one fieldKind object for a type.
  if (&kind == &fieldKind<bool>) {
    if (value == Value(true) || value == Value("true") || value == Value("1")) return true;
    if (value == Value(false) || value == Value("false") || value == Value("0")) return false;
    return nullptr;
  }
  if (&kind == &fieldKind<std::int32_t> || &kind == &fieldKind<double>) {
    if (!value.isText() && !value.isNumber()) return nullptr;
    // NAN stands for text that is no number: it fails both tests below, so "abc" gives null, while
    // "12.5" passes as a double but not as an integer.
    const double number =
        value.isText() ? parseNumber(value.as<Text>()).value_or(NAN) : value.as<double>();
    const bool fits = &kind == &fieldKind<double> ? std::isfinite(number) : isInteger(number);
    return fits ? Value(number) : Value();
  }
  if (&kind == &fieldKind<Text> && !value.isText() && !value.isNumber()) return nullptr;
  if (kind.holds.items != nullptr && !value.isList()) return nullptr;
  if ((kind.holds.record != nullptr || &kind == &fieldKind<Dict>)&&!value.isDict()) return nullptr;
  return fromJson(kind, value);
}

}  // namespace

std::int32_t localDay(double date) {
  return bg::localDay({date});
}

Call::Call(Api& itsApi, const Account& itsAccount, const Dict& itsFields)
    : api(itsApi),
      accounts(itsApi.accounts()),
      config(accounts.config()),
      account(itsAccount),
      fields(itsFields) {}

Value Call::checked(std::string_view name, const FieldKind& kind) const {
  const Value value = convert(fields[name], kind);
  demand(!value.isNull(), "The field " + std::string(name) + " is of the kind " + kind.name);
  return value;
}

const Location& Call::location(std::string_view name) const {
  const Location* found = config.findLocation(get<std::int32_t>(name));
  demand(found != nullptr, "The field " + std::string(name) + " names a location");
  return *found;
}

Location Call::venue(std::string_view name) const {
  // Tournaments come first, so they win over an ordinary location with the same id. The list is a
  // temporary, which is why the result is a copy and not a reference.
  for (const Location& each : fromJson<List<Location>>(config["tournaments"])) {
    if (each.level_id == get<std::int32_t>(name)) return each;
  }
  return location(name);
}

void Call::checkSignature(std::string_view name, const Text& signedText) const {
  demand(get<Text>(name) == md5(signedText), "The signature " + std::string(name) + " is right");
}

}  // namespace bg::local
