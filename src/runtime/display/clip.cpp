/*
 * Plays a timeline by moving, adding and removing the children that belong to its tracks. Both
 * playback and jumps go through show(), which sets the frame, begins sounds, updates the children
 * and finally runs the frame's action. Listeners and actions may call back into the clip at each
 * of these steps, so the order matters and the frame is checked again before the action.
 */
#include "runtime/display/clip.h"

#include "runtime/display/display_event.h"
#include "runtime/display/frame_ticker.h"

#include <algorithm>

namespace bg {

namespace {

double moved(double now, double last, double next) {
  // Keeps the game's own offset: a child moved from 10 to 12 goes to 17 when the timeline goes
  // from 10 to 15. An untouched value takes the next one exactly, so rounding errors do not add
  // up.
  return now == last ? next : now + next - last;
}

std::int32_t frameOf(const Timeline& timeline, std::string_view label) {
  const auto frame = timeline.find(label);
  if (!frame) throw Error("No frame has the label \"" + std::string(label) + "\"");
  return *frame;
}

}  // namespace

Clip::Clip() : Clip(make<Timeline>(), {}) {}

Clip::Clip(Ref<Timeline> timeline, std::vector<Ref<DisplayObject>> children)
    : timeline_(std::move(timeline)) {
  if (children.size() != timeline_->tracks.size()) throw Error("Each track needs a child");
  for (Ref<DisplayObject>& child : children) {
    // The child's present state counts as the last pose, so the first showParts() sets the
    // timeline's values exactly.
    const Pose pose{child->x(),      child->y(),        child->scaleX(),
                    child->scaleY(), child->rotation(), child->alpha()};
    parts_.push_back({std::move(child), pose});
  }
  showParts();
  if (timeline_->sounds.empty()) return;
  // With the current frame as the last one, only sounds that start on it begin: a clip added on
  // frame 5 does not begin a sound of frames 3 to 8.
  listen(DisplayEvent::ADDED, {this, [this] { beginSounds(frame_); }});
}

void Clip::play() {
  if (playing_ || frameCount() == 1) return;
  playing_ = true;
  FrameTicker::play(this);
}

void Clip::stop() {
  playing_ = false;
}

void Clip::playFrom(std::int32_t frame) {
  // Playing starts first, so a frame action that calls stop() has the last word.
  play();
  show(frame);
}

void Clip::playFrom(std::string_view label) {
  playFrom(frameOf(*timeline_, label));
}

void Clip::stopAt(std::int32_t frame) {
  stop();
  show(frame);
}

void Clip::stopAt(std::string_view label) {
  stopAt(frameOf(*timeline_, label));
}

Text Clip::label() const {
  for (const Timeline::Label& each : labels()) {
    if (each.frame == frame_) return each.name;
  }
  return nullptr;
}

void Clip::onFrame(std::int32_t frame, Callback<> action) {
  if (action) {
    actions_[frame] = std::move(action);
  } else {
    actions_.erase(frame);
  }
}

void Clip::advance() {
  if (!playing_) return;
  if (frame_ < frameCount()) return show(frame_ + 1);
  timeline_->loops ? show(1) : stop();
}

void Clip::show(std::int32_t frame) {
  frame = std::clamp(frame, 1, frameCount());
  // Showing the current frame again repeats neither its sounds nor its action.
  if (frame == frame_) return;
  beginSounds(std::exchange(frame_, frame));
  showParts();
  if (frame != frame_) return;  // a child's listener has changed the frame
  const auto found = actions_.find(frame_);
  if (found == actions_.end()) return;
  // The copy keeps the callback alive if it replaces or removes itself through onFrame().
  const Callback<> action = found->second;
  action();
}

void Clip::showParts() {
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    Part& part = parts_[i];
    const std::optional<Pose> pose = timeline_->pose(i, frame_);
    const Ref<DisplayObject> child = part.child;
    const bool inside = child->parent() == this;
    // A child that the game removed stays away while its part is shown; it can return only after a
    // frame without a pose.
    const bool comes = pose && !part.shown && !child->parent();
    part.shown = pose.has_value();
    if (!pose && inside) remove(child);
    if (pose && (comes || inside)) {
      const Pose last = std::exchange(part.pose, *pose);
      child->moveTo(moved(child->x(), last.x, pose->x), moved(child->y(), last.y, pose->y));
      child->setScaleX(moved(child->scaleX(), last.scaleX, pose->scaleX));
      child->setScaleY(moved(child->scaleY(), last.scaleY, pose->scaleY));
      child->setRotation(moved(child->rotation(), last.rotation, pose->rotation));
      child->setAlpha(moved(child->alpha(), last.alpha, pose->alpha));
    }
    const Timeline::Span* span = timeline_->span(i, frame_);
    if (span != nullptr && span != part.span && span->dress) span->dress(*child);
    part.span = span;
    // Added last, so listeners for ADDED find the child posed and dressed.
    if (comes) addAt(child, indexOfPart(i));
  }
}

void Clip::beginSounds(std::int32_t lastFrame) {
  const std::int32_t frame = frame_;
  for (const Timeline::Sound& sound : timeline_->sounds) {
    const auto holds = [&](std::int32_t one) { return sound.first <= one && one <= sound.last; };
    // For a sound of frames 3 to 8, going from 2 to 5 begins it, 5 to 6 does not, and 8 to 3
    // begins it again.
    if (frame == sound.first || (holds(frame) && !holds(lastFrame))) {
      dispatch(SoundEvent(SoundEvent::BEGIN, sound.name));
    }
  }
}

std::size_t Clip::indexOfPart(std::size_t part) const {
  while (part > 0) {
    // Finds the nearest lower part that is still a child and goes right above it, whatever else
    // the game has added; with none, the child goes to the bottom.
    const std::ptrdiff_t below = indexOf(parts_[--part].child);
    if (below >= 0) return static_cast<std::size_t>(below) + 1;
  }
  return 0;
}

}  // namespace bg
