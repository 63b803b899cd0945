#pragma once

namespace bg {

class Driver;

/// What every game can be told: taps, keys, waiting, and pictures of what shows.
void addCommands(Driver& driver);

}  // namespace bg
