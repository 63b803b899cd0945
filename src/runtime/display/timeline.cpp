/*
 * Finds what a track shows in a given frame, and blends the poses of tweened spans. pose() builds
 * on span(), and interpolates when the track has a later span to move towards.
 */
#include "runtime/display/timeline.h"

#include <cmath>

namespace bg {

namespace {

Pose between(const Pose& from, const Pose& to, double part) {
  const auto mix = [part](double one, double other) { return one + (other - one) * part; };
  // From 350 to 10 degrees, the difference of -340 becomes 20, so the turn passes through 360.
  const double turn = std::remainder(to.rotation - from.rotation, 360);  // the shorter way round
  return {mix(from.x, to.x),           mix(from.y, to.y),           mix(from.scaleX, to.scaleX),
          mix(from.scaleY, to.scaleY), from.rotation + turn * part, mix(from.alpha, to.alpha)};
}

}  // namespace

const Timeline::Span* Timeline::span(std::size_t track, std::int32_t frame) const {
  for (const Span& each : tracks.at(track)) {
    if (each.first <= frame && frame <= each.last) return &each;
  }
  return nullptr;
}

std::optional<Pose> Timeline::pose(std::size_t track, std::int32_t frame) const {
  const Span* now = span(track, frame);
  if (now == nullptr) return std::nullopt;
  const Span* next = now + 1;
  if (!now->tween || now == &tracks[track].back()) return now->pose;
  // With spans that start at frames 1 and 11, frame 6 gives 5 / 10, which is halfway. The cast
  // prevents an integer division.
  return between(now->pose, next->pose,
                 static_cast<double>(frame - now->first) / (next->first - now->first));
}

std::optional<std::int32_t> Timeline::find(std::string_view label) const {
  for (const Label& each : labels) {
    if (each.name == label) return each.frame;
  }
  return std::nullopt;
}

}  // namespace bg
