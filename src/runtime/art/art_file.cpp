#include "runtime/art/art_file.h"

#include "runtime/art/art_symbol.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"

namespace bg {

namespace {

/// A drawing starts with an angle bracket; no bitmap format does.
bool isDrawing(std::string_view file) {
  const std::size_t begin = file.find_first_not_of("\xEF\xBB\xBF \t\r\n");
  return begin != std::string_view::npos && file[begin] == '<';
}

}  // namespace

Ref<DisplayObject> readArt(const Bytes& file, std::string_view name) {
  if (isDrawing(charsOf(file))) return ArtSymbol::read(file, name)->create();
  return make<Bitmap>(Pixels::read(file, name));
}

}  // namespace bg
