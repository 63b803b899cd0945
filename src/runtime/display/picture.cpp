/*
 * Builds a Bitmap; Pixels must be complete here to become a PictureSource.
 */
#include "runtime/display/picture.h"

#include "runtime/display/pixels.h"

namespace bg {

Bitmap::Bitmap(const Ref<Pixels>& pixels) : Picture(pixels), pixels_(pixels) {}

}  // namespace bg
