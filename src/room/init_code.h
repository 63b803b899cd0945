#pragma once

namespace bg {

/// Lets everything that the room framework passes around be read back from trees, and gives the
/// messages that tell of a record their texts.
void initCode();

}  // namespace bg
