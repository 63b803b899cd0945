/*
 * Pins down the helper functions by example: texts and numbers, clocks, random values, addresses,
 * copies, and the fitting and placing of display objects. Most tests are independent calls with
 * expected results; those about time wind the fixture's clock, and those about layout measure real
 * fields and boxes. The text-cutting test compares the helper with a slow search that tries the
 * lengths one by one.
 */
#include "app/helpers/display_utils.h"
#include "app/helpers/i18n.h"
#include "app/helpers/object_util.h"
#include "app/helpers/static_gui.h"
#include "app/helpers/stop_watch.h"
#include "app/helpers/time_format.h"
#include "app/helpers/time_measure.h"
#include "app/helpers/utils.h"
#include "app/services/promise.h"
#include "framework/texts.h"
#include "runtime/display/clip.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

#include <set>

namespace bg {
namespace {

using ::testing::ElementsAre;

class Helpers : public WorldTest {};

TEST_F(Helpers, FillTranslatedTexts) {
  I18n::addVar("Game score", "Spielstand");
  EXPECT_EQ(I18n::getVar("Game score"), "Spielstand");
  // A text without a translation is its own result. The first of the two dollar signs is literal
  // and only $bonus$ is replaced, giving "$250"; a name without a value, such as $all$ below,
  // stays as it is.
  EXPECT_EQ(I18n::getVar("Bonus $$bonus$ coins", {{"bonus", 250}}), "Bonus $250 coins");
  EXPECT_EQ(I18n::getVar("$selected$/$total$ of $all$", {{"selected", 3}, {"total", 10}}),
            "3/10 of $all$");
}

TEST_F(Helpers, WriteNumbersAndTimes) {
  EXPECT_EQ(StaticGUI::commaNum(999), "999");
  EXPECT_EQ(StaticGUI::commaNum(1234567.5), "1,234,567.5");
  EXPECT_EQ(StaticGUI::commaNum(-100), "-100");
  // The minus sign is not counted as a digit, so -100 gets no comma while -100000 does.
  EXPECT_EQ(StaticGUI::commaNum(-100000), "-100,000");
  EXPECT_EQ(StaticGUI::commaNum(0.5), "0.5");
  // Surplus decimals are cut off, not rounded, and missing ones are not filled with zeros.
  EXPECT_EQ(StaticGUI::formatDecimalNumber(2.999, 2), "2.99");
  EXPECT_EQ(StaticGUI::formatDecimalNumber(4, 2), "4");
  // 4000 is 3600 + 6 * 60 + 40; the fraction is dropped. Hours may grow beyond two digits, as in
  // the next case.
  EXPECT_EQ(TimeFormat::formatTime(4000.9), "01:06:40");
  EXPECT_EQ(TimeFormat::formatTime(360059), "100:00:59");
  // The shorter forms drop the larger units instead of carrying them over: the hour vanishes here,
  // and 65 seconds become "5".
  EXPECT_EQ(TimeFormat::formatTime(4000, TimeFormat::MINUTES), "6:40");
  EXPECT_EQ(TimeFormat::formatTime(3600, TimeFormat::MINUTES), "0:00");
  EXPECT_EQ(TimeFormat::formatTime(65, TimeFormat::SECONDS), "5");
}

TEST_F(Helpers, MeasureTime) {
  TimeMeasure mark;
  clock().wind(100);
  // A mark that was never set counts as no time passed, although the clock has moved by 100.
  EXPECT_TRUE(!mark.isTimeSet() && mark.havePassed(0) && !mark.havePassed(1));
  mark.setTime();
  clock().wind(1999);
  // Whole seconds only: 1999 ms are 1.
  EXPECT_EQ(mark.secondsPassed(), 1);
  EXPECT_TRUE(mark.havePassed(1999));

  const Ref<StopWatch> watch = StopWatch::getWatch("LoadConfig");
  watch->run();
  clock().wind(5);
  // Running a watch that already runs does not restart it, so both stretches of 5 count.
  watch->run();
  clock().wind(5);
  EXPECT_EQ(watch->time(), 10);
  watch->stop();
  clock().wind(5);
  // The 5 ms while it was stopped are left out, and the new run adds 1 to the earlier 10. The
  // lookup by name below finds this same watch.
  watch->run();
  clock().wind(1);
  EXPECT_EQ(StopWatch::getWatch("LoadConfig")->toString(), "LoadConfig: 11ms (running)");
}

// A bucket begins at its value, so exactly 10 is in "10+". A value below the first bucket still
// gets the first label.
TEST_F(Helpers, PickTheBucketThatAValueReaches) {
  constexpr Utils::Bucket BUCKETS[] = {{0, "0-5"}, {5, "5-10"}, {10, "10+"}};
  EXPECT_STREQ(Utils::getCloserValueAndLabel(7, BUCKETS).label, "5-10");
  EXPECT_STREQ(Utils::getCloserValueAndLabel(10, BUCKETS).label, "10+");
  EXPECT_STREQ(Utils::getCloserValueAndLabel(-1, BUCKETS).label, "0-5");
}

TEST_F(Helpers, DrawRandomValuesWithinLimits) {
  std::set<char> letters;
  for (const char letter : Utils::generateRandomString(5000)) letters.insert(letter);
  // 26 small letters, 26 capitals and 10 digits. With 5000 draws, about 80 for each character, one
  // is practically never missing by chance.
  EXPECT_EQ(letters.size(), 62u);
  for (int i = 0; i < 100; ++i) {
    const double drawn = Utils::randomDecimal(1, 3, 1);
    // The upper limit is excluded, and rounding to one decimal must give back exactly the same
    // number.
    EXPECT_TRUE(drawn >= 1 && drawn < 3 && std::round(drawn * 10) / 10 == drawn) << drawn;
  }
  List<int> all{1, 2, 3, 4, 5};
  Utils::shuffle(all);
  EXPECT_THAT(all.items(), ::testing::UnorderedElementsAre(1, 2, 3, 4, 5));
}

TEST_F(Helpers, ChangeAddresses) {
  // The value is encoded, since a bare & would start another parameter. The separator is ? or &,
  // depending on whether the address already has a query.
  EXPECT_EQ(Utils::addQueryParam("http://a/b", "k", "x &y"), "http://a/b?k=x%20%26y");
  EXPECT_EQ(Utils::addQueryParam("http://a/b?c=1", "k", 2), "http://a/b?c=1&k=2");
  EXPECT_EQ(Utils::convertURL("http://a", true), "https://a");
  EXPECT_EQ(Utils::convertURL("https://a", false), "http://a");
  // Addresses that are neither http nor https are left alone.
  EXPECT_EQ(Utils::convertURL("file:a", true), "file:a");
}

TEST_F(Helpers, LeaveTextsFromRightToLeftToTheTextFields) {
  // The string comes back in its logical order; reordering it here as well would turn it round
  // twice.
  EXPECT_EQ(Utils::fixRTLString("שלום 12 Ann 🎲"), "שלום 12 Ann 🎲");
}

TEST_F(Helpers, CopyRecordsAsPlainObjects) {
  const Value friends = List<Value>{Friend{.id = "7", .name = "Ann"}, Dict{{"a", List<Value>{1}}}};
  const Value copy = ObjectUtil::clone(friends);
  EXPECT_EQ(copy[0]["name"], "Ann");
  // Changes a list nested inside the copy. The original keeps its single element, so the copy is
  // deep.
  copy[1]["a"].as<List<Value>>().add(2);
  EXPECT_EQ(friends[1]["a"], (List<Value>{1}));
}

TEST_F(Helpers, FindDisplayObjectsByClass) {
  const auto root = make<Container>();
  const auto clip = make<Clip>();
  const auto inner = make<Container>();
  const auto other = make<Clip>();
  // This clip lies inside another clip and is absent from the result: the search does not go below
  // a match.
  clip->add(make<Clip>());
  inner->add(other);
  root->add(clip);
  root->add(inner);
  EXPECT_THAT(Utils::findDisplayObjects<Clip>(root), ElementsAre(clip, other));
  EXPECT_EQ(Utils::findDisplayObject<Clip>(root), clip);
}

class View : public Object {
 public:
  void got(const SocialEvent& event) { answers.push_back(event.type()); }
  std::vector<std::string> answers;
};

TEST_F(Helpers, GetNoAnswerOnceCleaned) {
  const auto view = make<View>();
  // No listener is given for success, so that answer goes unnoticed. The failure is noted once,
  // and the same call after cleaning is not.
  const Ref<Promise> promise = Promise::addPromise(view, {}, {view, &View::got});
  promise->success(SocialEvent(SocialEvent::RESPONSE));
  promise->error(SocialEvent(SocialEvent::RESPONSE_FAILED));
  Promise::cleanPromises(view);
  promise->error(SocialEvent(SocialEvent::RESPONSE_FAILED));
  EXPECT_THAT(view->answers, ElementsAre("ResponceFailed"));
}

TEST_F(Helpers, FitTextsIntoTheirFields) {
  const auto field = make<TextField>("Bo", TextFormat{.size = 20});
  field->setWidth(60);
  StaticGUI::fitTextSize(field);
  EXPECT_TRUE(field->format().size == 20 && field->y() == 0);
  field->setText("Bonaventura");
  StaticGUI::fitTextSize(field);
  const double size = *field->format().size;
  EXPECT_FALSE(field->overflows());
  // As the text shrinks, the field moves down by the size it lost: a size of 15 would put y at 5.
  EXPECT_TRUE(size > 8 && size < 20 && field->y() == 20 - size) << size;
  field->setText("Bonaventura of the long, long name");
  field->setFormat({.size = 20});
  // This text is too long even at the given minimum, so the size stops there.
  StaticGUI::fitTextSize(field, 12.5);
  EXPECT_EQ(field->format().size, 12.5);

  const auto lines = make<TextField>("Bonaventura of the long name", TextFormat{.size = 20});
  lines->setWordWrap(true);
  lines->setWidth(120);
  lines->setHeight(40);
  StaticGUI::fitTextSize(lines);
  EXPECT_LE(lines->textHeight(), 41);
  // A field with word wrap keeps its place; only its size changes.
  EXPECT_EQ(lines->y(), 0);
}

TEST_F(Helpers, ShrinkATextUntilItsWordsAreWholeIfTheyCanBe) {
  const auto lines = make<TextField>("Weiter verdoppeln", TextFormat{.size = 20});
  lines->setWordWrap(true);
  lines->setWidth(80);
  StaticGUI::fitTextSize(lines);
  const double size = *lines->format().size;
  EXPECT_FALSE(lines->breaksWord());
  EXPECT_TRUE(size > 8 && size < 20 && lines->y() == 0) << size;
  // One size larger splits a word again, so the fit gave up no more than it had to.
  lines->setFormat({.size = size + 1});
  EXPECT_TRUE(lines->breaksWord());

  lines->setText("Aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa!");
  StaticGUI::fitTextSize(lines);
  // One word too long for the field at any permitted size would be split anyway, so the size is
  // left as it was set.
  EXPECT_EQ(lines->format().size, size + 1);
}

// Builds the expected result by brute force, dropping one unit at a time from the full name.
// Because a longer start can be narrower than a shorter one, a search that takes width to grow
// with length could end at the wrong start.
TEST_F(Helpers, CutATextToItsLongestStartThatFits) {
  // Some starts are narrower than shorter ones, since letters and emoji join.
  const Text names[] = {
      "Bonaventura \U0001F3B2\U0001F3B2\U0001F3B2", "لا لا لا سلام",
      "👨‍👩‍👧‍👦👨‍👩‍👧‍👦 🇬🇧🇫🇷🇬🇧", ""};
  for (const Text& name : names) {
    for (double width = 0.5; width < 160; width += 3) {
      const auto field = make<TextField>("", TextFormat{.size = 20});
      field->setWidth(width);
      std::size_t units = unitCount(name);
      // Also leaves the tried start in the field, so after the loop the field holds the longest
      // one that fits, or the empty text.
      const auto fits = [&] {
        field->setText(StaticFunctions::firstUnits(name, units));
        return !field->overflows();
      };
      while (!fits() && units > 0) --units;
      const Text longest = field->text();
      StaticGUI::setText(field, name);
      EXPECT_EQ(field->text(), longest) << name << " in " << width;
    }
  }
}

TEST_F(Helpers, LayOutRowsAndColumns) {
  std::vector<Ref<DisplayObject>> row;
  for (const double size : {10, 20, 30}) {
    const auto box = make<Container>();
    box->drawing()->fill(0).rect({0, 0, size, size});
    row.push_back(box);
  }
  const auto places = [&](StaticGUI::From direction) {
    StaticGUI::align(row, 100, {.space = 5, .direction = direction});
    const bool isColumn = direction == StaticGUI::From::TOP || direction == StaticGUI::From::BOTTOM;
    std::vector<double> found;
    for (const auto& box : row) found.push_back(isColumn ? box->y() : box->x());
    return found;
  };
  // From the left each box is preceded by the space: 100 + 5, then 105 + 10 + 5, then 120 + 20 +
  // 5.
  EXPECT_THAT(places(StaticGUI::From::LEFT), ElementsAre(105, 120, 145));
  // The boxes and the two gaps take 10 + 5 + 20 + 5 + 30 = 70, so the row starts at 30 and ends at
  // 100.
  EXPECT_THAT(places(StaticGUI::From::RIGHT), ElementsAre(30, 45, 70));
  // The first box is the lowest and ends at 100; the others are stacked upwards, 5 apart.
  EXPECT_THAT(places(StaticGUI::From::BOTTOM), ElementsAre(90, 65, 30));
  // The same 70 centred on 100, from 65 to 135.
  EXPECT_THAT(places(StaticGUI::From::CENTER), ElementsAre(65, 80, 105));
}

TEST_F(Helpers, MoveObjectsBackOntoTheStage) {
  const auto scaled = make<Container>();
  const auto box = make<Container>();
  box->drawing()->fill(0).rect({0, 0, 50, 50});
  scaled->setScale(2);
  scaled->add(box);
  world().stage().add(scaled);
  // In the parent's doubled coordinates this is 900, -20 on the stage, with a size of 100: beyond
  // the right edge at 960 and above the top. The margins 4 and 6 are in stage units.
  box->moveTo(450, -10);
  StaticGUI::moveToScreen(box, box->stage(), 4, 6);
  const Rect seen = box->boundsIn(world().stage());
  EXPECT_EQ(seen, (Rect{960 - 100 - 4, 6, 100, 100}));
}

TEST_F(Helpers, CutASpotlightForAColumn) {
  const Ref<Bitmap> layer = StaticGUI::createCircleMaskLayer(100, 100, {50, 50}, 20);
  const auto isDark = [&](std::int32_t x, std::int32_t y) {
    return layer->pixels()->at(x, y) == 0xFF000000;
  };
  // (50, 32) is 18 from the centre and within the radius of 20. (32, 32) is about 25 away and
  // dark, so the hole is round and not square.
  EXPECT_TRUE(!isDark(50, 50) && !isDark(50, 32) && isDark(32, 32) && isDark(5, 50));
  StaticGUI::createTriangleMaskLayer(layer, {{0, 0}, {10, 40}, {-10, 40}}, {40, 20, 20, 40});
  // The second cut adds to the first: (65, 50) is right of the rectangle but still clear from the
  // circle. (42, 30) lies in the rectangle and stays dark, so the rectangle is not cut out whole.
  EXPECT_TRUE(!isDark(50, 50) && isDark(42, 30) && !isDark(65, 50));
}

}  // namespace
}  // namespace bg
