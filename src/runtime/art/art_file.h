#pragma once

#include "runtime/data/list.h"
#include "runtime/display/display_object.h"

#include <string_view>

namespace bg {

/// Makes a display object of a file that came from outside: a Bitmap of a PNG, JPEG or GIF, a Clip
/// of a drawing. An Error names it when it is neither, or broken.
Ref<DisplayObject> readArt(const Bytes& file, std::string_view name);

}  // namespace bg
