/*
 * Writes a player's remaining match time into a text field and colours it by turn and by how
 * little is left. `setSeconds` latches `isLow_`, which `setOnTurn` reads to choose the colour.
 */
#include "match/screen/view/match_time.h"

#include "app/helpers/time_format.h"
#include "model/match/game.h"

#include <algorithm>

namespace bg {

namespace {

constexpr std::uint32_t WHITE = 0xFFFFFF;
constexpr std::uint32_t LOW_TIME_COLOUR = 0xFF0000;
constexpr std::uint32_t TIME_COLOUR = 0x000000;
constexpr std::uint32_t OUTLINE_COLOUR = 0x2A1206;

}  // namespace

MatchTime::MatchTime(Ref<TextField> field) : field_(std::move(field)) {
  field_->setText("");
}

void MatchTime::setSeconds(std::int32_t seconds) {
  seconds = std::max(seconds, 0);
  // The initial -1 can never equal a clamped time, so even a first value of 0 is drawn.
  if (seconds == seconds_) return;
  seconds_ = seconds;
  field_->setText((seconds < 600 ? "0" : "") +
                  TimeFormat::formatTime(seconds, TimeFormat::MINUTES));
  // A match of 600 seconds turns low at 120.
  if (isLow_ || seconds > Game->secondsPerMatch / 5) return;
  isLow_ = true;
  setOnTurn(true);
}

/// Red and white hardly stand out from the clock without an outline, which black would run into.
void MatchTime::setOnTurn(bool isOnTurn) {
  const std::uint32_t running = isLow_ ? LOW_TIME_COLOUR : WHITE;
  field_->setFormat({.colour = isOnTurn ? running : TIME_COLOUR});
  // A font size of 30 gives an outline 2 wide.
  const TextField::Outline outline{.width = *field_->format().size / 15, .colour = OUTLINE_COLOUR};
  field_->setOutline(isOnTurn ? std::optional(outline) : std::nullopt);
}

}  // namespace bg
