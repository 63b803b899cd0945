#pragma once

#include "runtime/display/container.h"
#include "runtime/display/timeline.h"

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

namespace bg {

/// A container whose children come, go and move with its frames. A playing clip moves by exactly
/// one frame at each beat, on the stage or off it, and begins again after the last unless its
/// timeline says otherwise; it is made standing on frame 1. The children of a frame are there as
/// soon as the call that shows it returns.
///
/// A child keeps its object across the frames. Another frame moves it by the difference between the
/// two poses, so what the game has changed meanwhile stays changed; a child that the game has taken
/// out is left alone.
///
/// A sound of its timeline begins, as a SoundEvent, when the clip comes into the sound's frames or
/// back to the first of them, and when it comes on the stage there; off the stage nobody hears it.
class Clip : public Container {
 public:
  /// A clip of one frame.
  Clip();
  /// One child for each track of the timeline. More can be added as in any container.
  Clip(Ref<Timeline> timeline, std::vector<Ref<DisplayObject>> children);

  void play();
  void stop();
  /// Shows a frame, the nearest when there is no such one, or the frame of a label; an Error when
  /// there is no such label.
  void playFrom(std::int32_t frame);
  void playFrom(std::string_view label);
  void stopAt(std::int32_t frame);
  void stopAt(std::string_view label);
  /// Stops on the frame after or before this one, if there is one.
  void nextFrame() { stopAt(frame_ + 1); }
  void previousFrame() { stopAt(frame_ - 1); }

  /// The file that it was made from; null for a clip within a symbol.
  const Text& symbolName() const { return timeline_->symbol; }
  bool playing() const { return playing_; }
  std::int32_t frame() const { return frame_; }
  std::int32_t frameCount() const { return timeline_->frames; }
  /// The label that stands on this very frame; null when there is none.
  Text label() const;
  const std::vector<Timeline::Label>& labels() const { return timeline_->labels; }
  bool hasLabel(std::string_view label) const { return timeline_->find(label).has_value(); }

  /// Called each time the clip comes to that frame, once its children are there; null takes it off.
  void onFrame(std::int32_t frame, Callback<> action);

 private:
  friend class FrameTicker;
  struct Part {
    Ref<DisplayObject> child;
    Pose pose;  // the last one of the timeline's that it was given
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
