/*
 * Holds a picture as premultiplied 32-bit pixels, so that Cairo can draw from and into the same
 * memory without a copy. Colours come in and go out as straight ones and are converted on the way,
 * as in the constructors, set(), fill() and at(). For a file, the header first gives kind and
 * size; a decoder runs once both are accepted. Methods that alter existing pixels end with
 * changed(), which makes the stage draw again.
 */
#include "runtime/display/pixels.h"

#include "runtime/core/error.h"
#include "runtime/display/colour.h"
#include "runtime/display/render/canvas.h"
#include "runtime/display/render/paint.h"

#include <SDL2/SDL_image.h>
#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <span>

namespace bg {

namespace {

using namespace std::string_view_literals;
using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Decoded = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

/// The longest side of a picture that comes in a file. What the game draws itself may be larger.
constexpr std::int32_t MAX_FILE_SIDE = 4096;

// Wraps the pixels without copying them. The surface must go before the vector is resized or
// destroyed. It can write to the data in spite of the const, so const callers may only read
// through it.
Surface surfaceOver(const std::vector<std::uint32_t>& data, std::int32_t width,
                    std::int32_t height) {
  auto* bytes = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(data.data()));
  return {cairo_image_surface_create_for_data(bytes, CAIRO_FORMAT_ARGB32, width, height, 4 * width),
          cairo_surface_destroy};
}

std::size_t area(std::int32_t width, std::int32_t height) {
  constexpr std::int32_t most = Pixels::MAX_SIDE;
  if (width < 1 || height < 1 || width > most || height > most) {
    throw Error("No picture can be " + std::to_string(width) + " x " + std::to_string(height));
  }
  return static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
}

// A null kind means that the file is refused.
struct Size {
  std::int32_t width = 0;
  std::int32_t height = 0;
  const char* kind = nullptr;
};

/// The size of the first picture, which can be larger than the screen that a GIF begins with. No
/// size when the file ends before its trailer.
Size sizeOfGif(const std::vector<std::uint8_t>& file) {
  // Reads past the end give 0, which ends the loops below, so a cut file comes out without its
  // trailer.
  const auto at = [&](std::size_t place) { return place < file.size() ? int{file[place]} : 0; };
  const auto small = [&](std::size_t place) { return at(place + 1) << 8 | at(place); };
  // The low three bits give the size of a palette of 3-byte colours: flags 0x87 mean 6 << 7 = 768
  // bytes, or 256 colours.
  const auto palette = [](int flags) { return flags & 0x80 ? std::size_t{6} << (flags & 7) : 0; };
  Size first;
  std::size_t block = 13 + palette(at(10));
  while (at(block) == '!' || at(block) == ',') {
    const bool isPicture = at(block) == ',';
    if (isPicture && first.kind == nullptr) first = {small(block + 5), small(block + 7), "GIF"};
    // A picture has a 10-byte descriptor, its palette and one byte for the code size before its
    // pieces; an extension has two bytes.
    block += isPicture ? 11 + palette(at(block + 9)) : 2;
    while (at(block) != 0) block += 1 + file[block];  // pieces, each behind its length
    ++block;
  }
  return at(block) == ';' ? first : Size{};
}

/// Whether a JPEG's end mark follows. The decoder would fill a missing rest with grey.
bool reachesItsEnd(const std::vector<std::uint8_t>& file, std::size_t from) {
  constexpr std::array<std::uint8_t, 2> end{0xFF, 0xD9};
  return !std::ranges::search(std::span(file).subspan(from), end).empty();
}

/// Detects a progressive JPEG with too many scans; each scan costs its whole area.
bool isEndless(const std::vector<std::uint8_t>& file) {
  constexpr int most = 100;
  int passes = 0;
  for (std::size_t at = 0; at + 1 < file.size(); ++at) {
    // FF DA opens a scan. Compressed data doesn't produce this pair, as a zero byte or a restart
    // mark follows its 0xFF.
    if (file[at] == 0xFF && file[at + 1] == 0xDA) ++passes;
  }
  return passes > most;
}

/// Reads the size from the header, before any decoder allocates memory for a huge picture.
Size sizeOf(const std::vector<std::uint8_t>& file) {
  const auto starts = [&](std::string_view mark) {
    return file.size() >= 32 &&
           std::equal(mark.begin(), mark.end(), file.begin(),
                      [](char a, std::uint8_t b) { return static_cast<std::uint8_t>(a) == b; });
  };
  const auto big = [&](std::size_t at) { return file[at] << 8 | file[at + 1]; };
  // Sides have four bytes. If the upper two aren't 0, the side is 65536 or more and becomes
  // INT32_MAX, which read() refuses as too large.
  const auto side = [&](std::size_t at) { return big(at) != 0 ? INT32_MAX : big(at + 2); };
  // The sv suffix keeps the zero bytes inside the literal.
  if (starts("\x89PNG\r\n\x1a\n\0\0\0\rIHDR"sv)) return {side(16), side(20), "PNG"};
  if (starts("GIF8")) return sizeOfGif(file);
  if (!starts("\xFF\xD8") || isEndless(file)) return {};
  // Walks the segments, which consist of 0xFF, a mark and a length that counts its own two bytes.
  // The bound keeps the reads up to at + 8 inside the file.
  for (std::size_t at = 2; at + 9 < file.size() && file[at] == 0xFF;) {
    const int mark = file[at + 1];
    // C4, C8 and CC lie within the range of frame marks but don't begin a frame.
    const bool frame = mark >= 0xC0 && mark <= 0xCF && mark != 0xC4 && mark != 0xC8 && mark != 0xCC;
    if (frame) return reachesItsEnd(file, at) ? Size{big(at + 7), big(at + 5), "JPG"} : Size{};
    // A second 0xFF is padding, so the walk moves by one byte; a segment of length 16 moves it by
    // 18.
    at += mark == 0xFF ? 1 : 2 + static_cast<std::size_t>(big(at + 2));
  }
  return {};
}

/// The chunks of a PNG that make the picture. The decoder would unpack all others too, such as
/// texts of many times the file's size.
std::vector<std::uint8_t> pictureIn(std::span<const std::uint8_t> png) {
  constexpr std::string_view drawn[] = {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
  constexpr std::size_t frame = 12;  // a chunk's length, kind and checksum
  std::vector<std::uint8_t> kept(png.begin(), png.begin() + 8);
  for (png = png.subspan(8); png.size() >= frame;) {
    const std::size_t length = std::size_t{png[0]} << 24 | png[1] << 16 | png[2] << 8 | png[3];
    // A chunk with 13 bytes of data takes 25. A length beyond the file is cut to what is there, so
    // the loop ends and the decoder meets the missing bytes.
    const auto chunk = png.first(std::min(frame + length, png.size()));
    const std::string_view kind(reinterpret_cast<const char*>(&chunk[4]), 4);
    if (std::ranges::count(drawn, kind) > 0) kept.insert(kept.end(), chunk.begin(), chunk.end());
    png = png.subspan(chunk.size());
  }
  return kept;
}

/// Reads with libpng, through Cairo: SDL_image never returns from a PNG that is cut off, and loses
/// the transparency of grey ones.
Surface readPng(const std::vector<std::uint8_t>& file) {
  const std::vector<std::uint8_t> picture = pictureIn(file);
  std::span<const std::uint8_t> rest = picture;
  const auto read = [](void* from, unsigned char* to, unsigned count) {
    auto& bytes = *static_cast<std::span<const std::uint8_t>*>(from);
    // Reports an error instead of a short read, so a cut file leaves a surface with an error
    // status, which read() checks.
    if (count > bytes.size()) return CAIRO_STATUS_READ_ERROR;
    std::copy_n(bytes.begin(), count, to);
    bytes = bytes.subspan(count);
    return CAIRO_STATUS_SUCCESS;
  };
  return {cairo_image_surface_create_from_png_stream(read, &rest), cairo_surface_destroy};
}

/// The part of a copy that lies inside both pictures.
struct Overlap {
  std::int32_t fromX, fromY, toX, toY, width, height;

  Overlap(const Pixels& from, const Rect& part, const Pixels& to, Point place) {
    // The way from part to place in whole pixels. Copying 10 columns from x = -2 to x = 0 shifts
    // by 2: the source begins at 0, so 8 columns land at 2.
    const Point shift{std::floor(place.x) - std::floor(part.x),
                      std::floor(place.y) - std::floor(part.y)};
    Rect seen = Rect{std::floor(part.x), std::floor(part.y), std::floor(part.width),
                     std::floor(part.height)}
                    .common(from.bounds());
    const Rect target = to.bounds();
    // Moves the target's bounds back into source coordinates, so that one rectangle is cut by both
    // pictures.
    seen = seen.common({target.x - shift.x, target.y - shift.y, target.width, target.height});
    fromX = static_cast<std::int32_t>(seen.x);
    fromY = static_cast<std::int32_t>(seen.y);
    toX = static_cast<std::int32_t>(seen.x + shift.x);
    toY = static_cast<std::int32_t>(seen.y + shift.y);
    width = static_cast<std::int32_t>(seen.width);
    height = static_cast<std::int32_t>(seen.height);
  }
};

/// A box blur of one line.
void soften(std::uint32_t* line, std::int32_t count, std::int32_t step, std::int32_t reach,
            std::vector<std::uint32_t>& old) {
  old.resize(static_cast<std::size_t>(count));
  // Copies the line first, as the results overwrite pixels that later sums still need.
  for (std::int32_t i = 0; i < count; ++i) old[static_cast<std::size_t>(i)] = line[i * step];
  const auto at = [&](std::int32_t i) {
    // Outside counts as transparent, so the edges fade.
    return i < 0 || i >= count ? 0u : old[static_cast<std::size_t>(i)];
  };
  const auto among = static_cast<std::uint32_t>(2 * reach + 1);
  for (int shift = 0; shift < 32; shift += 8) {
    std::uint32_t sum = 0;
    // Starts the window one pixel short; the loop adds the pixel ahead, writes the rounded mean
    // and drops the one behind. With reach 1 the values 0, 90, 0 become 30, 30, 30.
    for (std::int32_t i = -reach; i < reach; ++i) sum += (at(i) >> shift) & 0xFF;
    for (std::int32_t i = 0; i < count; ++i) {
      sum += (at(i + reach) >> shift) & 0xFF;
      std::uint32_t& pixel = line[i * step];
      pixel = (pixel & ~(0xFFu << shift)) | (sum + among / 2) / among << shift;
      sum -= (at(i - reach) >> shift) & 0xFF;
    }
  }
}

}  // namespace

Pixels::Pixels(std::int32_t width, std::int32_t height, std::uint32_t fill)
    : width_(width), height_(height), data_(area(width, height), premultiplied(fill)) {}

Pixels::Pixels(std::int32_t width, std::int32_t height, std::vector<std::uint32_t> colours)
    : width_(width), height_(height), data_(std::move(colours)) {
  // Missing pixels become transparent, surplus ones are dropped.
  data_.resize(area(width, height));
  std::transform(data_.begin(), data_.end(), data_.begin(), premultiplied);
}

Ref<Pixels> Pixels::read(const Bytes& file, std::string_view name) {
  const auto fail = [&](const std::string& why) -> Error {
    return Error("The picture " + std::string(name) + " " + why);
  };
  const Size size = sizeOf(file.items());
  if (size.kind == nullptr) throw fail("is no valid PNG, JPEG or GIF");
  if (std::max(size.width, size.height) > MAX_FILE_SIDE) throw fail("is too large");
  if (size.kind == "PNG"sv) {
    const Surface png = readPng(file.items());
    if (cairo_surface_status(png.get()) != CAIRO_STATUS_SUCCESS) throw fail("is broken");
    const auto pixels = make<Pixels>(size.width, size.height);
    const Surface target = surfaceOver(pixels->data_, size.width, size.height);
    cairo_t* cairo = cairo_create(target.get());
    // Painting turns whatever format Cairo chose for the file into the premultiplied ARGB of the
    // new picture.
    cairo_set_source_surface(cairo, png.get(), 0, 0);
    cairo_paint(cairo);
    cairo_destroy(cairo);
    return pixels;
  }
  SDL_RWops* source = SDL_RWFromConstMem(file.items().data(), static_cast<int>(file.size()));
  const Decoded read(IMG_LoadTyped_RW(source, 1, size.kind), SDL_FreeSurface);
  if (!read) throw fail("is broken: " + std::string(IMG_GetError()));
  const Decoded plain(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_ARGB8888, 0),
                      SDL_FreeSurface);
  if (!plain) throw fail("is broken");
  std::vector<std::uint32_t> colours;
  for (int y = 0; y < plain->h; ++y) {
    // Rows can end in padding, so each is found by the pitch and copied by itself.
    const auto* line = static_cast<const std::byte*>(plain->pixels) + y * plain->pitch;
    const auto* first = reinterpret_cast<const std::uint32_t*>(line);
    colours.insert(colours.end(), first, first + plain->w);
  }
  return make<Pixels>(plain->w, plain->h, std::move(colours));
}

Bytes Pixels::toPng() const {
  const Surface surface = surfaceOver(data_, width_, height_);
  std::vector<std::uint8_t> file;
  const auto write = [](void* to, const unsigned char* bytes, unsigned count) {
    auto& all = *static_cast<std::vector<std::uint8_t>*>(to);
    all.insert(all.end(), bytes, bytes + count);
    return CAIRO_STATUS_SUCCESS;
  };
  // Cairo converts to straight colours while it writes, as PNG needs.
  cairo_surface_write_to_png_stream(surface.get(), write, &file);
  return Bytes(std::move(file));
}

Bytes Pixels::toJpeg(std::int32_t quality) const {
  auto* data = const_cast<std::uint32_t*>(data_.data());
  // RGB888 ignores the alpha byte. As the colours are premultiplied, transparent parts come out as
  // if on black.
  const Decoded surface(SDL_CreateRGBSurfaceWithFormatFrom(data, width_, height_, 32, 4 * width_,
                                                           SDL_PIXELFORMAT_RGB888),
                        SDL_FreeSurface);
  // The target can't grow, so it starts with four bytes per pixel and 4096 more, then shrinks to
  // what was written.
  std::vector<std::uint8_t> file(data_.size() * 4 + 4096);
  SDL_RWops* target = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool written = IMG_SaveJPG_RW(surface.get(), target, 0, quality) == 0;
  file.resize(written ? static_cast<std::size_t>(SDL_RWtell(target)) : 0);
  SDL_RWclose(target);
  if (!written) throw Error(std::string("No JPEG could be made: ") + IMG_GetError());
  return Bytes(std::move(file));
}

std::uint32_t Pixels::at(std::int32_t x, std::int32_t y) const {
  return inside(x, y) ? straight(pixel(x, y)) : 0;
}

void Pixels::set(std::int32_t x, std::int32_t y, std::uint32_t colour) {
  if (!inside(x, y)) return;
  pixel(x, y) = premultiplied(colour);
  changed();
}

void Pixels::fill(const Rect& area, std::uint32_t colour) {
  // Source and target are the same, so this merely cuts the area to the picture.
  const Overlap overlap(*this, area, *this, {area.x, area.y});
  for (std::int32_t y = 0; y < overlap.height; ++y) {
    std::fill_n(&pixel(overlap.toX, overlap.toY + y), overlap.width, premultiplied(colour));
  }
  changed();
}

void Pixels::draw(const DisplayObject& object, const Matrix& moved) {
  const Surface surface = surfaceOver(data_, width_, height_);
  cairo_t* cairo = cairo_create(surface.get());
  Canvas canvas(cairo);
  paint(canvas, object, moved);
  cairo_destroy(cairo);
  changed();
}

void Pixels::copy(const Pixels& from, const Rect& part, Point to) {
  const Overlap overlap(from, part, *this, to);
  for (std::int32_t y = 0; y < overlap.height; ++y) {
    std::copy_n(&from.pixel(overlap.fromX, overlap.fromY + y), overlap.width,
                &pixel(overlap.toX, overlap.toY + y));
  }
  changed();
}

void Pixels::copyChannel(const Pixels& from, const Rect& part, Point to, Channel source,
                         Channel target) {
  const Overlap overlap(from, part, *this, to);
  const int sourceShift = 8 * static_cast<int>(source);
  const int targetShift = 8 * static_cast<int>(target);
  for (std::int32_t y = 0; y < overlap.height; ++y) {
    for (std::int32_t x = 0; x < overlap.width; ++x) {
      // Works on straight colours: with premultiplied ones, a new alpha would no longer fit the
      // other three channels.
      const std::uint32_t taken = straight(from.pixel(overlap.fromX + x, overlap.fromY + y));
      std::uint32_t& given = pixel(overlap.toX + x, overlap.toY + y);
      const std::uint32_t kept = straight(given) & ~(0xFFu << targetShift);
      // With channel number 3 on both sides the shifts are 24: 0x80112233 yields 0x80, which
      // becomes the new top byte.
      given = premultiplied(kept | ((taken >> sourceShift) & 0xFF) << targetShift);
    }
  }
  changed();
}

void Pixels::blur(double x, double y) {
  std::vector<std::uint32_t> line;
  // A width of 5 reaches 2 pixels to both sides, a window of 5; below 2 the pass is left out.
  const auto across = static_cast<std::int32_t>(x / 2);
  const auto down = static_cast<std::int32_t>(y / 2);
  for (std::int32_t row = 0; across > 0 && row < height_; ++row) {
    soften(&pixel(0, row), width_, 1, across, line);
  }
  // Blurs the result of the row pass, with the row length as the step from one pixel to the one
  // below.
  for (std::int32_t column = 0; down > 0 && column < width_; ++column) {
    soften(&pixel(column, 0), height_, width_, down, line);
  }
  changed();
}

void Pixels::setSmoothing(bool smoothing) {
  smoothing_ = smoothing;
  changed();
}

Rect Pixels::bounds() const {
  return {0, 0, static_cast<double>(width_), static_cast<double>(height_)};
}

void Pixels::draw(Canvas& canvas) const {
  const Surface surface = surfaceOver(data_, width_, height_);
  cairo_set_source_surface(canvas, surface.get(), 0, 0);
  cairo_pattern_set_extend(cairo_get_source(canvas), CAIRO_EXTEND_PAD);  // the edges stay opaque
  // The filter belongs to the source pattern, so it has to follow cairo_set_source_surface(),
  // which makes a new one.
  cairo_pattern_set_filter(cairo_get_source(canvas),
                           smoothing_ ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
  // The padded pattern has no end, so the rectangle confines it to the picture.
  cairo_rectangle(canvas, 0, 0, width_, height_);
  cairo_fill(canvas);
}

}  // namespace bg
