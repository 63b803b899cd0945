/*
 * Builds the row of buttons and places the visible ones from the right edge leftwards. The
 * constructor creates every button once, and from then on only visibility changes. Because
 * positions depend on what is visible, each change made here is followed by layOut().
 */
#include "match/screen/view/button_row.h"

#include "app/edition/environment.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "minigames/hub/mini_games.h"

namespace bg {

namespace {

constexpr double SEPARATOR_WIDTH = 2;
constexpr double BOTTOM_MARGIN = 3;

struct Spacing {
  double edge;
  double between;
};
constexpr Spacing TABLET{.edge = 10, .between = 32};
constexpr Spacing WEB{.edge = 6, .between = 8};

}  // namespace

ButtonRow::ButtonRow()
    : resignBtn(addButton(assets()->newResignBtn(), "gameView.resignBtn")),
      fullScreenBtn(addButton(assets()->newFullScreenBtn(), "gameView.fullScreenBtn")),
      muteSfxBtn(addToggle(assets()->newSfxBtn(), "gameView.sfxBtn",
                           !SoundManager::instance()->isMuteSfxs())),
      muteTracksBtn(addToggle(assets()->newSoundtrackBtn(), "gameView.soundtrackBtn",
                              !SoundManager::instance()->isMuteTracks())),
      disableChatBtn(addToggle(assets()->newDisableChatBtn(), "gameView.disableChatBtn", true)),
      highOrLowBtn(addButton(assets()->newGameHighOrLowBtn(), "gameView.holBtn")),
      blackJackBtn(addButton(assets()->newGameBlackjackBtn(), "gameView.bjBtn")),
      slotsBtn(addButton(assets()->newGameSlotsBtn(), "gameView.slotsBtn")) {
  // Leaves 6 free above and below: with a button size of 44 the line is 32 high.
  StaticGUI::drawRect(separator_->drawing(), {0, 6, SEPARATOR_WIDTH, BUTTON_SIZE - 12}, 0xD79A34);
  add(separator_);
  separator_->setVisible(false);
  // Hidden until showMiniGameButtons() has asked which games are active.
  for (const Ref<Button>& game : {highOrLowBtn, blackJackBtn, slotsBtn}) game->setVisible(false);
  fullScreenBtn->setVisible(!Environment::isMobile());
  layOut();
}

// Runs in the constructor's initializer list, so ui has to be declared before the button fields.
Ref<Button> ButtonRow::addButton(const Ref<Clip>& art, const Text& id) {
  const Ref<Button> button = ui.own(make<Button>(art, id));
  add(button);
  return button;
}

Ref<ToggleButton> ButtonRow::addToggle(const Ref<Clip>& art, const Text& id, bool isOn) {
  const Ref<ToggleButton> button = ui.own(make<ToggleButton>(art, id));
  button->toggle(isOn);
  add(button);
  return button;
}

void ButtonRow::showMiniGameButtons() {
  highOrLowBtn->setVisible(MiniGames::isActive(MiniGames::HIGH_LOW));
  blackJackBtn->setVisible(MiniGames::isActive(MiniGames::BLACK_JACK));
  slotsBtn->setVisible(MiniGames::isActive(MiniGames::SLOTS));
  // Read after the three buttons are set, since the line has a purpose only beside at least one of
  // them.
  separator_->setVisible(highOrLowBtn->visible() || blackJackBtn->visible() || slotsBtn->visible());
  layOut();
}

void ButtonRow::layOut() {
  const Spacing spacing = Environment::isMobile() ? TABLET : WEB;
  // The order here is the order on screen, from right to left; hidden parts take neither width nor
  // spacing.
  const Ref<DisplayObject> fromRight[] = {resignBtn,  fullScreenBtn, disableChatBtn,
                                          muteSfxBtn, muteTracksBtn, separator_,
                                          slotsBtn,   highOrLowBtn,  blackJackBtn};
  double right = -spacing.edge;
  for (const Ref<DisplayObject>& part : fromRight) {
    if (!part->visible()) continue;
    const double width = part == separator_ ? SEPARATOR_WIDTH : BUTTON_SIZE;
    // On the web, resign goes to x = -6 - 44 = -50 and y = -44 - 3 = -47. The right edge then
    // moves to -6 - 52 = -58, so a visible full-screen button lands at -102.
    part->moveTo(right - width, -BUTTON_SIZE - BOTTOM_MARGIN);
    right -= width + spacing.between;
  }
}

}  // namespace bg
