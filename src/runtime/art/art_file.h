#pragma once

#include "runtime/data/list.h"
#include "runtime/display/display_object.h"

#include <string_view>

namespace bg {

/// Creates a display object from a downloaded file: a Bitmap for PNG, JPEG or GIF, a Clip for a
/// drawing. Throws an Error that names a broken or unknown file.
Ref<DisplayObject> readArt(const Bytes& file, std::string_view name);

}  // namespace bg
