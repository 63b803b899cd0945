/*
 * Advances playing clips and dispatches FRAME, each in its own phase of a frame. Objects are
 * enlisted through weak references, so the lists keep nothing alive. Each phase drops stale
 * entries first and requests another frame only while some remain, so idle lists cause no further
 * frames.
 */
#include "runtime/display/beat.h"

#include "runtime/display/clip.h"
#include "runtime/display/display_event.h"
#include "runtime/world.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Beat> beat{};

template <class T>
void enlist(std::vector<Weak<T>>& all, T* one) {
  const Weak<T> entry(one);
  const auto same = [&](const Weak<T>& other) { return other.same(entry); };
  // An object listed twice would be served twice per frame.
  if (std::none_of(all.begin(), all.end(), same)) all.push_back(entry);
  World::current().frames().request();
}

}  // namespace

Beat::Beat() {
  Frames& frames = World::current().frames();
  frames.join(Frames::Phase::Clips, {this, &Beat::moveClips});
  frames.join(Frames::Phase::Event, {this, &Beat::tellFrame});
}

void Beat::play(Clip* clip) {
  enlist(beat->playing_, clip);
}

void Beat::tell(DisplayObject* listener) {
  enlist(beat->listening_, listener);
}

void Beat::moveClips() {
  // A stopped clip leaves the list only here, so one restarted before this phase simply keeps its
  // entry.
  std::erase_if(playing_, [](const Weak<Clip>& each) {
    const Ref<Clip> clip = each.lock();
    return !clip || !clip->playing();
  });
  if (playing_.empty()) return;
  World& world = World::current();
  world.frames().request();
  // Callbacks may enlist more objects, which would invalidate a loop over the list itself;
  // newcomers wait for the next frame.
  const std::vector<Weak<Clip>> now = playing_;
  for (const Weak<Clip>& each : now) {
    if (const Ref<Clip> clip = each.lock()) world.serve([&] { clip->advance(); });
  }
}

void Beat::tellFrame() {
  std::erase_if(listening_, [](const Weak<DisplayObject>& each) {
    const Ref<DisplayObject> object = each.lock();
    return !object || !object->hasListeners(DisplayEvent::FRAME);
  });
  if (listening_.empty()) return;
  World& world = World::current();
  world.frames().request();
  const std::vector<Weak<DisplayObject>> now = listening_;
  for (const Weak<DisplayObject>& each : now) {
    const Ref<DisplayObject> object = each.lock();
    if (object) world.serve([&] { object->dispatch(DisplayEvent(DisplayEvent::FRAME)); });
  }
}

}  // namespace bg
