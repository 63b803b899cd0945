/*
 * Covers three helpers around messages: reading and writing a record's fields as a list, reporting
 * traces the server sends, and adding entries to a shared state.
 */
#include "protocol/message_parameters.h"

#include "framework/collections/object_dictionary.h"
#include "tests/support/report_test.h"

namespace bg {
namespace {

class MessageParameters : public ReportTest {};

TEST_F(MessageParameters, StandInWireOrder) {
  const Record pause = PauseInfo{3, 10};
  EXPECT_EQ(Value(StaticFunctions::getMethodParameters(pause)), Value(List<Value>{3, 10}));
  // A list shorter than the record changes the leading fields: 5 replaces 3, while 10 stays.
  StaticFunctions::setMethodParameters(pause, {5});
  EXPECT_EQ(Value(pause), Value(PauseInfo{5, 10}));
}

TEST_F(MessageParameters, OfTheServersTracesAreReportedOnDemand) {
  General::handleStoreInVexelTraces({List<Value>{"a b c"}, false});
  General::handleStoreInVexelTraces({List<Value>{"12:30 lost a frame"}, true});
  EXPECT_EQ(expectReport(), "[Throw] Java StoreInVexelTraces=lost a frame");
  General::handleStoreInVexelTraces({"no list", true});
  EXPECT_EQ(expectReport(), "[Throw] Java StoreInVexelTraces=unknown");
}

TEST(SharedState, ForgetsAnEntryThatIsEmptyAndPublic) {
  const auto entries = make<ObjectDictionary>();
  addEntry(*entries, {.key = "a", .value = 1});
  // Without a value but with a restricted audience the entry is kept, and it replaces the old one
  // whole. The later entry has neither, so the key is removed.
  addEntry(*entries, {.key = "a", .visibleToUserIds = {7}});
  EXPECT_EQ(entries->getValue("a"), Value(ServerEntry{.key = "a", .visibleToUserIds = {7}}));
  addEntry(*entries, {.key = "a"});
  EXPECT_EQ(entries->size(), 0);
}

}  // namespace
}  // namespace bg
