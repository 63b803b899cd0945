#pragma once

struct _cairo;

namespace bg {

/// The surface that a PictureSource draws on: a cairo_t, visible only to the runtime's sources.
class Canvas {
 public:
  explicit Canvas(_cairo* cairo, bool isLargeImage = false)
      : cairo_(cairo), isLargeImage_(isLargeImage) {}
  operator _cairo*() const { return cairo_; }
  /// Whether it covers a large image, without a clip: one that is worth drawing on several threads.
  bool isLargeImage() const { return isLargeImage_; }

 private:
  _cairo* cairo_;
  bool isLargeImage_;
};

/// An in-memory canvas that records only coverage.
class Scratch : public Canvas {
 public:
  explicit Scratch(int width = 1, int height = 1);
  ~Scratch();
  Scratch(const Scratch&) = delete;
  Scratch& operator=(const Scratch&) = delete;

  bool marked(int x, int y) const;
};

}  // namespace bg
