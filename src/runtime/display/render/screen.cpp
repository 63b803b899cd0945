/*
 * Sets up SDL's drawing target and hands on what is drawn there, to the window or as a copy of its
 * pixels. For a GPU the renderer draws straight into the window and there is no surface; otherwise
 * a software renderer fills a surface in memory. Whether that surface exists decides how show()
 * presents a frame.
 */
#include "runtime/display/render/screen.h"

#include "runtime/core/error.h"
#include "runtime/display/pixels.h"
#include "runtime/display/render/window.h"

#include <SDL2/SDL.h>

#include <cstdint>
#include <vector>

namespace bg {

Screen::Screen(Point size, const Window* window) : size_(size), window_(window) {
  if (window != nullptr && Window::wantsGpu()) {
    renderer_ = {SDL_CreateRenderer(window->handle(), -1, SDL_RENDERER_ACCELERATED),
                 SDL_DestroyRenderer};
  }
  // A GPU renderer that SDL could not create leaves this empty as well, so drawing falls back to
  // software.
  if (renderer_) return;
  surface_ = {SDL_CreateRGBSurfaceWithFormat(0, static_cast<int>(size.x), static_cast<int>(size.y),
                                             32, SDL_PIXELFORMAT_RGB888),
              SDL_FreeSurface};
  renderer_ = {SDL_CreateSoftwareRenderer(surface_.get()), SDL_DestroyRenderer};
  if (!renderer_) throw Error(std::string("Nothing can be drawn: ") + SDL_GetError());
}

void Screen::show(const Rect& part) const {
  if (window_ == nullptr) return;
  if (!surface_) return SDL_RenderPresent(renderer_.get());
  SDL_Rect from{static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.width),
                static_cast<int>(part.height)};
  SDL_Rect to = from;
  SDL_BlitSurface(surface_.get(), &from, SDL_GetWindowSurface(window_->handle()), &to);
  // The blit has clipped `to` to what it really copied, so only that area is updated.
  SDL_UpdateWindowSurfaceRects(window_->handle(), &to, 1);
}

Ref<Pixels> Screen::picture(const Rect& part) const {
  const auto width = static_cast<std::int32_t>(part.width);
  const auto height = static_cast<std::int32_t>(part.height);
  std::vector<std::uint32_t> lines(static_cast<std::size_t>(width) *
                                   static_cast<std::size_t>(height));
  const SDL_Rect box{static_cast<int>(part.x), static_cast<int>(part.y), width, height};
  // A row takes 4 bytes a pixel: 400 bytes for a width of 100.
  SDL_RenderReadPixels(renderer_.get(), &box, SDL_PIXELFORMAT_ARGB8888, lines.data(), 4 * width);
  return make<Pixels>(width, height, std::move(lines));
}

}  // namespace bg
