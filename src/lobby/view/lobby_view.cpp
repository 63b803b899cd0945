/*
 * Builds the display that the lobbies share and fits it to the port. init creates the layers
 * first, because everything else is put on one of them, and lets the subclass supply the top bar
 * and its own controls on the way. It must have run before setSize or resize, which use the bar
 * and the carousel. The stored width is 0 until the first layout, and later decides how many icons
 * count as visible.
 */
#include "lobby/view/lobby_view.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "popups/app_popups.h"
#include "popups/notices/failure_notice.h"
#include "popups/tutorial/tutorial.h"
#include "store/items/store_container.h"

#include <algorithm>

namespace bg {

namespace {

// At an icon scale of 1; init multiplies it by iconScale().
constexpr double ICON_HEIGHT = 290;
constexpr double BACKDROP_ALPHA = 0.6;

}  // namespace

// Separate from the constructor because it calls createTopBar and createControls, which are pure
// virtual here and exist only once the subclass has been built.
void LobbyView::init() {
  createLayers();
  const double backgroundScale = addBackground();
  msm_ = make<PopupManager>(layers_.popups);
  msmJava_ = make<PopupManager>(layers_.javaPopups);

  buttons_.highOrLow =
      addButton(layers_.buttons, assets()->newLobbyHighOrLowBtn(), "lobbyView.highOrLowBtn");
  buttons_.blackjack =
      addButton(layers_.buttons, assets()->newLobbyBlackjackBtn(), "lobbyView.blackJackBtn");
  buttons_.slots = addButton(layers_.buttons, assets()->newLobbySlotsBtn(), "lobbyView.slotsBtn");
  // Showing them is left to others: showMiniGameButtons of this class does no more than give the
  // mini-games their layer.
  for (const auto& button : {buttons_.highOrLow, buttons_.blackjack, buttons_.slots}) {
    button->setVisible(false);
  }

  topBar_ = ui.own(createTopBar());
  layers_.topBar->add(topBar_);
  createControls();
  Tutorial::setLayer(layers_.tutorial);
  StoreContainer::INSTANCE()->setLayer(layers_.store, DisplayPort::instance()->portHalfHeight());

  carousel_ = ui.own(make<Carousel>());
  layers_.levels->add(carousel_);
  carousel_->init(iconWidth_);
  // Stands the icons on the background's shelf by putting their top one icon height above it. With
  // a shelf at 100, a background scale of 1.5 and icons at scale 1, y is 150 - 290 = -140.
  carousel_->setY(-ICON_HEIGHT * iconScale() + shelfY() * backgroundScale);

  // Disposed last, after the controls that may still show a popup.
  ui.own(msm_);
  ui.own(msmJava_);
}

void LobbyView::createLayers() {
  Layers& all = layers_;
  // The order of this list is the stacking order, since a later child is drawn over an earlier
  // one. A layer added to the struct must be added here too, or it stays null.
  for (Ref<Container>* layer : {&all.asset,        &all.levels,
                                &all.faders,       &all.margins,
                                &all.arrows,       &all.topBar,
                                &all.footer,       &all.lbFriends,
                                &all.buttons,      &all.megaBonus,
                                &all.baseMiniGame, &all.store,
                                &all.tutorial,     &all.inviteNotification,
                                &all.popups,       &all.javaPopups,
                                &all.levelUpPopup, &all.lbTop,
                                &all.slot,         &all.collectGifts,
                                &all.rateUs}) {
    *layer = make<Container>();
    add(*layer);
  }
  // These lie above controls that must stay usable. The faders' children are shut off as well,
  // while those of the other two layers keep their input.
  for (const auto& layer : {all.faders, all.tutorial, all.levelUpPopup}) {
    layer->setPointerEnabled(false);
  }
  all.faders->setChildrenEnabled(false);
  for (const auto& layer : {all.lbTop, all.slot, all.collectGifts, all.rateUs}) {
    layer->setVisible(false);
  }
}

/// Without the messenger, the port's panel scale is meant for wider art than the tablet's.
double LobbyView::tabletArtScale() {
  const double scale = DisplayPort::instance()->panelScaleX();
  if (Environment::isMirvo()) return scale;
  return scale * DisplayPort::DEFAULT_TABLET_WIDTH / DisplayPort::DEFAULT_WIDTH;
}

/// Returns the background's scale.
double LobbyView::addBackground() {
  const Ref<Container> background = createBackground();
  const double scale = tabletArtScale();
  // A scale of 0 would make the background vanish, so the art then keeps its own size.
  if (Environment::isTablet() && scale != 0) background->setScale(scale);
  layers_.asset->add(background);
  // Read back from the art, so that a background that was not scaled here still reports the right
  // value for placing the shelf.
  return background->scaleY();
}

Ref<Container> LobbyView::createBackground() const {
  return assets()->newLobbyBck();
}

double LobbyView::shelfY() const {
  return assets()->lobbyBckShelfY();
}

Ref<Button> LobbyView::addButton(const Ref<Container>& layer, const Ref<Clip>& art,
                                 const Text& id) {
  const auto button = ui.own(make<Button>(art, id));
  layer->add(button);
  return button;
}

void LobbyView::setSize(std::int32_t width, std::int32_t height) {
  // Must be set before updateCarouselRange, which asks isWide() and so depends on it.
  width_ = width;
  StoreContainer::INSTANCE()->setLayer(layers_.store, height / 2.0);
  // Named with its class to bypass the subclass's override: each layout gives the mini-games their
  // layer again, but does not repeat what the edition does once on loading.
  if (MiniGameConfig::getInstance()->isMinigamesLoaded()) LobbyView::showMiniGameButtons();

  topBar_->setY(-height / 2.0);
  topBar_->setWidth(width);
  updateCarouselRange();
  carousel_->moveTo(0);

  for (const auto& layer : {layers_.lbTop, layers_.slot, layers_.collectGifts, layers_.rateUs}) {
    // Drawn anew on each layout, because the shade has to cover a port whose size may have
    // changed.
    StaticGUI::drawRect(layer->drawing(), DisplayPort::instance()->shadeBox(), 0, BACKDROP_ALPHA);
  }
}

void LobbyView::resize(std::int32_t width, std::int32_t height) {
  // Both values are read before setSize, which overwrites the width and sends the carousel back to
  // its first icon.
  const bool isNew = width_ == 0;
  const std::int32_t place = carousel_->place();
  setSize(width, height);
  if (isNew) return;
  carousel_->moveTo(place);
  updateCarouselButtons();
}

void LobbyView::tellFailure() const {
  if (!msmJava_->isShowing()) showFailureNotice(msm_);
}

// The level-up layer is not hidden when empty, so its number of children is what tells. The rating
// layer counts too, whereas the slot and gift layers do not.
bool LobbyView::isCovered() const {
  return StoreContainer::INSTANCE()->isOpened() || MiniGameContainer::getInstance()->isOpened() ||
         AppPopups::instance()->msm()->isShowing() || msm_->isShowing() ||
         layers_.levelUpPopup->size() > 0 || layers_.rateUs->visible() || layers_.lbTop->visible();
}

void LobbyView::updateCarouselRange() {
  const std::int32_t visible = isWide() && !Environment::isAndroidPhone() ? 5 : 3;
  // The carousel moves left by the icons that do not fit. With 12 icons of width 200 and 5
  // visible, the range is -1400 to 0; with no more icons than fit, it is 0 to 0 and the carousel
  // cannot move. Android phones count 3 visible icons at any width.
  carousel_->setLimits(-std::max(carousel_->totalElements() - visible, 0) * iconWidth_, 0);
}

void LobbyView::showMiniGameButtons() {
  MiniGameContainer::getInstance()->setLayer(layers_.baseMiniGame);
}

}  // namespace bg
