#pragma once

namespace bg::BonusesSetup {

/// Lets the popup queue open the daily bonus.
void start();
/// Drops the daily-bonus machine, so that the next session loads it again.
void reset();

}  // namespace bg::BonusesSetup
