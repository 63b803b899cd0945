#pragma once

namespace bg {

class Driver;

/// Adds the general commands: taps, keys, waiting and screenshots.
void addCommands(Driver& driver);

}  // namespace bg
