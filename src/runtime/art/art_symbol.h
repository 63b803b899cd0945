#pragma once

#include "runtime/data/bytes.h"
#include "runtime/display/clip.h"

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

namespace bg {

/// A drawing that new display objects are made from, as often as one likes. The page art/README.md
/// tells how it is written.
class ArtSymbol : public Object {
 public:
  /// Reads art that came from outside: it may refer to nothing but itself. An Error names it when
  /// it is broken, too large, or holds what art must not.
  static Ref<ArtSymbol> read(const Bytes& file, std::string_view name);

  /// Names the drawing in error messages about its instances.
  void setName(const Text& name) { parts_.timeline->symbol = name; }

  /// A new instance, standing on its first frame.
  Ref<Clip> create() const;

  /// The room that the drawing may use, around its point 0,0.
  const Rect& view() const { return parts_.view; }

  /// What the drawing consists of, as its reader has found it.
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
