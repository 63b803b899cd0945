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

/// A bitmap with transparency, shown by a Bitmap. Colours are 0xAARRGGBB with straight alpha;
/// access outside the bounds is ignored.
class Pixels : public PictureSource {
 public:
  enum class Channel { Blue, Green, Red, Alpha };
  static constexpr std::int32_t MAX_SIDE = 32'767;  ///< Cairo draws on nothing larger

  Pixels(std::int32_t width, std::int32_t height, std::uint32_t fill = 0);
  /// Takes the colours row by row.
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

  /// Draws an object with its children on top of the pixels, at 0,0 unless transformed.
  void draw(const DisplayObject& object, const Matrix& moved = {});
  /// Copies an area of other pixels, including its transparency.
  void copy(const Pixels& from, const Rect& part, Point to);
  /// Copies one channel of an area of other pixels into a channel of these.
  void copyChannel(const Pixels& from, const Rect& part, Point to, Channel source, Channel target);
  /// A box blur of that many pixels each way.
  void blur(double x, double y);
  /// Whether it is interpolated when scaled or rotated.
  void setSmoothing(bool smoothing);

  Rect bounds() const override;
  void draw(Canvas& canvas) const override;
  /// Hits its whole area, including transparent pixels.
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
  std::vector<std::uint32_t> data_;  // premultiplied, as Cairo needs them
  bool smoothing_ = true;
};

}  // namespace bg
