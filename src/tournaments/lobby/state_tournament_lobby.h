#pragma once

#include "app/screens/state_base.h"
#include "room/client/room_listeners.h"
#include "runtime/inject/inject.h"

namespace bg {

class LevelIconEvent;
class LobbyView;
class SignalRService;
class TournamentsController;

/// The screen on which the player picks a tournament. A tap on one checks the balance and connects
/// to the hub; TournamentsController then joins, and changes the screen.
class StateTournamentLobby final : public StateBase, public RoomGraphicsI {
 public:
  StateTournamentLobby();
  ~StateTournamentLobby() override;

  void init() override;
  void setSize(std::int32_t width, std::int32_t height) override;
  void dispose() override;

  /// Whether the player has picked a tournament, and is being connected to it.
  bool isEntering() const { return awaited_ != Awaited::Nothing; }

  void passEvent(const Record& event) override;
  Text getName() const override { return "StateTournamentLobby"; }

 private:
  enum class Awaited { Nothing, Balance, Hub };

  void createView();
  void addIcons();
  void wireButtons();
  void subscribe();
  void carouselMoved();
  void showBalance();

  void chooseLocation(const LevelIconEvent& event);
  void gotBalance();
  void entryFailed();
  void stopWaiting();
  void setInputEnabled(bool enabled);

  Ref<LobbyView> view_;
  Awaited awaited_ = Awaited::Nothing;
  Inject<SignalRService> hub_;
  Inject<TournamentsController> tournaments_;
};

}  // namespace bg
