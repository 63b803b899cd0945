/*
 * Drives a five-frame Clip, and a nine-frame one with sounds, by winding the world's clock or
 * jumping with stopAt(), and checks the frame, children, actions and sounds that result. The
 * timeline describes each child by spans of frames, while the child objects themselves are handed
 * to the clip once and reused. Several tests continue from the state their earlier steps left, so
 * the order of jumps matters.
 */
#include "runtime/display/clip.h"

#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class ClipTest : public WorldTest {
 protected:
  /// Five frames; "dot" moves evenly from frame 1 to 4, "tip" shows in 2 and 3 only.
  static Ref<Clip> clip() {
    const auto timeline = make<Timeline>();
    timeline->frames = 5;
    timeline->labels = {{1, "up"}, {4, "down"}};
    // Spans include both their first and last frame. The flag on the first one makes it glide
    // towards the next span, so x goes 0, 10, 20, 30 over frames 1 to 4. Tracks and objects pair
    // up by index: dot, then tip.
    timeline->tracks = {
        {{1, 3, {.x = 0, .rotation = 350}, true}, {4, 5, {.x = 30, .rotation = 20}}},
        {{2, 3, {.x = 5}}},
    };
    const auto dot = make<Container>();
    const auto tip = make<Container>();
    dot->setName("dot");
    tip->setName("tip");
    return make<Clip>(timeline, std::vector<Ref<DisplayObject>>{dot, tip});
  }
};

TEST_F(ClipTest, AdvancesOneFramePerTickAndLoops) {
  const Ref<Clip> clip = ClipTest::clip();
  std::string seen;
  clip->listen(DisplayEvent::FRAME, {clip, [&] { seen += std::to_string(clip->frame()); }});
  clip->play();
  this->clock().wind(33 * 6);
  // The starting frame 1 is not announced. After 5 the clip goes straight on with 1.
  EXPECT_EQ(seen, "2345123");
  clip->stopAt("down");
  this->clock().wind(100);
  EXPECT_EQ(clip->frame(), 4);
  EXPECT_EQ(clip->label(), "down");
  EXPECT_THROW(clip->stopAt("sideways"), Error);
}

TEST_F(ClipTest, AsksForNoFramesWhenNothingPlays) {
  const Ref<Clip> clip = ClipTest::clip();
  clip->play();
  clock().wind(100);
  clip->stop();
  // Lets any frame that was requested before the stop run out, so that the count taken next is a
  // settled one.
  clock().wind(100);
  const std::int64_t frames = world().frames().count();
  clock().wind(1000);
  EXPECT_EQ(world().frames().count(), frames);
}

TEST_F(ClipTest, ChildrenComeGoAndMoveWithTheFrames) {
  const Ref<Clip> clip = ClipTest::clip();
  const Ref<DisplayObject> dot = clip->child("dot");
  EXPECT_FALSE(clip->child("tip"));
  clip->stopAt(2);
  const Ref<DisplayObject> tip = clip->child("tip");
  EXPECT_EQ(clip->indexOf(tip), 1);
  EXPECT_NEAR(dot->x(), 10, 1e-9);
  // From 350 to 20 is 30 degrees forwards through 360, or 10 a frame, rather than 330 backwards.
  EXPECT_NEAR(dot->rotation(), 360, 1e-9);  // the shorter way
  // The game's own move is kept as an offset: frame 2 placed the dot at 10, so it is now 100
  // ahead, and frame 4 gives 30 + 100 = 130.
  dot->setX(110);
  clip->stopAt(4);
  EXPECT_EQ(clip->child("dot"), dot);
  EXPECT_NEAR(dot->x(), 130, 1e-9);
  EXPECT_FALSE(tip->parent());
  clip->stopAt(3);
  // The same object returns, so references and listeners held by the game stay valid.
  EXPECT_EQ(clip->child("tip"), tip);
}

TEST_F(ClipTest, LeavesAloneWhatTheGameHasTakenOut) {
  const Ref<Clip> clip = ClipTest::clip();
  clip->stopAt(2);
  const Ref<DisplayObject> tip = clip->child("tip");
  const auto wrapper = make<Container>();
  clip->add(wrapper);
  // Once the tip has another parent, the timeline lets go of it: frame 5 does not remove it, and
  // frame 2 neither takes it back nor sets its x to 5.
  wrapper->add(tip);
  tip->moveTo(0, 0);
  clip->stopAt(5);
  clip->stopAt(2);
  EXPECT_EQ(tip->parent(), wrapper);
  EXPECT_EQ(tip->x(), 0);
}

TEST_F(ClipTest, RunsAnActionWhenItComesToItsFrame) {
  const Ref<Clip> clip = ClipTest::clip();
  int runs = 0;
  clip->onFrame(3, {clip, [&] {
                      EXPECT_TRUE(clip->child("tip"));
                      ++runs;
                    }});
  clip->playFrom(2);
  clock().wind(33 * 6);
  // From frame 2 the clip meets frame 3 at once and again after one loop.
  EXPECT_EQ(runs, 2);

  // Jumps on from within the ADDED event, while the clip is still busy placing its children. The
  // raw pointer keeps this handler from holding the clip itself.
  const auto skip = [clip = clip.get()] { clip->stopAt(3); };
  clip->stopAt(2);
  clip->child("tip")->listen(DisplayEvent::ADDED, {clip, skip});
  world().stage().add(clip);
  EXPECT_EQ(runs, 3);
  clip->stopAt(1);
  clip->stopAt(2);
  // The nested jump to 3 wins: when the outer stopAt(2) resumes, it must not put the clip back to
  // 2 or run the action twice.
  EXPECT_EQ(clip->frame(), 3);
  EXPECT_EQ(runs, 4);
}

TEST_F(ClipTest, BeginsItsSoundsOnTheStage) {
  const auto timeline = make<Timeline>();
  timeline->frames = 9;
  timeline->sounds = {{1, 1, "a"}, {4, 9, "b"}};
  const auto clip = make<Clip>(timeline, std::vector<Ref<DisplayObject>>{});
  std::string heard;
  Stage& stage = world().stage();
  stage.listen(SoundEvent::BEGIN,
               {clip, [&](Event& event) { heard += dynamic_cast<SoundEvent&>(event).sound; }});
  clip->stopAt(4);
  clip->stopAt(1);
  EXPECT_EQ(heard, "") << "off the stage";
  stage.add(clip);
  EXPECT_EQ(heard, "a");
  clip->play();
  clock().wind(33 * 9);
  EXPECT_EQ(heard, "aba") << "once a round";
  // The loop ended early in a new round, before frame 4. Frame 6 lies within the span of "b", so
  // the sound begins although its first frame was skipped.
  clip->stopAt(6);
  EXPECT_EQ(heard, "abab") << "also when a late frame was left out";
  // Moving back inside the same span and returning to the stage must not start "b" again.
  clip->stopAt(5);
  clip->detach();
  stage.add(clip);
  EXPECT_EQ(heard, "abab") << "it has begun before";
}

}  // namespace
}  // namespace bg
