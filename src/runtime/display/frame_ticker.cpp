/*
 * Keeps a list of playing clips and one of frame listeners per world, and serves them frame by
 * frame. play() and tell() enlist an object and request a frame; moveClips() and tellFrame() drop
 * finished entries, request the next frame and serve the rest. The entries are weak, so the lists
 * keep no object alive.
 */
#include "runtime/display/frame_ticker.h"

#include "runtime/display/clip.h"
#include "runtime/display/display_event.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<FrameTicker> ticker{};

template <class T>
void enlist(std::vector<Weak<T>>& all, T* one) {
  const Weak<T> entry(one);
  // A second entry would advance a clip twice in a frame.
  const auto same = [&](const Weak<T>& other) { return other.same(entry); };
  if (std::none_of(all.begin(), all.end(), same)) all.push_back(entry);
  World::current().frames().request();
}

}  // namespace

FrameTicker::FrameTicker() {
  Frames& frames = World::current().frames();
  frames.join(Frames::Phase::Clips, {this, &FrameTicker::moveClips});
  frames.join(Frames::Phase::Event, {this, &FrameTicker::tellFrame});
}

void FrameTicker::play(Clip* clip) {
  enlist(ticker->playing_, clip);
}

void FrameTicker::tell(DisplayObject* listener) {
  enlist(ticker->listening_, listener);
}

void FrameTicker::moveClips() {
  std::erase_if(playing_, [](const Weak<Clip>& each) {
    const Ref<Clip> clip = each.lock();
    return !clip || !clip->playing();
  });
  if (playing_.empty()) return;
  World& world = World::current();
  world.frames().request();
  // Loops over a copy, since code run by advance() may call play(), which can grow playing_. A
  // clip enlisted that way waits for the next frame.
  const std::vector<Weak<Clip>> now = playing_;
  for (const Weak<Clip>& each : now) {
    if (const Ref<Clip> clip = each.lock()) world.serve([&] { clip->advance(); });
  }
}

void FrameTicker::tellFrame() {
  std::erase_if(listening_, [](const Weak<DisplayObject>& each) {
    const Ref<DisplayObject> object = each.lock();
    return !object || !object->hasListeners(DisplayEvent::FRAME);
  });
  if (listening_.empty()) return;
  World& world = World::current();
  world.frames().request();
  // A listener added during the dispatch is first told in the next frame.
  const std::vector<Weak<DisplayObject>> now = listening_;
  for (const Weak<DisplayObject>& each : now) {
    const Ref<DisplayObject> object = each.lock();
    if (object) world.serve([&] { object->dispatch(DisplayEvent(DisplayEvent::FRAME)); });
  }
}

}  // namespace bg
