/*
 * Lays out a play area of fixed width, centred on zero, in a page of any size. createControls
 * builds the buttons and faders and gives the lower row its fixed places. setSize then fits the
 * rest to the page: setting buttons, friends bar, carousel, arrows and margins. The friends bar
 * takes its height from the setting buttons, so these must be placed first. Derived lobbies change
 * the tournament button and the faders through two virtual methods.
 */
#include "lobby/view/web_lobby_view.h"

#include "app/display/display.h"
#include "app/display/display_port.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/tracking.h"
#include "app/sounds/sound_manager.h"
#include "lobby/features/lobby_tournaments.h"
#include "lobby/view/lobby_top_bar.h"
#include "minigames/hub/mini_games.h"
#include "model/player/sound_settings.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/art/art.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

constexpr std::int32_t ICON_WIDTH = 231;
constexpr double PLAY_AREA_WIDTH = DisplayPort::DEFAULT_WIDTH;
constexpr double WEB_DRAG_HEIGHT = 310;
constexpr double ARROW_SCALE = 0.7;
constexpr double SETTING_SCALE = 0.55;
constexpr double ARROW_Y = -110;

// The row of buttons below the shelf. The mega bonus fills its right end.
constexpr Point LEFT_PLACE{-345, 100};
constexpr double LEFT_STEP = 200;
constexpr Point HIGH_OR_LOW_PLACE{-119, 84};
constexpr Point BLACKJACK_PLACE{-33, 84};
constexpr Point SLOTS_PLACE{53, 84};

// The lower right corner of the friends bar, on pages that have room for it.
constexpr double FRIENDS_RIGHT = 350;
constexpr double FRIENDS_BOTTOM = 324;

void shift(const Ref<Button>& button, double distance) {
  button->setX(button->x() + distance);
}

}  // namespace

WebLobbyView::WebLobbyView() : LobbyView(ICON_WIDTH) {}

Ref<ILobbyTopBar> WebLobbyView::createTopBar() const {
  return make<LobbyTopBar>();
}

void WebLobbyView::createControls() {
  buttons_.left = addButton(layers().arrows, assets()->newLobbyArrowBtn(), "lobbyView.leftBtn");
  buttons_.right = addButton(layers().arrows, assets()->newLobbyArrowBtn(), "lobbyView.rightBtn");
  buttons_.right->setScale(ARROW_SCALE);
  buttons_.left->setScale(ARROW_SCALE);
  // Both arrows use the same art, so a negative horizontal scale mirrors this one to point the
  // other way.
  buttons_.left->setScaleX(-ARROW_SCALE);

  layers().buttons->add(row_);
  // These buttons exist already. They join the row so that they move with it when the friends bar
  // rises.
  for (const auto& game : {buttons_.highOrLow, buttons_.blackjack, buttons_.slots}) row_->add(game);
  buttons_.highOrLow->moveTo(HIGH_OR_LOW_PLACE);
  buttons_.blackjack->moveTo(BLACKJACK_PLACE);
  buttons_.slots->moveTo(SLOTS_PLACE);
  buttons_.inviteFriends =
      addButton(row_, Art::create("blue_button_wide"), "lobbyView.playWithFriendsBtn");
  buttons_.inviteFriends->setLabel(I18n::getVar("Play with friends"));
  buttons_.inviteFriends->moveTo(LEFT_PLACE);
  // The invite button has the left place to itself unless there is a tournament button. That one
  // then takes x -345, and the invite button moves 200 further left, to -545.
  if (const Ref<Clip> art = createTournamentsButton()) {
    buttons_.tournament = addButton(row_, art, "lobbyView.tournamentBtn");
    buttons_.tournament->moveTo(LEFT_PLACE);
    shift(buttons_.inviteFriends, -LEFT_STEP);
  }
  createSettingButtons();
  createFaders();
}

Ref<Clip> WebLobbyView::createTournamentsButton() const {
  // Null makes createControls leave the button out, so buttons_.tournament is not set here.
  if (!LobbyTournaments::instance()->isTournamentsEnabled()) return nullptr;
  const Ref<Clip> art = Art::create("yellow_button_wide");
  Controls(art).text("label", I18n::getVar("Tournaments"));
  return art;
}

void WebLobbyView::createSettingButtons() {
  sfxBtn_ = ui.own(make<ToggleButton>(assets()->newSfxBtn(), "lobbyView.sfxBtn"));
  soundtrackBtn_ =
      ui.own(make<ToggleButton>(assets()->newSoundtrackBtn(), "lobbyView.soundtrackBtn"));
  layers().buttons->add(sfxBtn_);
  layers().buttons->add(soundtrackBtn_);
  buttons_.fullScreen =
      addButton(layers().buttons, assets()->newFullScreenBtn(), "lobbyView.fullScreenBtn");

  for (const auto& button : settingButtons()) button->setScale(SETTING_SCALE);

  const Ref<SoundManager> sounds = SoundManager::instance();
  // The toggles show whether sound is on, while the manager tells whether it is muted, hence the
  // negation.
  sfxBtn_->toggle(!sounds->isMuteSfxs());
  soundtrackBtn_->toggle(!sounds->isMuteTracks());
  ui.on(sfxBtn_, PointerEvent::CLICK,
        {this, [] { SoundSettings::toggleEffects(SoundSettings::LOBBY); }});
  ui.on(soundtrackBtn_, PointerEvent::CLICK,
        {this, [] { SoundSettings::toggleMusic(SoundSettings::LOBBY); }});
  ui.on(buttons_.fullScreen, PointerEvent::CLICK, {this, &WebLobbyView::fullScreenClicked});
}

// Needs all three buttons to exist, so createSettingButtons calls it only after making the last
// one. setSize aligns them in this order.
std::vector<Ref<DisplayObject>> WebLobbyView::settingButtons() const {
  return {soundtrackBtn_, sfxBtn_, buttons_.fullScreen};
}

void WebLobbyView::fullScreenClicked() {
  Display::isFullScreen() ? Display::exitFullScreen() : Display::fullScreen();
  Tutorial::INSTANCE->closeCurrentTutorial(Tutorial::LOBBY);
  KontAgent::trackEvent("Full Screen Toggle", Display::isFullScreen() ? "Off" : "On", "World");
}

Ref<Container> WebLobbyView::createFader() const {
  return Art::create("lobby_fader");
}

void WebLobbyView::createFaders() {
  // Side 1 puts the fader at the left edge of the play area as drawn; side -1 puts a mirrored one
  // at the right edge.
  for (const double side : {1, -1}) {
    const Ref<Container> fader = createFader();
    fader->setX(-side * PLAY_AREA_WIDTH / 2);
    fader->setScaleX(side);
    layers().faders->add(fader);
  }
}

void WebLobbyView::setSize(std::int32_t width, std::int32_t height) {
  LobbyView::setSize(width, height);

  const std::vector<Ref<DisplayObject>> row = settingButtons();
  StaticGUI::align(row, width / 2.0 - 6, {.space = 8, .direction = StaticGUI::From::RIGHT});
  for (const auto& button : row) button->setY(height / 2.0 - 26);
  // Must follow the two lines above, because it reads the new position of the soundtrack button.
  raiseFriendsBar(height / 2.0);

  // A wide page shows more of the row: arrows and carousel both move out by one icon width of 231,
  // from 321 to 552 and from -347 to -578.
  const double arrowX = isWide() ? 552 : 321;
  carousel()->setX(isWide() ? -578 : -347);
  carousel()->setDragLayerSize(width, WEB_DRAG_HEIGHT);
  buttons_.left->moveTo(-arrowX, ARROW_Y);
  buttons_.right->moveTo(arrowX, ARROW_Y);
  drawMargins(width, height);
  updateCarouselButtons();
}

/// On a low page the friends bar moves up until it shows whole, and on a narrow one until the
/// buttons in the corner leave it free. The row above it moves less, to stay clear of the
/// locations.
void WebLobbyView::raiseFriendsBar(double pageBottom) {
  if (layers().lbFriends->size() == 0) return;  // in the tournaments' lobby
  const bool isBesideButtons = soundtrackBtn_->x() > FRIENDS_RIGHT;
  // With the buttons clear to the right, the bar may reach down to the page's end; otherwise it
  // must stop at their height.
  const double bottom = isBesideButtons ? pageBottom : soundtrackBtn_->y();
  // On a narrow page 600 high the buttons are at 300 - 26 = 274, so the bar rises 324 - 274 = 50.
  // The row and the mega bonus rise 37, which is 37.5 cut to a whole number. A page with room
  // enough gives 0, which also undoes an earlier rise.
  const double rise = std::ceil(std::max(FRIENDS_BOTTOM - bottom, 0.0));
  layers().lbFriends->setY(-rise);
  for (const auto& part : {row_, layers().megaBonus}) part->setY(-std::trunc(rise * 0.75));
}

/// On wider pages the row of locations would go on beyond the faders.
void WebLobbyView::drawMargins(double width, double height) {
  const double margin = (width - PLAY_AREA_WIDTH) / 2;
  layers().margins->setVisible(margin > 0);
  // Bars drawn for an earlier, wider page may remain, but they are hidden by now.
  if (margin <= 0) return;
  Drawing& bars = layers().margins->drawing()->clear().fill(0);
  bars.rect({-width / 2, -height / 2, margin, height});
  bars.rect({PLAY_AREA_WIDTH / 2, -height / 2, margin, height});
}

void WebLobbyView::updateCarouselButtons() {
  // The directions cross over: icons beyond the right edge come into view when the row moves left.
  buttons_.right->setVisible(carousel()->canMoveLeft());
  buttons_.left->setVisible(carousel()->canMoveRight());
}

/// The buttons of the active games close ranks.
void WebLobbyView::showMiniGameButtons() {
  const bool hasHighOrLow = MiniGames::isActive(MiniGames::HIGH_LOW);
  const bool hasBlackjack = MiniGames::isActive(MiniGames::BLACK_JACK);
  const bool hasSlots = MiniGames::isActive(MiniGames::SLOTS);
  buttons_.highOrLow->setVisible(hasHighOrLow);
  buttons_.blackjack->setVisible(hasBlackjack);
  buttons_.slots->setVisible(hasSlots);
  // The shifts add up, counted from the places that createControls gave. Without slots, the other
  // two go to -79 and 27. High or low alone ends at -119 + 40 + 40 = -39, and blackjack alone at
  // -33 + 60 - 40 = -13.
  if (!hasSlots) {
    shift(buttons_.highOrLow, 40);
    shift(buttons_.blackjack, 60);
  }
  if (hasHighOrLow && !hasBlackjack) shift(buttons_.highOrLow, 40);
  if (hasBlackjack && !hasHighOrLow) shift(buttons_.blackjack, -40);
  LobbyView::showMiniGameButtons();
}

}  // namespace bg
