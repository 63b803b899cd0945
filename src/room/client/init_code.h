#pragma once

namespace bg {

/// Registers the room framework's records for deserialisation, and installs the formatter of
/// messages about records.
void initCode();

}  // namespace bg
