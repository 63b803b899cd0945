#include "runtime/display/render/window.h"

#include "runtime/core/error.h"
#include "runtime/display/pixels.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdint>
#include <random>
#include <string_view>
#include <vector>

namespace bg {

namespace {

constexpr double DECORATION = 48;  // room for the title bar and the borders, in pixels
constexpr double USUAL_LINES = 1080;

struct Desktop {
  SDL_Rect whole{};
  SDL_Rect usable{};  // without the panels
};

/// Beside a second monitor, some desktops report that nothing of the first one is usable, or next
/// to nothing. No panel takes half of it, so all of it counts then.
Desktop desktop() {
  Desktop found;
  SDL_GetDisplayBounds(0, &found.whole);
  const bool isKnown = SDL_GetDisplayUsableBounds(0, &found.usable) == 0;
  const bool hasRoom = found.usable.w > found.whole.w / 2 && found.usable.h > found.whole.h / 2;
  if (!isKnown || !hasRoom) found.usable = found.whole;
  return found;
}

Point fitToDesktop(Point size, bool grows) {
  const auto [whole, usable] = desktop();
  if (usable.w == 0) return size;
  const double wanted = grows ? std::max(1.0, whole.h / USUAL_LINES) : 1.0;
  const double scale =
      std::min({wanted, (usable.w - DECORATION) / size.x, (usable.h - DECORATION) / size.y});
  return {size.x * scale, size.y * scale};
}

/// Whether the game has the screen to itself, and a GPU.
bool isPhone() {
  const std::string_view platform = SDL_GetPlatform();
  return platform == "Android" || platform == "iOS";
}

/// Chooses a place by chance, so that a second game does not open exactly over the first. On X11,
/// SDL itself would choose the middle, and keep the window manager from choosing.
SDL_Point placeOnDesktop(Point size) {
  const SDL_Rect usable = desktop().usable;
  std::random_device chance;
  const auto within = [&](int begin, double room) {
    return std::uniform_int_distribution(begin,
                                         begin + std::max(0, static_cast<int>(room)))(chance);
  };
  return {within(usable.x, usable.w - size.x - DECORATION),
          within(usable.y, usable.h - size.y - DECORATION)};
}

}  // namespace

Window::Window(Point size, bool grows) : window_(nullptr, SDL_DestroyWindow) {
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // Otherwise the game would have to show a Japanese word while it is being composed.
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
  // Some versions of SDL prefer Wayland to X11. There, without a GPU, a frame takes three times as
  // long. Without a display, some silently fall back on a driver that shows nothing: it is not in
  // this list.
  if (SDL_GetPlatform() == std::string_view("Linux")) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11,wayland,kmsdrm", SDL_HINT_DEFAULT);
  }
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    throw Error("There is no display. Without one, use --headless");
  }
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  // Otherwise SDL presents even software output through OpenGL, which without a GPU costs 100 MB
  // and 5 ms a frame. On Wayland it has no other way.
  if (driver == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  // For a resizable window, phones would allow the upright orientations as well.
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
  size = fitToDesktop(size, grows);
  const SDL_Point place = placeOnDesktop(size);
  // A GPU draws in the screen's own pixels. SDL's surface for software output has no more pixels
  // than the window has units.
  const std::uint32_t density = wantsGpu() ? SDL_WINDOW_ALLOW_HIGHDPI : 0;
  // A phone would show its bars as well, and take a swipe from the edge for one of its own.
  const std::uint32_t screen = isPhone() ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0;
  window_.reset(SDL_CreateWindow("", place.x, place.y, static_cast<int>(size.x),
                                 static_cast<int>(size.y),
                                 SDL_WINDOW_RESIZABLE | density | screen));
  if (!window_) throw Error(std::string("No window could be opened: ") + SDL_GetError());
  SDL_SetWindowMinimumSize(window_.get(), static_cast<int>(std::min(size.x, 480.0)),
                           static_cast<int>(std::min(size.y, 320.0)));
  if (!wantsGpu() && SDL_GetWindowSurface(window_.get()) == nullptr) {
    throw Error("SDL's driver " + std::string(driver) +
                " can show nothing in a window. SDL_VIDEODRIVER selects another");
  }
}

Window::~Window() {
  window_.reset();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::wantsGpu() {
  const char* driver = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
  if (driver != nullptr) return driver != std::string_view("software");
  // On a desktop without a GPU, SDL would use software OpenGL, which is slower than its own
  // renderer.
  return isPhone();
}

Point Window::size() const {
  int width = 0;
  int height = 0;
  SDL_GetWindowSizeInPixels(window_.get(), &width, &height);
  return {static_cast<double>(width), static_cast<double>(height)};
}

double Window::density() const {
  int width = 0;
  SDL_GetWindowSize(window_.get(), &width, nullptr);
  return width > 0 ? size().x / width : 1;
}

Point Window::fullScreen() const {
  SDL_DisplayMode mode{};  // in units
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_.get()), &mode);
  return {density() * mode.w, density() * mode.h};
}

void Window::setTitle(const Text& title) {
  SDL_SetWindowTitle(window_.get(), title.c_str());
}

void Window::setIcon(const Pixels& icon) {
  std::vector<std::uint32_t> colours;
  for (std::int32_t y = 0; y < icon.height(); ++y) {
    for (std::int32_t x = 0; x < icon.width(); ++x) colours.push_back(icon.at(x, y));
  }
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
      SDL_CreateRGBSurfaceWithFormatFrom(colours.data(), icon.width(), icon.height(), 32,
                                         4 * icon.width(), SDL_PIXELFORMAT_ARGB8888),
      SDL_FreeSurface);
  SDL_SetWindowIcon(window_.get(), surface.get());
}

void Window::setFullScreen(bool full) {
  SDL_SetWindowFullscreen(window_.get(), full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

}  // namespace bg
