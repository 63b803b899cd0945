#pragma once

namespace bg {

/// Shows all art, page by page, as it looks on a phone and on a tablet. A symbol shows anew when
/// its file changes.
void showGallery();

}  // namespace bg
