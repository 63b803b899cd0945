#pragma once

#include "runtime/core/object.h"
#include "runtime/display/geometry.h"

#include <memory>

struct SDL_Renderer;
struct SDL_Surface;

namespace bg {

class Pixels;
class Window;

/// What the stage is drawn on: a picture in memory, which a window can show, or the graphics card
/// of a phone. SDL's own setting SDL_RENDER_DRIVER chooses a card elsewhere.
class Screen {
 public:
  /// Without a window nobody sees it.
  Screen(Point size, const Window* window);

  SDL_Renderer* renderer() const { return renderer_.get(); }
  Rect area() const { return {0, 0, size_.x, size_.y}; }
  /// Whether what was drawn stays. A card wants the whole picture each time.
  bool keeps() const { return surface_ != nullptr; }
  /// Shows what was drawn there.
  void show(const Rect& part) const;
  Ref<Pixels> picture() const;

 private:
  Point size_;
  const Window* window_;
  std::shared_ptr<SDL_Surface> surface_;
  std::shared_ptr<SDL_Renderer> renderer_;
};

}  // namespace bg
