#pragma once

#include "runtime/display/container.h"

#include <cstdint>

namespace bg {

/// The root of all layers. It scales them to the device, once, and centres them: a screen is laid
/// out around 0,0 at the size of the port.
class DisplayPort final : public Container {
 public:
  // The design sizes of the art.
  static constexpr double DEFAULT_WIDTH = 1400;
  static constexpr double DEFAULT_HEIGHT = 1050;
  static constexpr double DEFAULT_TABLET_WIDTH = 2048;
  static constexpr double DEFAULT_TABLET_HEIGHT = 1536;
  static constexpr double DEFAULT_PHONE_WIDTH = 960;
  static constexpr double DEFAULT_PHONE_HEIGHT = 640;
  static constexpr double DEFAULT_DPI = 326;
  /// The scale of the lobby's locations: on Android tablets, and on all other devices.
  static constexpr double TABLET_LEVEL_SCALE = 1.5;
  static constexpr double PHONE_LEVEL_SCALE = 1.4;
  /// The scale of the gifts beside the players on iOS.
  static constexpr double IPHONE_SCALE = 1.3;

  /// Creates the single port in a container that is on the stage.
  static Ref<DisplayPort> create(const Ref<Container>& container);
  /// Null before create().
  static const Ref<DisplayPort>& instance();

  bool isPhone() const { return isPhone_; }
  /// The screen size, in pixels.
  std::int32_t stageWidth() const { return stageWidth_; }
  std::int32_t stageHeight() const { return stageHeight_; }
  double scale() const { return scale_; }
  /// The factors that stretch a full-width or full-height panel to the screen.
  double panelScaleX() const { return panelScaleX_; }
  double panelScaleY() const { return panelScaleY_; }
  /// The size of the port, in its own units.
  std::int32_t portWidth() const { return portWidth_; }
  std::int32_t portHeight() const { return portHeight_; }
  std::int32_t portHalfWidth() const { return portWidth_ / 2; }
  std::int32_t portHalfHeight() const { return portHeight_ / 2; }
  /// The whole port, centred on 0,0.
  Rect portBox() const {
    const double width = portWidth_;
    const double height = portHeight_;
    return {-width / 2, -height / 2, width, height};
  }
  /// The port and a unit around it, for what shades the whole screen. An edge in the middle of a
  /// pixel would have another colour, and make the renderer keep a picture as large as the screen.
  Rect shadeBox() const {
    const Rect port = portBox();
    return {port.x - 1, port.y - 1, port.width + 2, port.height + 2};
  }
  /// The scale at which a panel with that box around 0,0 fits the port: 1 at most, and always 1 on
  /// phones, whose art is drawn for their screens.
  double fittingScale(const Rect& panel) const;

  /// Outside the mobile edition the port follows the stage.
  void updateWebSize();

 private:
  void measure();
  void fitToDevice();
  void centre();

  bool isPhone_ = false;
  std::int32_t stageWidth_ = 0;
  std::int32_t stageHeight_ = 0;
  std::int32_t portWidth_ = 0;
  std::int32_t portHeight_ = 0;
  double scale_ = 1;
  double panelScaleX_ = 1;
  double panelScaleY_ = 1;
};

}  // namespace bg
