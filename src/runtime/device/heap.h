#pragma once

namespace bg {

/// Returns the heap's free pages to the system if more than this share of it, from 0 to 1, is
/// unused. True when it did. This can take some milliseconds.
bool trimHeap(double unusedShare);

}  // namespace bg
