/*
 * Drives clips with a hand-wound clock and checks which frame they show and which callbacks have
 * run. The fixture puts clips on the stage and winds whole frame periods, while a Notebook
 * collects the callbacks' texts in order. One test needs no clock: it puts up the modal shade and
 * looks for it at a point of the stage.
 */
#include "app/helpers/animation.h"

#include "app/display/display_port.h"
#include "app/display/modal.h"
#include "app/helpers/label_animator.h"
#include "app/helpers/static_gui.h"
#include "runtime/display/stage.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

class Notebook : public Object {
 public:
  Callback<> note(const std::string& what) {
    return {this, [this, what] { notes.push_back(what); }};
  }
  std::vector<std::string> notes;
};

class Animations : public WorldTest {
 protected:
  Ref<Clip> clip(std::int32_t frames, const std::vector<Timeline::Label>& labels = {}) {
    const auto timeline = make<Timeline>();
    timeline->frames = frames;
    timeline->labels = labels;
    const auto made = make<Clip>(timeline, std::vector<Ref<DisplayObject>>());
    world().stage().add(made);
    return made;
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) clock().wind(Frames::PERIOD);
  }
  const Ref<Notebook> witness_ = make<Notebook>();
};

TEST_F(Animations, PlayOnceAndAreRemoved) {
  const Ref<Clip> cup = clip(5);
  const Ref<Clip> dot = clip(1);
  Animation::playAndRemove(cup, witness_->note("cup done"), witness_->note("dice"), 3);
  Animation::playAndRemove(dot, witness_->note("dot done"), witness_->note("dot"));
  // The cup is already playing, so this second call has no effect: "twice" is missing from the
  // notes below.
  Animation::playAndRemove(cup, witness_->note("twice"));
  frames(1);
  EXPECT_EQ(cup->frame(), 2);
  // Four periods in all take the cup from frame 1 to 5, its last; "dice" was due at frame 3 and so
  // precedes "cup done".
  frames(3);
  EXPECT_THAT(witness_->notes, ElementsAre("dot", "dot done", "dice", "cup done"));
  EXPECT_FALSE(cup->parent() || dot->parent());
}

TEST_F(Animations, SkipFramesWhereTheyComeLate) {
  const Ref<Clip> cup = clip(5);
  // The times since the start at 100 are 29, 95 and 900; the last would lead far beyond the clip
  // and is held at frame 5.
  EXPECT_EQ(StaticGUI::getCurAnimFrame(cup, 129, 100), 1);
  EXPECT_EQ(StaticGUI::getCurAnimFrame(cup, 195, 100), 4);
  EXPECT_EQ(StaticGUI::getCurAnimFrame(cup, 1000, 100), 5);
}

TEST_F(Animations, PlayTheSectionOfALabel) {
  const Ref<Clip> seat = clip(9, {{1, "show"}, {4, "event"}, {5, "loop"}, {8, "last"}});
  const auto animator = make<LabelAnimator>(seat);
  animator->onEvent("event", witness_->note("event"));
  animator->play("show", false, witness_->note("shown"));
  // The section of "show" ends at frame 3, before the next label at 4. The listener for that next
  // label is still called, ahead of the completion callback.
  frames(6);
  EXPECT_EQ(seat->frame(), 3);
  EXPECT_THAT(witness_->notes, ElementsAre("event", "shown"));

  animator->play("loop", true, witness_->note("never"));
  // Seven periods are more than the three frames 5 to 7, so the clip must have wrapped.
  frames(7);
  EXPECT_TRUE(seat->playing() && seat->frame() >= 5 && seat->frame() < 8) << seat->frame();

  animator->play("last", false, witness_->note("end"));
  // No label follows 8, so this section runs to the clip's end at 9.
  frames(4);
  EXPECT_EQ(seat->frame(), 9);
  animator->stop("show");
  EXPECT_EQ(seat->frame(), 1);
  animator->dispose();
  // A disposed animator ignores play, and the clip stays at frame 1.
  animator->play("loop");
  frames(2);
  EXPECT_EQ(seat->frame(), 1);
  EXPECT_EQ(witness_->notes.back(), "end");
}

TEST_F(Animations, TheShadeBlocksTaps) {
  Stage& stage = world().stage();
  const Ref<DisplayPort> port = DisplayPort::create(&stage);
  const auto layer = make<Container>();
  port->add(layer);
  const auto icon = make<Clip>();
  Modal::create(layer, icon);
  // Hiding a shade that is not up must do no harm.
  Modal::hide();
  Modal::show(true);
  Modal::show(false);
  EXPECT_EQ(icon->parent(), layer);
  EXPECT_TRUE(stage.objectAt({1, 1}).is<Modal>());
  Modal::hide();
  EXPECT_EQ(layer->size(), 0u);
  Modal::show(true);  // and the app ends
}

}  // namespace
}  // namespace bg
