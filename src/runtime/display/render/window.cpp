#include "runtime/display/render/window.h"

#include "runtime/core/error.h"

#include <SDL2/SDL.h>

#include <string_view>

namespace bg {

Window::Window(Point size) : window_(nullptr, SDL_DestroyWindow) {
  // Else SDL shows even what was drawn in software through OpenGL, which without a graphics card is
  // software too: 100 MB and 5 ms a frame.
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  const bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  // Where there is no display, SDL quietly takes one that nobody sees.
  const bool chosen = SDL_GetHint(SDL_HINT_VIDEODRIVER) != nullptr;
  if (!started || (!chosen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))) {
    throw Error("There is no display. Without one, use --headless");
  }
  window_.reset(SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 static_cast<int>(size.x), static_cast<int>(size.y),
                                 SDL_WINDOW_RESIZABLE));
  if (!window_) throw Error(std::string("No window could be opened: ") + SDL_GetError());
}

Window::~Window() {
  window_.reset();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Point Window::fullScreen() const {
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_.get()), &mode);
  return {static_cast<double>(mode.w), static_cast<double>(mode.h)};
}

void Window::setTitle(const Text& title) {
  SDL_SetWindowTitle(window_.get(), title.c_str());
}

void Window::setFullScreen(bool full) {
  SDL_SetWindowFullscreen(window_.get(), full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

}  // namespace bg
