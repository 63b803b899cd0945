/*
 * Tests loggers, the shared dump of their lines and the assertions that report through them. Each
 * logger keeps a limited number of its own lines, and a dump merges the lines of several loggers
 * into one text, newest lines having priority when space is short. Most tests write through a few
 * loggers, take a dump and reduce it with valuesIn to the bare values. Others listen to the
 * immediate outputs: the debugOutput hook and the standard error stream.
 */
#include "framework/logs/logger.h"

#include "framework/errors/assertions.h"
#include "framework/logs/print_log.h"
#include "framework/records/qdrjson.h"
#include "runtime/device/device.h"
#include "tests/support/error_of.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::EndsWith;
using ::testing::HasSubstr;
using ::testing::Not;

class Logs : public WorldTest {
 protected:
  /// The logged values alone, in the order of the dump.
  static std::string valuesIn(const std::string& dump) {
    std::string values;
    // Copies from the bracket after the tab up to and including the next "]", so "\t[2],\n" yields
    // "[2]". A logged value that itself contains "]" would be cut short there.
    for (std::size_t tab = dump.find("\t["); tab != dump.npos; tab = dump.find("\t[", tab + 1)) {
      values += dump.substr(tab + 1, dump.find(']', tab) - tab);
    }
    return values;
  }
};

// A mutable object whose text changes after it was logged, to show when a dump turns it into text.
class Score : public Object, public Printable {
 public:
  Text toString() const override { return std::to_string(points); }
  int points = 1;
};

TEST_F(Logs, KeepTheirLastLinesAndMergeThemInTheOrderOfWriting) {
  // The maximums differ on purpose: One keeps two lines and so loses its first, Other has room for
  // its four, and -1 keeps nothing.
  Logger one("One", 2);
  Logger other("Other", 10);
  Logger none("None", -1);
  const auto score = make<Score>();
  other.info("score", score);
  for (int i = 1; i <= 3; ++i) {
    one.warn(i);
    other.log(10 * i);
    none.info(i);
  }
  // The score was logged with 1 point, but the dump shows 7: objects are turned into text when
  // dumping, not when logging.
  score->points = 7;
  const std::string dump = StaticFunctions::getTraces();
  EXPECT_EQ(valuesIn(dump), R"(["score",7][10][2][20][3][30])");
  EXPECT_THAT(dump, HasSubstr("\t(WARN)\tOne\t[2],\n"));
  EXPECT_TRUE(none.getMyTraces().empty());
  EXPECT_EQ(StaticFunctions::getTracesOfLoggers({none}, 100), "[]");
}

TEST_F(Logs, DumpTheNewestLinesThatFitTheBudget) {
  Logger log("L", 10);
  log.info(1);
  log.info("22");
  const std::string all = StaticFunctions::getTracesOfLoggers({log}, 1000);
  const auto lines = static_cast<std::int32_t>(all.size() - 4);  // less "[", ",\n" and "]"
  // The budget must exceed the length of the lines: with exactly that length the older line is
  // left out.
  EXPECT_EQ(valuesIn(StaticFunctions::getTracesOfLoggers({log}, lines + 1)), R"([1]["22"])");
  EXPECT_EQ(valuesIn(StaticFunctions::getTracesOfLoggers({log}, lines)), R"(["22"])");

  // The huge newest line does not fit, and the older ones are not shown in its place, so the dump
  // is empty.
  log.info(std::string(200000, 'x'));
  EXPECT_EQ(StaticFunctions::getTraces(), "[]") << "a line that was cut never fits";
  EXPECT_EQ(StaticFunctions::cutString("abc", 4), "abc");
  // The limit counts the characters kept; the note with the full length comes on top of it.
  EXPECT_EQ(StaticFunctions::cutString("abc", 2), "ab... (string cut from len=3)");
}

TEST_F(Logs, MaskSecretsInTheDebugOutput) {
  Text heard;
  Logger::all->debugOutput = [&](std::string_view, const Text& line) { heard = line; };
  Logger("Login", 5).info("sent", Dict{{"secretKey", "abc"}});
  // The mask replaces the value without quotes, and it is applied before the line reaches the
  // hook.
  EXPECT_EQ(heard, R"(INFO Login ["sent",{"secretKey":***}])");
  EXPECT_THAT(StaticFunctions::getTraces(), Not(HasSubstr("abc")));
}

TEST_F(Logs, PrintOneLoggersLines) {
  // The name is given before a logger of that name exists. The Dice line must not follow, or the
  // output would no longer end with Chat's.
  printLog("Chat");
  testing::internal::CaptureStderr();
  Logger("Chat", 5).info("hello");
  Logger("Dice", 5).info(6);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), EndsWith("INFO Chat [\"hello\"]\n"));
}

TEST_F(Logs, TellAtTheEndThatNoLoggerHadTheName) {
  // A misspelt name cannot be noticed while more loggers may still appear, so the hint with the
  // known names comes when the device exits.
  printLog("Chta");
  Logger("Chat", 5).info("hello");
  testing::internal::CaptureStderr();
  world().device().exit();
  EXPECT_EQ(testing::internal::GetCapturedStderr(),
            "Nothing was logged by Chta, only by these:\n  Chat\n");
}

TEST_F(Logs, EvaluateLiveLinesAtEachDump) {
  int heard = 0;
  Logger::all->debugOutput = [&](std::string_view, const Text&) { ++heard; };
  // The logger is a temporary, yet its live line is still found by later dumps. The function runs
  // anew for each dump, giving 5 and then 10, and never reaches the debug hook.
  Logger("Clock", 1).live([] { return Text(std::to_string(World::current().clock().now())); });
  for (const char* time : {"[5]", "[10]"}) {
    clock().wind(5);
    EXPECT_EQ(valuesIn(StaticFunctions::getTraces()), time);
  }
  EXPECT_EQ(heard, 0);
}

TEST_F(Logs, MayBeGivenOtherMaximumsByName) {
  // The entry for the name beats the 100 passed to the constructor, so just one line remains.
  Logger::all->MAX_TRACES["Chat"] = 1;
  Logger log("Chat", 100);
  log.info(1);
  log.info(2);
  EXPECT_EQ(log.getMyTraces().size(), 1u);
}

class Assertions : public WorldTest {};

TEST_F(Assertions, NameThemselvesAndShowTheirValues) {
  StaticFunctions::assert_(true, "fine");
  // General::assert_ passes its arguments on as one list, hence the doubled brackets. An empty
  // name is refused even though the condition holds. 2147483648 is a whole number but one above
  // the 32-bit maximum, so as_int rejects it.
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[] { StaticFunctions::assert_(false, "x"); }, "An assertion failed! name=x arguments=[]"},
      {[] { StaticFunctions::assert_(false, "x", 1, "a"); },
       "An assertion failed! name=x arguments=[1,\"a\"]"},
      {[] { General::assert_(false, "x"); }, "An assertion failed! name=x arguments=[[]]"},
      {[] { General::assert_(false, "x", 1); }, "An assertion failed! name=x arguments=[[1]]"},
      {[] { StaticFunctions::assert_(true, "", 1); },
       "When calling assert you must pass a non empty name! args=[1]"},
      {[] { General::assertEqual(1, 2, "why"); },
       "An assertion failed! name=assertEqual! val1= arguments=[1,\" "
       "val2=\",2,\"args=\",[\"why\"]]"},
      {[] { RT3_vs_RT2::as_int(2147483648.0); },
       "An assertion failed! name=Argument to as_int must be an integer! o= "
       "arguments=[[2147483648]]"},
  };
  for (const auto& [function, text] : cases) EXPECT_EQ(errorOf(function), text);
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("\t(ERROR)\tThrow\t"));
  EXPECT_EQ(RT3_vs_RT2::as_int(7.0), 7);
}

}  // namespace
}  // namespace bg
