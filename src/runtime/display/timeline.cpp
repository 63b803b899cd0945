#include "runtime/display/timeline.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

Pose between(const Pose& from, const Pose& to, double part) {
  const auto mix = [part](double one, double other) { return one + (other - one) * part; };
  const double turn = std::remainder(to.rotation - from.rotation, 360);  // the shorter way
  return {mix(from.x, to.x),           mix(from.y, to.y),           mix(from.scaleX, to.scaleX),
          mix(from.scaleY, to.scaleY), from.rotation + turn * part, mix(from.alpha, to.alpha)};
}

}  // namespace

std::optional<Pose> Timeline::pose(std::size_t track, std::int32_t frame) const {
  const Track& spans = tracks.at(track);
  const auto span = std::find_if(spans.begin(), spans.end(), [frame](const Span& each) {
    return each.first <= frame && frame <= each.last;
  });
  if (span == spans.end()) return std::nullopt;
  const auto next = span + 1;
  if (!span->tween || next == spans.end()) return span->pose;
  return between(span->pose, next->pose,
                 static_cast<double>(frame - span->first) / (next->first - span->first));
}

std::optional<std::int32_t> Timeline::find(std::string_view label) const {
  for (const Label& each : labels) {
    if (each.name == label) return each.frame;
  }
  return std::nullopt;
}

}  // namespace bg
