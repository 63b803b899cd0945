/*
 * Puts a picture source into the display tree: Picture overrides source(), from which
 * DisplayObject takes its box and hit tests. Bitmap keeps a second reference to the same source,
 * typed as Pixels.
 */
#pragma once

#include "runtime/display/display_object.h"
#include "runtime/display/render/picture_source.h"

namespace bg {

class Pixels;

/// Shows what a source draws.
class Picture : public DisplayObject {
 public:
  explicit Picture(Ref<PictureSource> source) : source_(std::move(source)) {}

  const PictureSource* source() const override { return source_.get(); }

 private:
  Ref<PictureSource> source_;
};

/// Shows pixels.
class Bitmap final : public Picture {
 public:
  explicit Bitmap(const Ref<Pixels>& pixels);

  const Ref<Pixels>& pixels() const { return pixels_; }

 private:
  Ref<Pixels> pixels_;
};

}  // namespace bg
