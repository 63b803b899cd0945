#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"
#include "runtime/display/geometry.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace bg {

class DisplayObject;

/// The transform and opacity of a child in its clip.
struct Pose {
  double x = 0;
  double y = 0;
  double scaleX = 1;
  double scaleY = 1;
  double rotation = 0;
  double alpha = 1;
};

/// The animation data of a symbol: which child shows in which frames, and where. Written once by
/// the reader, and shared by all clips of that symbol.
struct Timeline : Object {
  /// Frames, from 1, in which a child shows in one pose.
  struct Span {
    std::int32_t first = 1;
    std::int32_t last = 1;
    Pose pose;
    bool tween = false;  ///< interpolated towards the pose of the next span
    /// Applies other differences of these frames to the child, such as a text colour.
    std::function<void(DisplayObject&)> dress;
  };
  /// All spans of one child, in their order.
  using Track = std::vector<Span>;

  Text symbol;  ///< the file of the drawing, for error messages; null for an inner clip
  Rect view;    ///< the drawing's viewBox; boundless for an inner clip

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

  /// The span of a track that contains a frame; null when its child is hidden there.
  const Span* span(std::size_t track, std::int32_t frame) const;
  /// The pose of a track's child in a frame; empty when it is hidden there.
  std::optional<Pose> pose(std::size_t track, std::int32_t frame) const;
  /// The first frame of that label; nothing when there is none.
  std::optional<std::int32_t> find(std::string_view label) const;

  std::int32_t frames = 1;
  bool loops = true;          ///< otherwise a playing clip stops at its last frame
  std::vector<Track> tracks;  ///< one for each child, bottom first
  std::vector<Label> labels;  ///< in the order of their frames
  std::vector<Sound> sounds;
};

}  // namespace bg
