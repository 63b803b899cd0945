#pragma once

#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

#include <memory>

struct SDL_Window;

namespace bg {

class Pixels;

/// The game's window.
class Window {
 public:
  /// Opens it smaller, in proportion, where the desktop has no room; if it `grows`, larger where
  /// the desktop has more lines than usual. An Error without a display, or if nothing can be shown
  /// on it.
  Window(Point size, bool grows);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  /// Whether a GPU is to draw into a window, rather than a picture to be copied there.
  static bool wantsGpu();
  /// In pixels.
  Point size() const;
  /// Pixels per unit of the window, in which the system gives and takes places.
  double density() const;
  /// The size of the whole screen, in pixels.
  Point fullScreen() const;
  void setTitle(const Text& title);
  void setIcon(const Pixels& icon);
  void setFullScreen(bool full);
  SDL_Window* handle() const { return window_.get(); }

 private:
  std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> window_;
};

}  // namespace bg
