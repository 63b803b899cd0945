#include "runtime/art/art.h"

#include "runtime/art/frame_tracks.h"
#include "runtime/art/symbol_reader.h"
#include "runtime/art_folder.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/error.h"
#include "runtime/per_world.h"
#include "runtime/storage/folder.h"

#include <filesystem>
#include <map>
#include <set>

namespace bg {

namespace {

namespace fs = std::filesystem;

/// A file that was opened, by its path in the folder.
struct File {
  fs::file_time_type time;
  Ref<Symbol> symbol;  // null when it is broken
  bool reading = false;

  struct Reading {
    File& file;
    explicit Reading(File& read) : file(read) { file.reading = true; }
    ~Reading() { file.reading = false; }
  };
};

struct Shelf {
  fs::path folder = artFolder();
  std::string device = "phone";
  std::map<std::string, File> files;
};

const PerWorld<Shelf> shelf;

fs::file_time_type timeOf(const std::string& path) {
  std::error_code gone;
  return fs::last_write_time(shelf->folder / path, gone);
}

/// A picture made of pixels as a symbol of its size.
Ref<Symbol> readPixels(const Bytes& bytes, const std::string& path) {
  const Ref<Pixels> pixels = Pixels::read(bytes, path);
  Symbol::Parts parts{.view = pixels->bounds()};
  FrameTracks tracks;
  tracks.add({.create = [pixels] { return make<Bitmap>(pixels); }}, {});
  tracks.finish(parts);
  return make<Symbol>(std::move(parts));
}

Ref<Symbol> open(const std::string& path) {
  File& file = shelf->files[path];
  if (file.symbol) return file.symbol;
  if (file.reading) throw Error("shows itself");
  const File::Reading reading(file);
  file.time = timeOf(path);
  const Bytes bytes = DiskFolder(shelf->folder).read(path);
  if (bytes.isNull()) throw Error("There is no drawing " + path);
  if (path.ends_with(".vxf")) return file.symbol = Symbol::read(bytes, path);
  if (!path.ends_with(".svg")) return file.symbol = readPixels(bytes, path);
  const fs::path folder = fs::path(path).parent_path();
  return file.symbol = readSymbol(bytes, path, [&folder](std::string_view beside) {
           return open((folder / beside).lexically_normal());
         });
}

/// Where a symbol's drawing lies; empty when there is none.
std::string find(std::string_view name) {
  const std::string file(name);
  for (const std::string& path :
       {shelf->device + "/" + file + ".svg", file + ".svg", file + ".vxf"}) {
    if (fs::exists(shelf->folder / path)) return path;
  }
  return {};
}

}  // namespace

void Art::setDevice(std::string_view folder) {
  shelf->device = folder;
}

void Art::setFolder(fs::path folder) {
  shelf->folder = std::move(folder);
  shelf->files.clear();
}

Ref<Symbol> Art::symbol(std::string_view name) {
  const std::string path = find(name);
  if (path.empty()) throw Error("There is no symbol " + std::string(name));
  return open(path);
}

bool Art::has(std::string_view name) {
  return !find(name).empty();
}

std::vector<Text> Art::names() {
  std::set<std::string> found;
  for (const fs::path& folder : {shelf->folder, shelf->folder / shelf->device}) {
    if (!fs::exists(folder)) continue;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
      if (entry.path().extension() == ".svg") found.insert(entry.path().stem());
    }
  }
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(shelf->folder)) {
    if (entry.path().extension() != ".vxf") continue;
    found.insert(entry.path().lexically_relative(shelf->folder).replace_extension());
  }
  return {found.begin(), found.end()};
}

bool Art::refresh() {
  for (const auto& [path, file] : shelf->files) {
    if (timeOf(path) == file.time) continue;
    shelf->files.clear();  // others may show the changed one
    return true;
  }
  return false;
}

}  // namespace bg
