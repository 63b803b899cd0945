/*
 * Keeps the translations, the server's settings and the per-user fields in one set of tables per
 * world, and answers lookups from them. Updates merge into these tables, and a missing entry falls
 * back to the caller's default or, for a translation, to the text itself. Translated texts pass
 * through the optional post-processing hook last.
 */
#include "framework/t.h"

#include "framework/collections/lists.h"
#include "framework/errors/assertions.h"
#include "framework/texts.h"

namespace bg {

using StaticFunctions::textOf;

namespace {

struct Tables {
  Dict dictionary = Dict::make();
  Dict custom = Dict::make();
  T::UsersInfo users;
};
const PerWorld<Tables> store{};

Text kindOf(const Value& value) {
  return value.isNumber() ? "Number" : RT3_vs_RT2::getClassName(value);
}

Value orDefault(const Value& value, const Value& defaultValue) {
  if (value.isNull()) return defaultValue;
  // Without a default there is no kind to compare with, so the value is returned as it is.
  if (defaultValue.isNull()) return value;
  General::assert_(kindOf(value) == kindOf(defaultValue),
                   "In T.custom and the T.getUserValue the type of defaultValue and the return "
                   "value must be identical! DefaultValue=",
                   defaultValue, " type of DefaultValue=", kindOf(defaultValue), " result=", value,
                   " type of result=", kindOf(value));
  return value;
}

Text translated(const Text& text) {
  const Value& translation = store->dictionary[text];
  return translation.isNull() ? text : textOf(translation);
}

Text postProcessed(const Text& text) {
  const auto& process = T::settings->POST_PROCESS;
  return process ? process(text) : text;
}

}  // namespace

Value T::custom(std::string_view key, const Value& defaultValue) {
  return orDefault(store->custom[key], defaultValue);
}

Dict T::getCustom() {
  return store->custom;
}

Text T::i18n(const Text& text) {
  return postProcessed(translated(text));
}

Text T::i18nReplace(const Text& text, const Dict& replacement) {
  // The placeholders are filled before the post-processing, which therefore sees the final text,
  // values included.
  return postProcessed(StaticFunctions::fillIn(translated(text), replacement));
}

void T::initI18n(const Dict& dictionary, const Dict& custom) {
  General::copyToObject(dictionary, store->dictionary);
  General::copyToObject(custom, store->custom);
}

void T::updateUser(std::int32_t userId, const Dict& userObject) {
  // An existing entry is left alone by emplace, so a known user gets the new fields merged in and
  // keeps those that userObject lacks.
  const auto [user, isNew] = store->users.emplace(userId, userObject);
  if (!isNew) General::copyToObject(userObject, user->second);
}

Value T::getUserValue(std::int32_t userId, std::string_view key, const Value& defaultValue) {
  const auto user = store->users.find(userId);
  return user == store->users.end() ? defaultValue : orDefault(user->second[key], defaultValue);
}

T::UsersInfo& T::getUsersInfo() {
  return store->users;
}

void T::add(const Text& piece) {
  // For right-to-left reading each piece goes in front: adding "a" and then "b" gives "ba".
  text_ = settings->isLeftToRight ? text_ + piece : piece + text_;
}

}  // namespace bg
