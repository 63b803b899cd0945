/*
 * Measures the stage when the port is created, derives a scale from the device, and puts the
 * origin of the port at the centre of the screen. The port's size is the stage's size divided by
 * that scale. On mobile this happens once; elsewhere updateWebSize() repeats the measuring and
 * centring.
 */
#include "app/display/display_port.h"

#include "app/edition/environment.h"
#include "framework/logs/logger.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Logger> displayPortLog{"DisplayPort", 10};
const PerWorld<Ref<DisplayPort>> port;

constexpr double PHONE_INCHES = 6.5;

std::int32_t cut(double length) {
  return static_cast<std::int32_t>(length);
}

}  // namespace

const Ref<DisplayPort>& DisplayPort::instance() {
  return *port;
}

Ref<DisplayPort> DisplayPort::create(const Ref<Container>& container) {
  *port = make<DisplayPort>();
  // measure() reads stage(), so the port must be in the container first.
  container->add(*port);
  (*port)->measure();
  return *port;
}

void DisplayPort::measure() {
  const Ref<Stage> screen = stage();
  stageWidth_ = cut(screen->stageWidth());
  stageHeight_ = cut(screen->stageHeight());
  // The web edition has no art for the phone layouts, however narrow its page is.
  isPhone_ = !Environment::isWebOrLocal() && stageWidth_ / screen->dpi() < PHONE_INCHES;
  // Environment::isPhone() reads isPhone_ back through instance(), so the instance must be stored
  // and the flag set before this line.
  Art::setDevice(Environment::isWebOrLocal() ? "web" : Environment::isPhone() ? "phone" : "tablet");
  if (Environment::isMobile()) fitToDevice();
  portWidth_ = cut(stageWidth_ / scale_);
  portHeight_ = cut(stageHeight_ / scale_);
  centre();
  displayPortLog->info("stage=", stageWidth_, "x", stageHeight_, " dpi=", screen->dpi(),
                       " isPhone=", isPhone_, " scale=", scale_, " port=", portWidth_, "x",
                       portHeight_);
}

void DisplayPort::fitToDevice() {
  const bool isPhone = Environment::isPhone();
  double scaleX = 1;
  double scaleY = 1;
  if (isPhone || Environment::isAndroidTablet()) {
    scaleX = stageWidth_ / DEFAULT_WIDTH;
    scaleY = stageHeight_ / DEFAULT_HEIGHT;
  }
  if (isPhone) {  // controls must stay large enough for a finger
    const double density = stage()->dpi() / DEFAULT_DPI;
    scaleX = std::max(density, scaleX);
    scaleY = std::max(density, scaleY);
  }
  // The larger factor wins: an Android tablet of 2800x1800 has the factors 2 and about 1.71, so
  // the scale is 2 and the port 1400x900. Other tablets keep the factor 1.
  scale_ = std::max(scaleX, scaleY);

  Point design{DEFAULT_TABLET_WIDTH, DEFAULT_TABLET_HEIGHT};
  if (Environment::isMirvo()) design = {DEFAULT_WIDTH, DEFAULT_HEIGHT};
  // This comes last because the phone size takes precedence over the other two.
  if (isPhone) design = {DEFAULT_PHONE_WIDTH, DEFAULT_PHONE_HEIGHT};
  panelScaleX_ = stageWidth_ / design.x / scaleX;
  panelScaleY_ = stageHeight_ / design.y / scaleY;
}

double DisplayPort::fittingScale(const Rect& panel) const {
  if (Environment::isPhone()) return 1;
  const Rect port = portBox();
  // Each ratio compares one edge and cannot exceed 1, because min() and max() include the port's
  // own edge. In a port 1400 wide, a centred panel 1600 wide gives 700 / 800 = 0.875.
  return std::min({port.x / std::min(port.x, panel.x), port.y / std::min(port.y, panel.y),
                   port.right() / std::max(port.right(), panel.right()),
                   port.bottom() / std::max(port.bottom(), panel.bottom())});
}

void DisplayPort::updateWebSize() {
  if (Environment::isMobile()) return;
  stageWidth_ = portWidth_ = cut(stage()->stageWidth());
  stageHeight_ = portHeight_ = cut(stage()->stageHeight());
  centre();
}

void DisplayPort::centre() {
  // The integer division keeps the origin on a whole pixel: a width of 1001 gives 500.
  moveTo(stageWidth_ / 2, stageHeight_ / 2);
  setScale(scale_);
}

}  // namespace bg
