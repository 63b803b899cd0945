/*
 * Wraps the display tree in small helpers for finding, creating, scaling and naming display
 * objects, and for attaching press, mouse and keyboard handlers. Work that needs a stage goes
 * through one polling helper, which calls back when the object has reached it. The root container
 * is held per world; it ends the paths of display objects and leads to the stage on which messages
 * are shown. The frame rate is measured only after waitForStage has found its clip on the stage,
 * and logMemory reports it.
 */
#include "framework/rt3_vs_rt2.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/rt3_error_message.h"
#include "framework/records/qdrjson.h"
#include "framework/timers/listeners.h"
#include "framework/timers/my_timeout.h"
#include "runtime/art/art.h"
#include "runtime/device/device.h"
#include "runtime/display/display_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/storage/beside_program.h"
#include "runtime/world/world.h"

#include <memory>

namespace bg {

namespace {

// Held weakly, so this does not keep the container alive; rootContainer gives null once it is gone
// or before it is set.
const PerWorld<Weak<Container>> root{};
const PerWorld<Logger> keyboardLog{"addKeyboardListener", 5};

/// Counts frames, 36 at a time.
class FrameRate final : public Object {
 public:
  void start() {
    started_ = World::now();
    World::current().stage().listen(DisplayEvent::FRAME, {this, &FrameRate::count});
  }
  std::int32_t current() const { return current_; }

 private:
  static constexpr std::int32_t SPAN = 36;

  void count() {
    if (frames_ < SPAN) {
      ++frames_;
      return;
    }
    const std::int64_t now = World::now();
    // The elapsed milliseconds are turned into frames per second: 2000 ms give 1000 * 36 / 2000 =
    // 18.
    current_ = static_cast<std::int32_t>(1000 * SPAN / (now - started_));
    frames_ = 0;
    started_ = now;
  }

  // Reported until the first span has been measured.
  std::int32_t current_ = 18;
  std::int32_t frames_ = 0;
  std::int64_t started_ = 0;
};
const PerWorld<FrameRate> frameRate{};

/// Polls until the object is on the stage, then calls back.
void callOnStage(const Text& zoneName, const Ref<DisplayObject>& object, std::int32_t period,
                 const Callback<>& func) {
  // The closure shares ownership of the interval because it runs after this function has returned
  // and must still be able to stop it. The object is captured as a raw pointer, so the closure
  // itself does not keep it alive.
  const auto interval = std::make_shared<MyInterval>(zoneName);
  const auto look = [interval, object = object.get(), func] {
    if (!object->stage()) return;
    // Stopped before the call, so that a later tick does not call func again, even when func
    // throws.
    interval->clear();
    func();
  };
  interval->start({object, look}, period);
}

// Both listeners sit on the stage, not on the container that the caller passed, and each carries
// its own fixed isDown flag.
void listenToKeys(const Ref<Stage>& stage, const Callback<bool, const KeyEvent::Key&>& func) {
  keyboardLog->info("Added KeyboardListener to Stage");
  for (const auto& [type, isDown] : {std::pair{KeyEvent::DOWN, true}, {KeyEvent::UP, false}}) {
    RT3_vs_RT2::myAddEventListener(
        "keyboard-stage", stage, type,
        {stage, [func, isDown = isDown](const KeyEvent& event) { func(isDown, event.key); }});
  }
}

/// The label of the section that contains the current frame; null when there is none.
Text currentLabel(const Clip& clip) {
  Text current;
  for (const Timeline::Label& label : clip.labels()) {
    // The last label that does not lie beyond the current frame wins, which relies on the labels
    // being in ascending order of frame. With "open" at 1 and "closed" at 10, frame 7 gives
    // "open".
    if (label.frame <= clip.frame()) current = label.name;
  }
  return current;
}

// Climbs from the object to its ancestors and puts each name in front of the path. The climb ends
// at the root container, at an object without a name or at the top of the tree, and the one it
// ends at is left out. The root container itself therefore has an empty path.
Text displayPathOf(const Ref<DisplayObject>& object, bool withFrames) {
  std::string path;
  for (Ref<DisplayObject> next = object; next && !next->name().isNull(); next = next->parent()) {
    if (next == StaticFunctions::rootContainer()) break;
    std::string part = "." + next->name();
    if (const auto clip = next.as<Clip>(); clip && withFrames) {
      const Text label = currentLabel(*clip);
      part += "[frame=" + (label.isNull() ? "null" : label) + "]";
    }
    path = part + path;
  }
  return path;
}

Ref<Clip> addClip(const Ref<Container>& container, const Ref<Clip>& clip, const Text& name) {
  clip->setName(name);
  container->add(clip);
  return clip;
}

// The name must stay the same as the one that addOnPress and addOnMouseOver register under, or
// their handlers would not be matched.
void removeHandlers(const Ref<DisplayObject>& object) {
  RT3_vs_RT2::myRemoveAllEventListeners("rt3_vs_rt2", object);
}

}  // namespace

void StaticFunctions::setRootContainer(const Ref<Container>& container) {
  *root = container;
}
Ref<Container> StaticFunctions::rootContainer() {
  return root->lock();
}

namespace RT3_vs_RT2 {

Text getDisplayObjectDesc(const Ref<DisplayObject>& object) {
  return displayPathOf(object, true);
}
Text getDisplayObjectDescNoFrames(const Ref<DisplayObject>& object) {
  return displayPathOf(object, false);
}

Ref<DisplayObject> getChild(const Ref<Container>& container, const Text& childName) {
  const Ref<DisplayObject> child = container->child(childName);
  if (!child) {
    StaticFunctions::throwError("Missing child=" + childName +
                                " in container=" + getDisplayObjectDesc(container));
  }
  return child;
}

// A missing child still throws, in getChild; only a child of another type gives null.
Ref<Clip> getMovieChild(const Ref<Container>& container, const Text& childName) {
  return getChild(container, childName).as<Clip>();
}

Ref<Clip> createEmptyClip(const Ref<Container>& container, const Text& name) {
  return addClip(container, make<Clip>(), name);
}

Ref<Clip> createMovieInstance(const Ref<Container>& container, const Text& linkageName,
                              const Text& name) {
  return addClip(container, Art::create(linkageName), name);
}

// The object must be in a container, since its parent is used without a check.
void removeMovie(const Ref<DisplayObject>& object) {
  object->parent()->remove(object);
}

bool isOnStage(const Ref<DisplayObject>& object) {
  return static_cast<bool>(object->stage());
}

void scaleMovie(const Ref<DisplayObject>& object, std::int32_t x, std::int32_t y) {
  scaleMovieX(object, x);
  scaleMovieY(object, y);
}
void scaleMovieX(const Ref<DisplayObject>& object, std::int32_t percentage) {
  // Dividing by 100.0 keeps the fraction: 50 becomes 0.5, where an integer division would give 0.
  object->setScaleX(percentage / 100.0);
}
void scaleMovieY(const Ref<DisplayObject>& object, std::int32_t percentage) {
  object->setScaleY(percentage / 100.0);
}
void setAlpha(const Ref<DisplayObject>& object, std::int32_t percentage) {
  object->setAlpha(percentage / 100.0);
}
void setVisible(const Ref<DisplayObject>& object, bool isVisible) {
  object->setVisible(isVisible);
}
void setMovieXY(const Ref<DisplayObject>& object, std::int32_t x, std::int32_t y) {
  object->moveTo(x, y);
}

void addOnPress(const Ref<DisplayObject>& object, const Listener& func, bool isActive) {
  // Old handlers go first even when the object stays active, so repeated calls do not pile up
  // listeners.
  removeHandlers(object);
  if (isActive) myAddEventListener("rt3_vs_rt2", object, PointerEvent::DOWN, func);
}

void addOnMouseOver(const Ref<DisplayObject>& object, const Listener& pressedOn,
                    const Listener& mouseOver, const Listener& mouseOut, bool isActive) {
  // This has to come before the other two registrations, because it removes the handlers under the
  // shared name and would take them away again.
  addOnPress(object, pressedOn, isActive);
  if (!isActive) return;
  myAddEventListener("rt3_vs_rt2", object, PointerEvent::OVER, mouseOver);
  myAddEventListener("rt3_vs_rt2", object, PointerEvent::OUT, mouseOut);
}

void addKeyboardListener(const Ref<Container>& container,
                         const Callback<bool, const KeyEvent::Key&>& func) {
  if (isOnStage(container)) return listenToKeys(container->stage(), func);
  keyboardLog->info(
      "Called addKeyboardListener, but stage is still null, so we set an interval until stage is "
      "ready");
  // The stage is looked up only when this runs, as it is still null at the time of capture.
  const auto attach = [object = container.get(), func] {
    keyboardLog->info("stage is ready, so we now call addKeyboardListener");
    listenToKeys(object->stage(), func);
  };
  callOnStage("addKeyboardListener", container, 200, {container, attach});
}

// Goes through the interval even if the clip is already on the stage, unlike addKeyboardListener,
// which then attaches at once.
void waitForStage(const Ref<Clip>& clip, const Callback<>& func) {
  constexpr std::int32_t CHECK_STAGE_EVERY_MILLI = 100;
  StaticFunctions::debugPrint("waitForStage...");
  const auto loaded = [func] {
    StaticFunctions::debugPrint("stage loaded!");
    // Started before func, so the measured time covers whatever func does but not the wait for the
    // stage.
    frameRate->start();
    func();
  };
  callOnStage("waitForStage", clip, CHECK_STAGE_EVERY_MILLI, {clip, loaded});
}

void logMemory() {
  static const PerWorld<Logger> log{"Memory", 60};
  // The shift divides by 1048576, which turns bytes into mebibytes: 52428800 becomes 50.
  log->info(World::current().device().ownMemory() >> 20, "FPS: ", frameRate->current());
}

Text getLoaderInfoUrl() {
  return "file://" + besideProgram("backgammon").string();
}

void showMessage(const Text& message, const Text& kind) {
  const Ref<Container> container = StaticFunctions::rootContainer();
  const Ref<Stage> stage = container ? container->stage() : nullptr;
  StaticFunctions::debugPrint("Showing message: msg kind=" + kind +
                              " graphics=" + QDRJSON::logText(container) +
                              " graphics.stage=" + QDRJSON::logText(stage));
  // Without a root container on a stage there is nowhere to show the panel, and the message ends
  // up only in the debug output above.
  if (!stage) return;
  // One panel per world serves all messages, so a later text is added to the same panel as the
  // earlier ones.
  static const PerWorld<RT3_ErrorMessage> overlay{};
  stage->add(Ref<DisplayObject>(&*overlay));
  overlay->addText(message);
  StaticFunctions::debugPrint("Finished showing message");
}

void showError(const Text& message) {
  showMessage(message, "error");
}

}  // namespace RT3_vs_RT2

}  // namespace bg
