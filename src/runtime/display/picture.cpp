#include "runtime/display/picture.h"

#include "runtime/display/pixels.h"

namespace bg {

void Picture::setSource(Ref<PictureSource> source) {
  source_ = std::move(source);
  changed();
}

Bitmap::Bitmap(const Ref<Pixels>& pixels) : Picture(pixels), pixels_(pixels) {}

void Bitmap::setPixels(const Ref<Pixels>& pixels) {
  pixels_ = pixels;
  setSource(pixels);
}

}  // namespace bg
