#pragma once

namespace bg {

/// Shows all art, page by page, as it looks on a phone and on a tablet. A symbol is reloaded when
/// its file changes.
void showGallery();

}  // namespace bg
