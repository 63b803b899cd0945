/*
 * Holds the mini-game panels at the lower right corner, slides them in and out, and scales them to
 * the screen. openMiniGame closes whatever is open before it slides the new panel up, and
 * openGame_ names the one that is up. The scale and the corner depend on the device, the port size
 * and whether a match is on, so a new layer or a resize lays out all registered games again.
 * staysClear_ records whether the panel must leave room for the pieces, and the scale has to be
 * renewed after it changes.
 */
#include "minigames/hub/mini_game_container.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/services/kont_agent.h"
#include "minigames/hub/mini_games.h"
#include "popups/game_screen.h"
#include "runtime/display/display_event.h"
#include "runtime/display/stage.h"
#include "runtime/tween/tween.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

const PerWorld<Ref<MiniGameContainer>> instance;

constexpr std::int32_t MAX_LOBBY_WIDTH = 1400;
constexpr Point OPEN_FROM_CORNER{-116, -128};
constexpr Point CLOSED_FROM_CORNER{-116, 250};
constexpr double PANEL_SLIDE_SECONDS = 0.4;

}  // namespace

MiniGameContainer::MiniGameContainer(Token) {
  setVisible(false);
  World::current().stage().listen(DisplayEvent::RESIZE, {this, &MiniGameContainer::layOut});
  App::addEventListener(AppEvent::CLOSE_MINIGAME, {this, &MiniGameContainer::closeMiniGame});
}

void MiniGameContainer::create() {
  if (!*instance) *instance = make<MiniGameContainer>(Token{});
}

Ref<MiniGameContainer> MiniGameContainer::getInstance() {
  create();
  return *instance;
}

void MiniGameContainer::dispose() {
  // The instance is emptied first, so a later create() makes a new one, while this reference keeps
  // the old one alive until its listeners are removed.
  const Ref<MiniGameContainer> old = std::exchange(*instance, nullptr);
  if (!old) return;
  World::current().stage().unlisten(DisplayEvent::RESIZE, {old, &MiniGameContainer::layOut});
  App::removeEventListener(AppEvent::CLOSE_MINIGAME, {old, &MiniGameContainer::closeMiniGame});
  old->openGame_ = nullptr;
  old->detach();
}

void MiniGameContainer::setLayer(const Ref<Container>& layer, std::int32_t yPos) {
  if (GameScreen::current()) {
    // On a phone an open panel would hide half of the board, with the roll button.
    if (Environment::isPhone()) closeMiniGame();
    // Only a move to another layer sets the flag; placing the container again on the same one
    // keeps the size of a panel that the player opened.
    if (layer != parent()) staysClear_ = true;
  }
  yPos_ = yPos;
  layer->add(this);
  layOut();
}

void MiniGameContainer::openMiniGame(std::string_view name) {
  setVisible(true);
  const Ref<IMiniGame> game = MiniGames::getGame(name);
  if (!game) return;
  // This is read before closeMiniGame, which marks the open game as closed. Read afterwards, a
  // second press would reopen the panel instead of closing it.
  const bool wasClosed = game->isClosed();
  closeMiniGame();
  if (wasClosed) {
    staysClear_ = false;
    enlarge();
    add(game);
    game->moveTo(closedPlace());
    tween(game, {.y = openPlace().y}, PANEL_SLIDE_SECONDS);
    openGame_ = game;
    game->open();
  }
  if (name == MiniGames::SLOTS) KontAgent::trackEvent("Slots", "Slots Board Display");
}

void MiniGameContainer::offerMiniGame(std::string_view name) {
  openMiniGame(name);
  // openMiniGame clears the flag when it opens a panel, so it is set afterwards and the scale is
  // worked out once more.
  staysClear_ = true;
  enlarge();
}

void MiniGameContainer::closeMiniGame() {
  const Ref<IMiniGame> game = std::exchange(openGame_, nullptr);
  if (!game) return;
  // The slide down starts from the open place, even if the panel was still on its way up.
  game->moveTo(openPlace());
  tween(game, {.y = closedPlace().y}, PANEL_SLIDE_SECONDS);
  game->close();
}

void MiniGameContainer::layOut() {
  enlarge();
  for (const Ref<IMiniGame>& game : MiniGames::getGames()) {
    // A running slide aims at a place worked out from the old corner, so it is dropped and the
    // panel jumps to its new place.
    cancelTweens(game);
    game->moveTo(game->isOpened() ? openPlace() : closedPlace());
  }
}

/// The container is enlarged around the corner, so the panels keep their own units.
void MiniGameContainer::enlarge() {
  const double scale = enlargement();
  setScale(scale);
  // The shift keeps the corner fixed: at x 700 and scale 1.45 the container moves by -315, and 700
  // * 1.45 - 315 is 700 again.
  moveTo(corner().x * (1 - scale), corner().y * (1 - scale));
}

/// Unenlarged, a panel would be 18 mm wide on a phone.
double MiniGameContainer::enlargement() const {
  constexpr double FOR_MOUSE = 1.45;
  constexpr double BESIDE_BOARD = 1.1;  // any larger, it would hide pieces
  constexpr double FOR_FINGER = 2.2;
  constexpr double ROOM_FOR_PANEL = 300;
  // This caps every case below: a port 600 high gives 2, so a phone in the lobby gets 2 and not
  // 2.2.
  const double fitting = DisplayPort::instance()->portHeight() / ROOM_FOR_PANEL;
  const bool isInMatch = GameScreen::current() != nullptr;
  if (Environment::isMobile() && !(isInMatch && staysClear_)) return std::min(FOR_FINGER, fitting);
  return std::min(isInMatch ? BESIDE_BOARD : FOR_MOUSE, fitting);
}

/// A board fills the page, also one that is wider than the lobby.
Point MiniGameContainer::corner() const {
  const DisplayPort& port = *DisplayPort::instance();
  // With a port 1920 wide the corner is at x 700 in the lobby, where the width stops at 1400, and
  // at 960 in a match.
  const std::int32_t width =
      GameScreen::current() ? port.portWidth() : std::min(MAX_LOBBY_WIDTH, port.portWidth());
  return Point(width / 2, port.portHalfHeight() - yPos_);
}

Point MiniGameContainer::openPlace() const {
  return corner() + OPEN_FROM_CORNER;
}

Point MiniGameContainer::closedPlace() const {
  return corner() + CLOSED_FROM_CORNER;
}

}  // namespace bg
