#pragma once

namespace bg {

/// Horizontal alignment.
enum class Align { CENTER, LEFT, RIGHT };

}  // namespace bg
