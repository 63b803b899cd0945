/*
 * Collects children, one range of frames after another, into tracks ordered from bottom to top.
 * begin or end sets the current frames, add then places children in them, and finish hands over
 * the result. A named child that returns in other frames continues its track instead of starting a
 * new one. finish moves the content out, so it comes last.
 */
#include "runtime/art/frame_tracks.h"

#include <algorithm>

namespace bg {

namespace {

bool meets(const Timeline::Track& track, const Timeline::Span& frames) {
  return std::any_of(track.begin(), track.end(), [&](const Timeline::Span& span) {
    return span.first <= frames.last && frames.first <= span.last;
  });
}

}  // namespace

void FrameTracks::begin(std::int32_t first, std::int32_t last, bool tween, const Text& label) {
  if (!label.empty()) labels_.push_back({first, label});
  frames_ = std::max(frames_, last);
  enter({.first = first, .last = last, .tween = tween});
}

void FrameTracks::end() {
  enter({.last = END});
}

/// New children go above all earlier ones that share a frame with them.
void FrameTracks::enter(const Timeline::Span& frames) {
  now_ = frames;
  // With tracks for frames 1-5, 1-5 and 6-10, new children for 1-5 start at index 2, above the
  // second track and below the third.
  place_ = tracks_.size();
  while (place_ > 0 && !meets(tracks_[place_ - 1].spans, now_)) --place_;
}

void FrameTracks::add(ArtSymbol::Parts::Child child, Looks looks) {
  Timeline::Span span = now_;
  span.pose = looks.pose;
  span.dress = std::move(looks.dress);
  if (const auto known = find(child.name)) {
    Track& track = tracks_[*known];
    track.spans.push_back(std::move(span));
    track.changesColours = track.changesColours || track.colours != looks.colours;
    // Keeps the children that follow above this one.
    place_ = std::max(place_, *known + 1);
  } else {
    const auto place = tracks_.begin() + static_cast<std::ptrdiff_t>(place_++);
    tracks_.insert(place, {std::move(child), {std::move(span)}, std::move(looks.colours)});
  }
}

std::optional<std::size_t> FrameTracks::find(const Text& name) const {
  if (name.empty()) return std::nullopt;
  for (std::size_t i = 0; i < tracks_.size(); ++i) {
    // A child of this name that is already in these frames is a different one, so the new child
    // gets its own track.
    if (tracks_[i].child.name == name && !meets(tracks_[i].spans, now_)) return i;
  }
  return std::nullopt;
}

void FrameTracks::finish(ArtSymbol::Parts& parts) {
  parts.timeline = make<Timeline>();
  parts.timeline->frames = frames_;
  std::sort(labels_.begin(), labels_.end(),
            [](const auto& one, const auto& other) { return one.frame < other.frame; });
  parts.timeline->labels = std::move(labels_);
  for (Track& track : tracks_) {
    std::sort(track.spans.begin(), track.spans.end(),
              [](const auto& one, const auto& other) { return one.first < other.first; });
    // A track remembers the colours of its first span; dresses are kept only if a later span
    // differs from them.
    if (!track.changesColours) {
      for (Timeline::Span& span : track.spans) span.dress = nullptr;
    }
    parts.timeline->tracks.push_back(std::move(track.spans));
    parts.children.push_back(std::move(track.child));
  }
}

}  // namespace bg
