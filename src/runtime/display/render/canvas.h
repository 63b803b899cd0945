#pragma once

struct _cairo;

namespace bg {

/// The surface that a PictureSource draws on: a cairo_t, visible only to the runtime's sources.
class Canvas {
 public:
  explicit Canvas(_cairo* cairo) : cairo_(cairo) {}
  operator _cairo*() const { return cairo_; }

 private:
  _cairo* cairo_;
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
