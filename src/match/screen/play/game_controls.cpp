/*
 * Wires the buttons and pictures of the game screen to what they do, in the constructor and
 * through ui, so that disposing the part cuts the connections. Many clicks pass straight to a
 * shared service such as the store, the sound settings or the mini-games. Two paths carry more: an
 * offer to double clears the view for its answers, and resigning asks first, except when
 * MatchEvent::MATCH_LEAVE brings it about.
 */
#include "match/screen/play/game_controls.h"

#include "app/display/display.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "match/controller/entry_event.h"
#include "match/screen/features/game_features.h"
#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "model/match/game_event.h"
#include "model/player/sound_settings.h"
#include "popups/tap_shield.h"
#include "popups/tutorial/tutorial.h"
#include "room/client/room_logic.h"
#include "store/items/store_container.h"

namespace bg {

GameControls::GameControls(Ref<GameSession> shared) : ScreenPart(std::move(shared)) {
  ui.on(view().storeBtn(), PointerEvent::CLICK, {this, &GameControls::toggleStore});
  ui.on(view().resignBtn(), PointerEvent::CLICK, {this, &GameControls::askToResign});
  wirePicture(view().topBar()->myAvatar(), view().myDetails());
  wirePicture(view().topBar()->opAvatar(), view().opDetails());
  // The row is optional; without it the other controls are still wired.
  if (view().buttons()) wireButtonRow(*view().buttons());
  ui.on(session->game, EntryEvent::ACCEPTED, {this, &GameControls::gotEntry});
  ui.onDispatcher(MatchEvent::MATCH_LEAVE, {this, &GameControls::resign});
}

void GameControls::wireButtonRow(const ButtonRow& row) {
  const auto onClick = [this](const Ref<ArtButton>& button, auto action) {
    ui.on(button, PointerEvent::CLICK, {this, action});
  };
  // Copied into the two sound lambdas by value, so they need neither this object nor the session
  // when they run.
  const Text location = session->level->name;
  onClick(row.fullScreenBtn, &GameControls::toggleFullScreen);
  onClick(row.muteSfxBtn, [location] { SoundSettings::toggleEffects(location); });
  onClick(row.muteTracksBtn, [location] { SoundSettings::toggleMusic(location); });
  onClick(row.highOrLowBtn,
          [] { MiniGameContainer::getInstance()->openMiniGame(MiniGames::HIGH_LOW); });
  onClick(row.blackJackBtn,
          [] { MiniGameContainer::getInstance()->openMiniGame(MiniGames::BLACK_JACK); });
  onClick(row.slotsBtn, [] {
    MiniGameContainer::getInstance()->openMiniGame(MiniGames::SLOTS);
    KontAgent::trackEvent("Slots", "Slots Button Clicks", "Game");
  });

  // The buttons are wired before the configuration is there; GameView is called to show the
  // mini-game ones when it has loaded.
  MiniGameConfig::getInstance()->whenLoaded(ui, {session->view, &GameView::showMiniGameButtons});
}

/// A phone has room for one card only.
void GameControls::wirePicture(const Ref<Avatar>& picture, const Ref<UserDetails>& card) {
  const auto toggleCard = [this, card](Event& click) {
    click.stop();  // a tap on the stage closes the cards
    if (Environment::isPhone()) {
      view().myDetails()->show(false);
      view().opDetails()->show(false);
    }
    card->show(!card->isShowed());
  };
  ui.on(picture, PointerEvent::CLICK, {this, toggleCard});
}

void GameControls::toggleStore() {
  StoreContainer::INSTANCE()->toggle();
  KontAgent::trackEvent("Game Store Button", "Click");
}

void GameControls::toggleFullScreen() {
  if (Display::isFullScreen()) {
    Display::exitFullScreen();
  } else {
    Display::fullScreen();
  }
  KontAgent::trackEvent("Full Screen Toggle", Display::isFullScreen() ? "Off" : "On",
                        session->level->name);
}

/// An offer to double closes what may cover its answers. A tap that was meant for that must not be
/// one of them.
void GameControls::gotEntry(const EntryEvent& entry) {
  // The bot's offers have a key of their own and are treated the same.
  const bool isOffer =
      entry.key == MatchKey::OFFER_DOUBLE || entry.key == MatchKey::OFFER_DOUBLE_BOT;
  // Other entries, and offers while the turn is not the player's, leave the screen as it is.
  if (!isOffer || !session->game->isMyTurn()) return;
  view().topBar()->foldSettings();
  const Ref<StoreContainer> store = StoreContainer::INSTANCE();
  const Ref<UserDetails>& myCard = view().myDetails();
  const Ref<UserDetails>& opCard = view().opDetails();
  // Tested before anything is closed below, because the closing wipes out what is tested. The
  // settings do not count: if they alone were open, no shield goes up.
  if (!store->isOpened() && !myCard->isShowed() && !opCard->isShowed()) return;
  store->fold();
  myCard->show(false);
  opCard->show(false);
  TapShield::current().cover();
}

void GameControls::askToResign() {
  const Ref<GameTournament> tournament = GameFeatures->tournament;
  // A tournament has its own popup, and this branch returns before the tutorial layer is touched.
  if (tournament->tournamentIsRunning()) {
    return view().msmGame()->showPopup(tournament->newLeavePopup(), dimAndPopIn());
  }
  // During the tutorial its layer is hidden while the question is open. goOn brings it back on
  // cancelling or closing; accepting goes to resign(), which leaves the layer alone.
  if (Tutorial::isFTUEStep()) view().layerTutorial()->setVisible(false);
  const Callback<> goOn{this, [this] { view().layerTutorial()->setVisible(true); }};
  const Dict texts{
      {"title", I18n::getVar("Are you sure ?")},
      {"txt",
       I18n::getVar(
           "If you resign you may be Gammoned or Backgammoned (determined by our system).")}};
  const auto popup = make<GeneralPopup>(
      assets()->newResignPopup(), GeneralPopupOptions{.texts = texts,
                                                      .onAccept = {this, &GameControls::resign},
                                                      .onCancel = goOn,
                                                      .onClose = goOn,
                                                      .acceptLabel = "Resign"});
  popup->type = PopupType::RESIGN;
  view().msmGame()->showPopup(popup, dimAndPopIn());
}

// Reached from the popup's accept button and from MATCH_LEAVE. The resign button goes dead at
// once, so that it cannot ask a second time while the room handles the first request, and the
// board is disabled meanwhile. The result of the match is not set here.
void GameControls::resign() {
  view().resignBtn()->setEnabled(false);
  RoomLogic::SINGLETON()->doChooseToLose();
  session->game->disableBoard();
}

}  // namespace bg
