#pragma once

#include "runtime/art/art_symbol.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <vector>

namespace bg {

/// Merges the children of a drawing's frames into one z-order, with a track for each.
class FrameTracks {
 public:
  static constexpr std::int32_t END = std::numeric_limits<std::int32_t>::max();

  /// Children added from now on show only in these frames.
  void begin(std::int32_t first, std::int32_t last, bool tween, const Text& label);
  /// Children added from now on show in all frames.
  void end();
  /// A child's appearance in a range of frames.
  struct Looks {
    Pose pose;
    std::string colours;  ///< reapplied only when they differ between frames
    std::function<void(DisplayObject&)> dress;
  };
  /// The same name in other frames is the same child.
  void add(ArtSymbol::Parts::Child child, Looks looks);

  /// Moves the children and their timeline into a symbol's parts.
  void finish(ArtSymbol::Parts& parts);

 private:
  struct Track {
    ArtSymbol::Parts::Child child;
    Timeline::Track spans;
    std::string colours;
    bool changesColours = false;
  };
  void enter(const Timeline::Span& frames);
  std::optional<std::size_t> find(const Text& name) const;

  std::vector<Track> tracks_;  // bottom first
  std::vector<Timeline::Label> labels_;
  std::int32_t frames_ = 1;
  Timeline::Span now_{.last = END};
  std::size_t place_ = 0;  // the index for the next new track
};

}  // namespace bg
