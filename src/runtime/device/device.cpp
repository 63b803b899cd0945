/*
 * Turns SDL's window and app events into lifecycle events and wraps the system services that the
 * app uses. SDL events enter through take(), which calls the same activate(), deactivate() and
 * exit() as direct callers; the flags active_ and hasExited_ keep repeated reports of one state
 * from raising an event again. Links, the clipboard and the screen saver reach the system only if
 * the world is visible; otherwise just the object's own state changes.
 */
#include "runtime/device/device.h"

#include "runtime/data/letter_case.h"
#include "runtime/sound/sound.h"
#include "runtime/world/world.h"

#include <SDL2/SDL.h>
#include <malloc.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <memory>

namespace bg {

namespace {

constexpr double SCREEN_TIME = 120'000;  // milliseconds

}  // namespace

Device& World::device() {
  static const PerWorld<Device> device;
  return run([]() -> Device& { return *device; });
}

void Device::activate() {
  // The flag changes before the dispatch, so listeners already read the new active(), and a focus
  // event that follows a foreground event raises nothing.
  if (std::exchange(active_, true)) return;
  dispatch(DeviceEvent(DeviceEvent::ACTIVATE));
}

void Device::deactivate() {
  if (!std::exchange(active_, false)) return;
  dispatch(DeviceEvent(DeviceEvent::DEACTIVATE));
}

void Device::suspend() {
  // An active app gets DEACTIVATE before SUSPEND, an inactive one SUSPEND alone.
  deactivate();
  dispatch(DeviceEvent(DeviceEvent::SUSPEND));
}

void Device::exit() {
  if (!std::exchange(hasExited_, true)) dispatch(DeviceEvent(DeviceEvent::EXITING));
}

void Device::take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) activate();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) deactivate();
      break;
    case SDL_APP_DIDENTERFOREGROUND:  // such events come on phones only
      World::current().sound().resume();
      activate();
      break;
    case SDL_APP_WILLENTERBACKGROUND:  // no suspend: signing in sends the app there, too
    case SDL_APP_DIDENTERBACKGROUND:
      // Both background events come here; the second finds active_ false and raises no second
      // DEACTIVATE.
      World::current().sound().pause();
      deactivate();
      break;
    case SDL_MOUSEBUTTONDOWN:
      keepScreenOn();
      break;
    case SDL_APP_TERMINATING:
      exit();
      break;
    case SDL_DROPFILE:  // how phones hand over a link
      dispatch(InvokeEvent(InvokeEvent::OPEN_URL, {event.drop.file}));
      break;
    default:
      break;
  }
}

void Device::open(const Text& address) {
  const Text small = lowerCase(address);
  const bool allowed = std::any_of(allowed_.begin(), allowed_.end(), [&](const Text& beginning) {
    return small.starts_with(lowerCase(beginning));
  });
  if (!allowed) throw Error("The app may not open " + address);
  // Recorded before the attempt, so an address that SDL fails to open is in opened() too.
  opened_.push_back(address);
  // The address is passed as one argument; no shell interprets it.
  if (World::current().setup().visible && SDL_OpenURL(address.c_str()) != 0) {
    throw Error("Cannot open " + address + ": " + SDL_GetError());
  }
}

void Device::keepScreenOn() {
  // A new timer replaces the last one, so isScreenKeptOn() counts from the latest call: calls at 0
  // and 100 seconds make it last until 220.
  screenTime_ = make<Timer>(SCREEN_TIME, 1);
  screenTime_->start();
  if (!World::current().setup().visible) return;
  SDL_DisableScreenSaver();
  screenTime_->listen(Timer::COMPLETE, {this, [] { SDL_EnableScreenSaver(); }});
}

bool Device::isScreenKeptOn() const {
  return screenTime_ && screenTime_->running();
}

Text Device::clipboard() const {
  if (!World::current().setup().visible) return clipboard_;
  // SDL hands over a copy that must go back to SDL_free, also when validText() throws.
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return validText(text.get());
}

void Device::setClipboard(const Text& text) {
  clipboard_ = text;
  if (World::current().setup().visible) SDL_SetClipboardText(text.c_str());
}

Text Device::system() const {
  utsname names{};
  ::uname(&names);
  return std::string(names.sysname) + " " + names.release;
}

Text Device::description() const {
  const World::Setup& setup = World::current().setup();
  return "os=" + system() + "&cpu=" + std::to_string(SDL_GetCPUCount()) +
         "&screen=" + numberText(setup.width) + "x" + numberText(setup.height) +
         "&dpi=" + numberText(setup.dpi);
}

Device::Memory Device::memory() const {
  const auto heap = ::mallinfo2();
  // Blocks mapped on their own are not part of arena, so hblkhd is added to the total.
  return {static_cast<std::int64_t>(heap.arena + heap.hblkhd),
          static_cast<std::int64_t>(heap.fordblks), ownMemory()};
}

std::int64_t Device::ownMemory() const {
  std::int64_t pages = 0;
  std::int64_t resident = 0;
  std::int64_t shared = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident >> shared;
  // The file counts pages: 5000 resident and 2000 shared ones of 4096 bytes give 12,288,000 bytes.
  // If it cannot be read, the result is 0.
  return (resident - shared) * ::sysconf(_SC_PAGESIZE);
}

}  // namespace bg
