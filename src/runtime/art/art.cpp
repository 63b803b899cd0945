/*
 * Finds, reads and caches the drawings of an art folder. find searches the index by device and
 * turns a name into a path; open reads that path, keeps the symbol, and calls itself for drawings
 * that the file refers to. The folder, device, index and opened files are shared state: setFolder
 * drops the last two, while refresh drops only the files.
 */
#include "runtime/art/art.h"

#include "runtime/art/frame_tracks.h"
#include "runtime/art/symbol_reader.h"
#include "runtime/core/error.h"
#include "runtime/core/per_world.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/storage/art_folder.h"
#include "runtime/storage/folder.h"

#include <filesystem>
#include <map>
#include <set>

namespace bg {

namespace {

namespace fs = std::filesystem;

/// An opened file, keyed by its path in the folder.
struct File {
  fs::file_time_type time;
  Ref<ArtSymbol> symbol;  // null when it is broken
  bool reading = false;

  // Clears the mark even when reading throws, so that a later try does not take the file for one
  // that contains itself.
  struct Reading {
    File& file;
    explicit Reading(File& read) : file(read) { file.reading = true; }
    ~Reading() { file.reading = false; }
  };
};

/// The path of each symbol's drawing, by device ("" for all devices) and name.
using Index = std::map<std::string, std::map<std::string, std::string, std::less<>>>;

struct ArtLibrary {
  fs::path folder = artFolder();
  std::string device = "phone";
  std::map<std::string, File> files;
  std::optional<Index> index;
};

const PerWorld<ArtLibrary> artLibrary;

fs::file_time_type timeOf(const std::string& path) {
  // A missing file yields the minimal time instead of an exception, so its return counts as a
  // change.
  std::error_code gone;
  return fs::last_write_time(artLibrary->folder / path, gone);
}

/// Wraps a bitmap file in a symbol of its size.
Ref<ArtSymbol> readPixels(const Bytes& bytes, const std::string& path) {
  const Ref<Pixels> pixels = Pixels::read(bytes, path);
  ArtSymbol::Parts parts{.view = pixels->bounds()};
  FrameTracks tracks;
  tracks.add({.create = [pixels] { return make<Bitmap>(pixels); }}, {});
  tracks.finish(parts);
  return make<ArtSymbol>(std::move(parts));
}

Ref<ArtSymbol> open(const std::string& path) {
  // Nested calls add files while this reference is in use; a std::map keeps it valid.
  File& file = artLibrary->files[path];
  if (file.symbol) return file.symbol;
  // A drawing that includes itself, directly or through others, gets here while it is still being
  // read; without this the recursion would not end.
  if (file.reading) throw Error("shows itself");
  const File::Reading reading(file);
  // Taken before the content, so that refresh notices a change made during the read.
  file.time = timeOf(path);
  const Bytes bytes = DiskFolder(artLibrary->folder).read(path);
  if (bytes.isNull()) throw Error("There is no drawing " + path);
  if (path.ends_with(".vxf")) return file.symbol = ArtSymbol::read(bytes, path);
  if (!path.ends_with(".svg")) return file.symbol = readPixels(bytes, path);
  const fs::path folder = fs::path(path).parent_path();
  file.symbol = readSymbol(bytes, path, [&folder](std::string_view beside) {
    // A normalized path gives a file one key: "../b.svg" beside "menu/a.svg" becomes "b.svg". The
    // cache and the check for loops depend on it.
    return open((folder / beside).lexically_normal());
  });
  file.symbol->setName(path);
  return file.symbol;
}

Index scan() {
  Index index;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(artLibrary->folder)) {
    const fs::path path = entry.path().lexically_relative(artLibrary->folder);
    if (path.extension() == ".vxf") index[""][fs::path(path).replace_extension()] = path;
    if (path.extension() != ".svg") continue;
    const std::string folder = path.parent_path().filename();
    // Keyed by file name, and under a device only if the file lies directly in a folder of that
    // name. "phone/a.svg" and "menu/a.svg" can coexist; "menu/a.svg" and "game/a.svg" cannot.
    const auto [known, isNew] =
        index[Art::isDevice(folder) ? folder : ""].emplace(path.stem(), path);
    if (!isNew) throw Error("Two drawings have one name: " + known->second + ", " + path.string());
  }
  return index;
}

/// The devices whose drawings serve this one, the best first.
std::vector<std::string> devices() {
  if (artLibrary->device == "web") return {"web", "tablet", ""};
  return {artLibrary->device, ""};
}

/// The path of a symbol's drawing; empty when there is none.
std::string find(std::string_view name) {
  if (!artLibrary->index) artLibrary->index = scan();
  for (const std::string& device : devices()) {
    // A device without drawings gets an empty map here, and the search goes on.
    const auto& paths = (*artLibrary->index)[device];
    if (const auto found = paths.find(name); found != paths.end()) return found->second;
  }
  return {};
}

}  // namespace

void Art::setDevice(std::string_view folder) {
  artLibrary->device = folder;
}

bool Art::isDevice(std::string_view folder) {
  return folder == "phone" || folder == "tablet" || folder == "web";
}

void Art::setFolder(fs::path folder) {
  artLibrary->folder = std::move(folder);
  artLibrary->files.clear();
  artLibrary->index.reset();
}

Ref<ArtSymbol> Art::symbol(std::string_view name) {
  const std::string path = find(name);
  if (path.empty()) throw Error("There is no symbol " + std::string(name));
  return open(path);
}

std::vector<Text> Art::names() {
  std::set<std::string> found;
  // Scans afresh, so files added since the last scan appear, also for find.
  artLibrary->index = scan();
  for (const std::string& device : devices()) {
    for (const auto& [name, path] : (*artLibrary->index)[device]) found.insert(name);
  }
  return {found.begin(), found.end()};
}

bool Art::refresh() {
  for (const auto& [path, file] : artLibrary->files) {
    if (timeOf(path) == file.time) continue;
    artLibrary->files.clear();  // other symbols may include the changed one
    return true;
  }
  return false;
}

}  // namespace bg
