/*
 * Checks the settings, translations and per-user data that T keeps in shared state. initI18n takes
 * the translations first and the settings second, and the default passed to a lookup also fixes
 * the kind of value expected.
 */
#include "framework/t.h"

#include "tests/support/world_test.h"

namespace bg {
namespace {

class SettingsStore : public WorldTest {};

TEST_F(SettingsStore, GivesSettingsOfTheKindOfTheirDefault) {
  T::initI18n({}, {{"tables", 2.5}, {"blocked", false}, {"text", "yes"}, {"none", nullptr}});
  EXPECT_EQ(T::custom("tables", 3), Value(2.5));
  EXPECT_EQ(T::custom("blocked", true), Value(false));
  // A null setting counts as missing, so the default 1 is returned.
  EXPECT_EQ(T::custom("none", 1), Value(1));
  EXPECT_EQ(T::custom("text"), Value("yes"));
  EXPECT_THROW(T::custom("text", false), Error);
  T::getCustom().set("blocked", true);
  EXPECT_EQ(T::custom("blocked", false), Value(true));
}

TEST_F(SettingsStore, TranslatesAndFillsIn) {
  T::initI18n({{"$a$ beat $b$", "$b$ lost to $a$"}}, {});
  // Placeholders are filled after translation, which is how the two names can change places.
  EXPECT_EQ(T::i18nReplace("$a$ beat $b$", {{"a", "Ann"}, {"b", 2}}), "2 lost to Ann");
  T::settings->POST_PROCESS = [](const Text& text) { return "<" + text + ">"; };
  EXPECT_EQ(T::i18n("new"), "<new>");

  // Right-to-left text joins its parts in reverse order.
  for (const auto& [isLeftToRight, text] : {std::pair{true, "AB"}, {false, "BA"}}) {
    T::settings->isLeftToRight = isLeftToRight;
    T builder;
    builder.add("A");
    builder.add("B");
    EXPECT_EQ(builder.join(), text);
  }
}

TEST_F(SettingsStore, CollectsUserInformation) {
  T::updateUser(7, {{"name", "Ann"}, {"level", 1}});
  T::updateUser(7, {{"level", 2}});
  EXPECT_EQ(T::getUserValue(7, "name"), Value("Ann"));
  EXPECT_EQ(T::getUserValue(7, "level", 0), Value(2));
  EXPECT_EQ(T::getUserValue(8, "level", 5), Value(5));
}

}  // namespace
}  // namespace bg
