/*
 * Tests the display helpers: naming clips, hearing presses and keys, waiting for the stage and
 * showing errors to the player. The Screen fixture offers one clip that starts off the stage,
 * because several helpers behave differently until it has been added. Events are dispatched by
 * hand and the clock is wound, so nothing depends on real input or time.
 */
#include "framework/rt3_vs_rt2.h"

#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"
#include "framework/timers/listeners.h"
#include "runtime/device/device.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/report_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;

class Screen : public ReportTest {
 protected:
  const Ref<Clip> clip = make<Clip>();
  int calls = 0;
  const Callback<> call{clip, [this] { ++calls; }};
  Stage& stage() { return world().stage(); }
};

TEST_F(Screen, NamesObjectsByTheirPath) {
  const Ref<Clip> root = RT3_vs_RT2::createEmptyClip(clip, "root");
  // Paths are given relative to this container, which is why its own path is empty and its name
  // does not appear in its children's.
  StaticFunctions::setRootContainer(root);
  const Ref<Clip> child = RT3_vs_RT2::createEmptyClip(RT3_vs_RT2::createEmptyClip(root, "a"), "b");
  EXPECT_EQ(RT3_vs_RT2::getDisplayObjectDescNoFrames(child), ".a.b");
  EXPECT_EQ(RT3_vs_RT2::getDisplayObjectDescNoFrames(root), "");
  EXPECT_EQ(QDRJSON::stringify(child), ".a[frame=null].b[frame=null]");
  EXPECT_THROW(RT3_vs_RT2::getChild(root, "c"), Error);
}

TEST_F(Screen, TakesOneSetOfPressHandlers) {
  const EventDispatcher::Listener one{clip, [this] { calls += 1; }};
  const EventDispatcher::Listener other{clip, [this] { calls += 10; }};
  RT3_vs_RT2::addOnPress(clip, one, true);
  RT3_vs_RT2::addOnPress(clip, other, true);
  clip->dispatch(PointerEvent(PointerEvent::DOWN, {}));
  // The second call replaced the first listener; had both stayed, the count would be 11.
  EXPECT_EQ(calls, 10);
  RT3_vs_RT2::addOnPress(clip, other, false);
  EXPECT_FALSE(RT3_vs_RT2::myHasAnyEventListener(*clip));
}

TEST_F(Screen, HearsKeysOnceItIsOnTheStage) {
  std::string keys;
  RT3_vs_RT2::addKeyboardListener(clip, {clip, [&](bool isDown, const KeyEvent::Key& key) {
                                           keys += (isDown ? "+" : "-") + std::to_string(key.code);
                                         }});
  // Time passes before the clip is on the stage to show that the helper keeps waiting for it. The
  // keys are then dispatched at the stage, not at the clip.
  clock().wind(1000);
  stage().add(clip);
  clock().wind(1000);
  stage().dispatch(KeyEvent(KeyEvent::DOWN, {.code = 65}));
  stage().dispatch(KeyEvent(KeyEvent::UP, {.code = 65}));
  EXPECT_EQ(keys, "+65-65");
}

TEST_F(Screen, WaitsForTheStageAndMeasuresTheFrameRate) {
  stage().add(clip);
  RT3_vs_RT2::waitForStage(clip, call);
  // Even with the clip already on the stage, the callback waits for 100 ms, and the later wind
  // shows that it runs just once.
  clock().wind(99);
  EXPECT_EQ(calls, 0);
  clock().wind(1);
  EXPECT_EQ(calls, 1);
  // Also lets enough time pass for a frame rate to be measured, which logMemory() then writes.
  clock().wind(3000);
  EXPECT_EQ(calls, 1);
  RT3_vs_RT2::logMemory();
  EXPECT_THAT(StaticFunctions::getTraces(), HasSubstr("\"FPS: \",29]"));
}

TEST_F(Screen, ShowsErrorsThatThePlayerCanMail) {
  // There is no root container yet, so this error has no place to appear and is absent from the
  // mail below.
  RT3_vs_RT2::showError("lost");
  stage().add(clip);
  StaticFunctions::setRootContainer(clip);
  RT3_vs_RT2::showError("one ");
  RT3_vs_RT2::showError("two");
  // The panel is the stage's last child and so lies on top. Both errors share it, their texts
  // joined; child 1 is the text, 2 sends and 3 closes.
  const Ref<Container> panel = stage().children().back().as<Container>();
  const Ref<DisplayObject> send = panel->at(2);
  const Ref<DisplayObject> close = panel->at(3);
  send->dispatch(PointerEvent(PointerEvent::CLICK, {}));
  ASSERT_EQ(world().device().opened().size(), 1u);
  // The text is escaped for use in an address: a space becomes %20 and a line break %0A.
  EXPECT_THAT(world().device().opened()[0], HasSubstr("body=one%20two%0A"));
  close->dispatch(PointerEvent(PointerEvent::CLICK, {}));
  EXPECT_FALSE(panel->visible());
  // After closing, the same panel is used again but starts with a fresh text, without "one two".
  RT3_vs_RT2::showError("new");
  EXPECT_EQ(panel->at(1).as<TextField>()->text(), "new");
}

}  // namespace
}  // namespace bg
