#pragma once

namespace bg {

/// Adds the driver's command `measure`. From the first one on, each frame is drawn as in a window,
/// and timed. `measure TITLE` prints the frame times since the last one, the slowest frame in which
/// each screen and popup opened, and the peak of resident memory.
void addMeasureCommand();

}  // namespace bg
