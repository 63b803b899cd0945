#pragma once

#include "runtime/data/bytes.h"
#include "runtime/display/clip.h"

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

namespace bg {

/// A parsed drawing from which any number of instances can be created. art/README.md describes the
/// format.
class ArtSymbol : public Object {
 public:
  /// Reads downloaded art, which may not refer to other files. Throws an Error that names it when
  /// it is broken, too large, or uses forbidden elements.
  static Ref<ArtSymbol> read(const Bytes& file, std::string_view name);

  /// Names the drawing in error messages about its instances.
  void setName(const Text& name) { parts_.timeline->symbol = name; }

  /// A new instance, stopped on its first frame.
  Ref<Clip> create() const;

  /// The drawing's viewBox, around its registration point 0,0.
  const Rect& view() const { return parts_.view; }

  /// The parsed content of a drawing.
  struct Parts {
    struct Child {
      Text name;
      bool visible = true;
      std::function<Ref<DisplayObject>()> create;
    };
    Rect view;
    std::vector<Child> children;  ///< one for each track of the timeline
    Ref<Timeline> timeline;
    std::optional<Rect> area;
    bool plays = false;
  };
  explicit ArtSymbol(Parts parts) : parts_(std::move(parts)) {}

 private:
  Parts parts_;
};

}  // namespace bg
