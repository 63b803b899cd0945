#include "runtime/art/art_file.h"

#include "runtime/art/art_symbol.h"
#include "runtime/core/per_world.h"
#include "runtime/data/bytes.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"

#include <algorithm>
#include <list>
#include <string>

namespace bg {

namespace {

/// A drawing starts with an angle bracket; no bitmap format does.
bool isDrawing(std::string_view file) {
  const std::size_t begin = file.find_first_not_of("\xEF\xBB\xBF \t\r\n");
  return begin != std::string_view::npos && file[begin] == '<';
}

/// The drawings read last. Instances of one symbol share their rasters, so a board that is loaded
/// again for the next match is not drawn again.
class RecentDrawings {
 public:
  Ref<ArtSymbol> read(const Bytes& file, std::string_view name) {
    const auto known = std::ranges::find(drawings_, charsOf(file), &Drawing::file);
    if (known != drawings_.end()) {
      drawings_.splice(drawings_.begin(), drawings_, known);
      return known->symbol;
    }
    const Ref<ArtSymbol> symbol = ArtSymbol::read(file, name);
    drawings_.push_front({std::string(charsOf(file)), symbol});
    bytes_ += file.size();
    while (bytes_ > MAX_BYTES) {
      bytes_ -= drawings_.back().file.size();
      drawings_.pop_back();
    }
    return symbol;
  }

 private:
  static constexpr std::size_t MAX_BYTES = 400'000;  // room for the lobby's pictures and a board

  struct Drawing {
    std::string file;
    Ref<ArtSymbol> symbol;
  };

  std::list<Drawing> drawings_;  // the latest first
  std::size_t bytes_ = 0;
};

const PerWorld<RecentDrawings> recentDrawings;

}  // namespace

Ref<DisplayObject> readArt(const Bytes& file, std::string_view name) {
  if (isDrawing(charsOf(file))) return recentDrawings->read(file, name)->create();
  return make<Bitmap>(Pixels::read(file, name));
}

}  // namespace bg
