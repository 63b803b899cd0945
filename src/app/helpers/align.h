#pragma once

namespace bg {

/// Where things stand in a row that is wider than they are.
enum class Align { CENTER, LEFT, RIGHT };

}  // namespace bg
