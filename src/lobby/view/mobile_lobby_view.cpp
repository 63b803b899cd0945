#include "lobby/view/mobile_lobby_view.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "lobby/view/mobile_lobby_top_bar.h"
#include "store/items/store.h"

#include <algorithm>

namespace bg {

namespace {

constexpr double MOBILE_DRAG_HEIGHT = 440;

struct CarouselLayout {
  std::int32_t iconWidth;
  double x;
  double iconScale;
};

CarouselLayout deviceLayout() {
  if (Environment::isPhone()) return {281, -453, DisplayPort::PHONE_LEVEL_SCALE};
  if (Environment::isAndroidTablet()) return {430, -600, DisplayPort::TABLET_LEVEL_SCALE};
  return {310, -480, DisplayPort::PHONE_LEVEL_SCALE};
}

/// The bars grow with the port's width. On a long phone they would cover the icons and the shelf,
/// so there they stop at the room between these and the edges.
double phoneBarScale() {
  constexpr double ICONS_TOP = 222;  // above the port's centre
  constexpr double TOP_BAR_HEIGHT = 85;
  constexpr double SHELF_BOTTOM = 218;  // below the port's centre
  constexpr double FOOTER_HEIGHT = 95;
  constexpr double LEAST = 0.87;  // the art is not wide enough for less
  const DisplayPort& port = *DisplayPort::instance();
  const double fitting = std::min((port.portHalfHeight() - ICONS_TOP) / TOP_BAR_HEIGHT,
                                  (port.portHalfHeight() - SHELF_BOTTOM) / FOOTER_HEIGHT);
  const double wholeWidth = port.stageWidth() / port.scale() / DisplayPort::DEFAULT_PHONE_WIDTH;
  return std::min(wholeWidth, std::max(fitting, LEAST));
}

}  // namespace

MobileLobbyView::MobileLobbyView() : LobbyView(deviceLayout().iconWidth) {}

double MobileLobbyView::barScale() {
  return Environment::isPhone() ? phoneBarScale() : tabletArtScale();
}

Ref<ILobbyTopBar> MobileLobbyView::createTopBar() const {
  const auto bar = make<MobileLobbyTopBar>();
  bar->setScale(barScale());
  return bar;
}

void MobileLobbyView::createControls() {
  footer_ = ui.own(createFooter());
  footer_->setScale(barScale());
  layers().footer->add(footer_);
  buttons_.inviteFriends = footer_->inviteFriendsBtn();
  buttons_.tournament = footer_->tournamentsButton();
}

double MobileLobbyView::iconScale() const {
  return deviceLayout().iconScale;
}

void MobileLobbyView::setSize(std::int32_t width, std::int32_t height) {
  footer_->setY(height / 2.0);
  LobbyView::setSize(width, height);
  Store::INSTANCE()->fitToLobby(barScale());  // or the footer would stick out beside the panel
  // A row of five begins one icon further left, or the last icon would stay cut off.
  carousel()->setX(deviceLayout().x - (isWide() ? iconWidth() : 0));
  carousel()->setDragLayerSize(width, MOBILE_DRAG_HEIGHT);
}

}  // namespace bg
