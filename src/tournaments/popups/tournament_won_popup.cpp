/*
 * Shows the prize and the winner's picture, and leads from either button through the coin
 * animation to leaving the tournament. A tap disables the popup and plays the coins; their end
 * starts a delay, and the delay ends in removal and LEAVE. The mediator also fits the background
 * to the port, at first and at each resize.
 */
#include "tournaments/popups/tournament_won_popup.h"

#include "app/display/display_port.h"
#include "app/edition/globals.h"
#include "app/helpers/animation.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "runtime/art/art.h"
#include "runtime/display/stage.h"
#include "tournaments/flow/tournament_event.h"
#include "tournaments/flow/tournaments_controller.h"
#include "tournaments/popups/animated_avatar.h"

#include <algorithm>

namespace bg {

namespace {

constexpr double COINS_Y = 106;
constexpr double SECONDS_AFTER_COINS = 1;

}  // namespace

TournamentWonPopup::TournamentWonPopup() : TournamentPopup(assets()->tournamentWonPopup()) {}

void TournamentWonPopup::postConstruct() {
  const double prize = tournaments->currentTournamentLocation()->level->prizeAmount;
  ui.text(LABEL_AMOUNT_NAME, StaticGUI::commaNum(prize));
  ui.own(make<AnimatedAvatar>(ui.get<Clip>(WINNER_PROFILE_NAME),
                              tournaments->currentTournamentData()->avatarOf(Globals->userId)));
  addButton(COLLECT_BUTTON_NAME, "tournamentWonPopup.collect_btn");
  addButton(BRAG_BUTTON_NAME, "tournamentWonPopup.brag_btn");
}

void TournamentWonPopup::showCollectCoinsAnimationAndClose(const Callback<>& onComplete) {
  const Ref<Clip> coins = Art::create("tournament_coins_animation");
  coins->setY(COINS_Y);
  add(coins);
  Animation::playAndRemove(coins, onComplete);
  SoundManager::instance()->playSoundSfx("coin_magic_06");
}

// The mediator.

void TournamentWonPopupMediator::bind() {
  // Read before the first `coverPort`, which moves the background; later calls start from this
  // place.
  backgroundPlace_ = popup->background()->place();
  coverPort();
  bindings.on(popup->stage(), DisplayEvent::RESIZE, {this, &TournamentWonPopupMediator::coverPort});
  const Ref<Button> collect = popup->collectButton();
  onTap(collect, {this, &TournamentWonPopupMediator::collectAndLeave});
  if (!Globals->isGuest) {
    return onTap(popup->bragButton(), {this, &TournamentWonPopupMediator::brag});
  }
  popup->bragButton()->setVisible(false);
  // With the brag button hidden, collect moves to the middle: a width of 120 gives x = -60.
  collect->setX(-collect->width() / 2);
}

void TournamentWonPopupMediator::coverPort() {
  const Rect port = DisplayPort::instance()->portBox();
  const Ref<DisplayObject> background = popup->background();
  // Each pass starts again from the drawn size and place, so that repeated resizes do not add up.
  background->setScale(1);
  background->moveTo(backgroundPlace_);
  // The larger ratio covers both sides: a port of 1000 by 600 over art of 800 by 600 gives
  // max(1.25, 1) = 1.25, thus 1000 by 750.
  const double scale =
      std::max(port.width / background->width(), port.height / background->height());
  // The divisions undo the scales of the art and of the popup: 1.25 / 0.5 / 1 = 2.5.
  StaticGUI::setScaleWithPos(background, scale / TournamentPopup::ART_SCALE / popup->fittingScale(),
                             /*posX=*/true, /*posY=*/true);
}

void TournamentWonPopupMediator::brag() {
  // Leaving waits for the delay after the coins, so the current location can still be read below.
  collectAndLeave();
  social()->shareNewTournamentWin(Globals->userId,
                                  Inject<TournamentsController>()->currentLocation->id);
}

/// Nothing more happens once the popup has gone with its screen.
void TournamentWonPopupMediator::collectAndLeave() {
  // A second tap would start the coins and the leaving again.
  popup->setPointerEnabled(false);
  popup->setChildrenEnabled(false);
  popup->showCollectCoinsAnimationAndClose(
      {this, [this] {
         if (popup) bindings.later(SECONDS_AFTER_COINS, {this, &TournamentWonPopupMediator::leave});
       }});
}

void TournamentWonPopupMediator::leave() {
  Ref(popup)->removeMyself();
  TournamentEvent::raise(TournamentEvent::LEAVE);
}

}  // namespace bg
