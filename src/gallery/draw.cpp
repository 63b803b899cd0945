// Draws a symbol of the game's art, or any drawing of the same format, into a PNG file.

#include "gallery/preview.h"
#include "runtime/art/art.h"
#include "runtime/display/pixels.h"
#include "runtime/storage/art_folder.h"
#include "runtime/storage/folder.h"
#include "runtime/world/clock.h"
#include "runtime/world/world.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <string>
#include <vector>

namespace bg {
namespace {

namespace fs = std::filesystem;

constexpr const char* usage = R"(draw SYMBOL[:FRAME] FILE.png [WIDTHxHEIGHT] [phone|tablet|web]

SYMBOL  a name in the folder art, or the path of a drawing
FRAME   a label or a number
The drawing fills the size given; else a unit is a pixel.
)";

// A name that is no file is looked up in the art. A file outside the art folder is read directly
// from its own folder; one inside goes through Art.
Ref<ArtSymbol> open(const fs::path& name) {
  if (!is_regular_file(name)) return Art::symbol(name.string());
  const fs::path inArt = relative(name, artFolder());
  // A relative path that begins with ".." leads out of the art folder.
  if (*inArt.begin() == "..") {
    return ArtSymbol::read(DiskFolder(absolute(name).parent_path()).read(name.filename().string()),
                           name.string());
  }
  if (name.extension() == ".vxf") return Art::symbol(fs::path(inArt).replace_extension().string());
  // For a path like phone/menu.png inside the art folder, this selects the device "phone" and then
  // the symbol "menu". It must happen before the lookup, and it overrides a device given on the
  // command line.
  const std::string folder = inArt.parent_path().filename();
  if (Art::isDevice(folder)) Art::setDevice(folder);
  return Art::symbol(name.stem().string());
}

void showFrame(Clip& clip, const std::string& frame) {
  // Digits alone mean a frame number, so "12" is frame 12 while "open2" is a label.
  const bool number = frame.find_first_not_of("0123456789") == frame.npos;
  number ? clip.stopAt(std::stoi(frame)) : clip.stopAt(frame);
}

void draw(const std::string& what, const std::string& file, const std::string& size) {
  // Without a colon this is the length of the text, so the whole of it is the symbol's name.
  const std::size_t colon = std::min(what.find(':'), what.size());
  const Ref<ArtSymbol> symbol = open(what.substr(0, colon));
  const Ref<Clip> clip = symbol->create();
  if (colon < what.size()) showFrame(*clip, what.substr(colon + 1));

  preview(*clip);

  const Rect view = symbol->view();
  double width = view.width;
  double height = view.height;
  if (!size.empty() && std::sscanf(size.c_str(), "%lfx%lf", &width, &height) != 2) {
    throw Error("No size: " + size);
  }
  // The smaller ratio keeps the proportions and fits both sides. A 100x50 view in 400x100 gets the
  // scale min(4, 2) = 2, fills 200x100 and is centred with 100 pixels free on either side. Without
  // a size the scale is 1.
  const double scale = std::min(width / view.width, height / view.height);
  const auto pixels = make<Pixels>(static_cast<std::int32_t>(std::ceil(width)),
                                   static_cast<std::int32_t>(std::ceil(height)));
  pixels->draw(
      *clip, Matrix::of({width / 2 - view.centre().x * scale, height / 2 - view.centre().y * scale},
                        scale, scale));
  // Made absolute so that a bare file name also has a parent folder to write to.
  const fs::path path = fs::absolute(file);
  DiskFolder(path.parent_path()).write(path.filename().string(), pixels->toPng());
}

}  // namespace
}  // namespace bg

int main(int argc, char** argv) {
  using namespace bg;
  std::vector<std::string> words(argv + 1, argv + argc);
  // Declared before the world that uses it, and so destroyed after it.
  HandClock clock;
  World world({clock});
  const World::Entered inside(world);
  // The device is taken off the end first, which leaves two words, or three with a size.
  if (!words.empty() && Art::isDevice(words.back())) {
    Art::setDevice(words.back());
    words.pop_back();
  }
  if (words.size() < 2 || words.size() > 3) {
    std::cerr << usage;
    return 2;
  }
  try {
    draw(words[0], words[1], words.size() > 2 ? words[2] : "");
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
