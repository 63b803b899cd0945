#pragma once

struct _cairo;

namespace bg {

/// What a PictureSource draws on. Only source files of the machine look inside: it is a cairo_t.
class Canvas {
 public:
  explicit Canvas(_cairo* cairo) : cairo_(cairo) {}
  operator _cairo*() const { return cairo_; }

 private:
  _cairo* cairo_;
};

/// A canvas of one pixel, to measure and try on.
class Scratch : public Canvas {
 public:
  Scratch();
  ~Scratch();
  Scratch(const Scratch&) = delete;
  Scratch& operator=(const Scratch&) = delete;

  /// Whether anything was drawn.
  bool marked() const;
};

}  // namespace bg
