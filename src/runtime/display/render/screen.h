#pragma once

#include "runtime/core/object.h"
#include "runtime/display/geometry.h"

#include <memory>

struct SDL_Renderer;
struct SDL_Surface;

namespace bg {

class Pixels;
class Window;

/// The render target: a surface in memory, which a window can show, or a phone's GPU. Elsewhere
/// SDL_RENDER_DRIVER selects a GPU.
class Screen {
 public:
  /// `window` may be null.
  Screen(Point size, const Window* window);

  SDL_Renderer* renderer() const { return renderer_.get(); }
  Rect area() const { return {0, 0, size_.x, size_.y}; }
  /// Whether the picture persists between frames. A GPU needs a full redraw each time.
  bool keeps() const { return surface_ != nullptr; }
  /// Presents an area.
  void show(const Rect& part) const;
  Ref<Pixels> picture(const Rect& part) const;

 private:
  Point size_;
  const Window* window_;
  std::shared_ptr<SDL_Surface> surface_;
  std::shared_ptr<SDL_Renderer> renderer_;
};

}  // namespace bg
