#pragma once

namespace bg {

/// A screen size and density to test on.
struct TestDevice {
  double width;
  double height;
  double dpi;
};
inline constexpr TestDevice PHONE{960, 640, 326};
inline constexpr TestDevice TABLET{1400, 1050, 160};

}  // namespace bg
