#pragma once

namespace bg {

/// Makes the heap keep the memory of large pictures for the next ones: new pages are slow to get.
void keepLargeBlocks();

/// Returns the heap's free pages to the system if more than this share of it, from 0 to 1, is
/// unused. True when it did. This can take some milliseconds.
bool trimHeap(double unusedShare);

}  // namespace bg
