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

/// A canvas in memory, which only knows where something was drawn.
class Scratch : public Canvas {
 public:
  explicit Scratch(int width = 1, int height = 1);
  ~Scratch();
  Scratch(const Scratch&) = delete;
  Scratch& operator=(const Scratch&) = delete;

  bool marked(int x, int y) const;
};

}  // namespace bg
