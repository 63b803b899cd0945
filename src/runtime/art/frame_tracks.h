#pragma once

#include "runtime/art/art_symbol.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <vector>

namespace bg {

/// Brings the children that a drawing shows in its frames into one order, with a track for each.
class FrameTracks {
 public:
  static constexpr std::int32_t END = std::numeric_limits<std::int32_t>::max();

  /// What is added from now on shows in these frames only.
  void begin(std::int32_t first, std::int32_t last, bool tween, const Text& label);
  /// What is added from now on shows in all frames.
  void end();
  /// How a child is drawn in some frames.
  struct Looks {
    Pose pose;
    std::string colours;  ///< they are changed only when they differ between the frames
    std::function<void(DisplayObject&)> dress;
  };
  /// The same name in other frames is the same child.
  void add(ArtSymbol::Parts::Child child, Looks looks);

  /// Gives a symbol the children and their timeline.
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

  std::vector<Track> tracks_;  // the lowest first
  std::vector<Timeline::Label> labels_;
  std::int32_t frames_ = 1;
  Timeline::Span now_{.last = END};
  std::size_t place_ = 0;  // where the next new track goes
};

}  // namespace bg
