#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace bg {

class DisplayObject;

/// Where a child stands in its clip, and how.
struct Pose {
  double x = 0;
  double y = 0;
  double scaleX = 1;
  double scaleY = 1;
  double rotation = 0;
  double alpha = 1;
};

/// What a symbol's drawing says about its frames: which child shows when, and where. Written once
/// by whoever reads the drawing, and shared by all clips of that symbol.
struct Timeline : Object {
  /// Frames, from 1, in which a child shows in one pose.
  struct Span {
    std::int32_t first = 1;
    std::int32_t last = 1;
    Pose pose;
    bool tween = false;  ///< on the way, frame by frame, to the pose of the next span
    /// Gives the child what else is different in these frames, such as the colour of a text.
    std::function<void(DisplayObject&)> dress;
  };
  /// All spans of one child, in their order.
  using Track = std::vector<Span>;

  Text symbol;  ///< the file of the drawing, for error messages; null for an inner clip

  struct Label {
    std::int32_t frame = 1;
    Text name;
  };

  /// Frames that begin with a sound.
  struct Sound {
    std::int32_t first = 1;
    std::int32_t last = 1;
    Text name;
  };

  /// The frames around this one in which a track's child shows alike; null when it does not show.
  const Span* span(std::size_t track, std::int32_t frame) const;
  /// Where a track's child stands in a frame; nothing when it does not show there.
  std::optional<Pose> pose(std::size_t track, std::int32_t frame) const;
  /// The first frame of that label; nothing when there is none.
  std::optional<std::int32_t> find(std::string_view label) const;

  std::int32_t frames = 1;
  bool loops = true;  ///< a clip that plays begins again after the last frame, or else stops there
  std::vector<Track> tracks;  ///< one for each child, the lowest first
  std::vector<Label> labels;  ///< in the order of their frames
  std::vector<Sound> sounds;
};

}  // namespace bg
