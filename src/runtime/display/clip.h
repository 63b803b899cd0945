#pragma once

#include "runtime/display/container.h"
#include "runtime/display/timeline.h"

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

namespace bg {

/// A container whose children are animated by a timeline. It is created stopped on frame 1. While
/// playing it advances one frame per tick, on or off the stage, and loops unless its timeline says
/// otherwise. A frame's children exist as soon as the call that shows it returns.
///
/// A child keeps its object across frames. A frame change applies the difference between two poses,
/// so changes made by the game persist; a child that the game has removed is left alone.
///
/// A timeline sound is dispatched as a SoundEvent when the clip enters the sound's frames, returns
/// to the first of them, or is added to the stage there. Off the stage it is silent.
class Clip : public Container {
 public:
  /// A clip of one frame.
  Clip();
  /// One child for each track of the timeline. More can be added as in any container.
  Clip(Ref<Timeline> timeline, std::vector<Ref<DisplayObject>> children);

  void play();
  void stop();
  /// Shows a frame (clamped to the range) or a label; throws for an unknown label.
  void playFrom(std::int32_t frame);
  void playFrom(std::string_view label);
  void stopAt(std::int32_t frame);
  void stopAt(std::string_view label);

  /// The file that it was made from; null for a clip within a symbol.
  const Text& symbolName() const { return timeline_->symbol; }
  /// The viewBox of that file.
  const Rect& view() const { return timeline_->view; }
  bool playing() const { return playing_; }
  std::int32_t frame() const { return frame_; }
  std::int32_t frameCount() const { return timeline_->frames; }
  /// The label on exactly this frame; null when there is none.
  Text label() const;
  const std::vector<Timeline::Label>& labels() const { return timeline_->labels; }
  bool hasLabel(std::string_view label) const { return timeline_->find(label).has_value(); }

  /// Calls back whenever the clip reaches that frame, once its children exist; null removes it.
  void onFrame(std::int32_t frame, Callback<> action);

 private:
  friend class FrameTicker;
  struct Part {
    Ref<DisplayObject> child;
    Pose pose;  // the timeline pose last applied
    const Timeline::Span* span = nullptr;
    bool shown = false;
  };

  void advance();
  void show(std::int32_t frame);
  void showParts();
  void beginSounds(std::int32_t lastFrame);
  std::size_t indexOfPart(std::size_t part) const;

  Ref<Timeline> timeline_;
  std::vector<Part> parts_;
  std::map<std::int32_t, Callback<>> actions_;
  std::int32_t frame_ = 1;
  bool playing_ = false;
};

}  // namespace bg
