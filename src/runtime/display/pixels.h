#pragma once

#include "runtime/data/list.h"
#include "runtime/display/render/picture_source.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

namespace bg {

class DisplayObject;

/// A picture made of pixels, with transparency. Show it with a Bitmap. Colours are 0xAARRGGBB, the
/// colour not multiplied by the opacity; what lies outside is ignored.
class Pixels : public PictureSource {
 public:
  enum class Channel { Blue, Green, Red, Alpha };
  static constexpr std::int32_t MAX_SIDE = 4096;

  Pixels(std::int32_t width, std::int32_t height, std::uint32_t fill = 0);
  /// From all colours, line by line.
  Pixels(std::int32_t width, std::int32_t height, std::vector<std::uint32_t> colours);
  /// Reads a PNG, JPEG or GIF; an Error that names it when it is broken or too large.
  static Ref<Pixels> read(const Bytes& file, std::string_view name);
  Bytes toPng() const;
  Bytes toJpeg(std::int32_t quality = 80) const;

  std::int32_t width() const { return width_; }
  std::int32_t height() const { return height_; }
  std::uint32_t at(std::int32_t x, std::int32_t y) const;
  void set(std::int32_t x, std::int32_t y, std::uint32_t colour);
  void fill(const Rect& area, std::uint32_t colour);

  /// Draws an object with all its children on top, from its own point 0,0 unless moved.
  void draw(const DisplayObject& object, const Matrix& moved = {});
  /// Puts a part of other pixels at a place, its transparency included.
  void copy(const Pixels& from, const Rect& part, Point to);
  /// Puts one channel of a part of other pixels into a channel of these.
  void copyChannel(const Pixels& from, const Rect& part, Point to, Channel source, Channel target);
  /// Softens over so many pixels each way.
  void blur(double x, double y);
  /// Softened where they are enlarged or turned; else each pixel stays a square.
  bool smoothing() const { return smoothing_; }
  void setSmoothing(bool smoothing);

  Rect bounds() const override;
  void draw(Canvas& canvas) const override;
  /// Everywhere, also where it is transparent.
  bool hits(Point point) const override { return bounds().contains(point); }

 private:
  bool inside(std::int32_t x, std::int32_t y) const {
    return x >= 0 && y >= 0 && x < width_ && y < height_;
  }
  std::size_t place(std::int32_t x, std::int32_t y) const {
    return static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) +
           static_cast<std::size_t>(x);
  }
  std::uint32_t& pixel(std::int32_t x, std::int32_t y) { return data_[place(x, y)]; }
  const std::uint32_t& pixel(std::int32_t x, std::int32_t y) const { return data_[place(x, y)]; }

  std::int32_t width_;
  std::int32_t height_;
  std::vector<std::uint32_t> data_;  // colours multiplied by the opacity, as Cairo wants them
  bool smoothing_ = true;
};

}  // namespace bg
