#pragma once

#include "app/screens/state_base.h"
#include "room/client/room_listeners.h"

namespace bg {

class AppEvent;
class Level;
class LobbyLocations;
class LobbyTips;
class LobbyView;
class XPMessageLevelUnlock;
class XPMessageLevelUp;

/// The main screen between matches: the locations, the player's balance and experience, and the
/// ways into a match.
class StateLobby final : public StateBase, public RoomGraphicsI {
 public:
  /// How often the lobby was shown in this run, the current showing included.
  struct Counters {
    std::int32_t showLobbyCounter = 0;
    std::int32_t showLobbyCounterAuth = 0;  ///< while signed in, not as a guest
  };
  static inline const PerWorld<Counters> counters{};

  StateLobby();
  ~StateLobby() override;
  /// Null unless the lobby is the current screen.
  static Ref<StateLobby> current();

  void init() override;
  void setSize(std::int32_t width, std::int32_t height) override;
  const Ref<LobbyView>& view() const { return view_; }
  const Ref<LobbyLocations>& locations() const { return locations_; }

  /// A tap on a location. Ignored for an unknown id, and while a match is being started.
  void chooseLocation(std::int32_t levelId);
  /// Starts a match; the match string names a private one with a friend.
  void play(const Ref<Level>& level, const Text& matchString = {});
  /// Whether a match is being started.
  bool isSearching() const { return isSearching_; }
  /// The same, or whether the server is being told that the player accepts an invitation.
  bool isAwaitingMatch() const;
  /// Starts the first match of a new player.
  void playNewPlayerGame();
  /// Tells the player that the balance is too low for a location, if it is.
  void showCoinsNotice(const Level& level);

  struct ResetOptions {
    bool returnedFromGame = false;
  };
  /// Builds the location list and its icons anew from the configuration.
  void resetLevels(const ResetOptions& options);
  void updateIconsLocks();
  void removeLocks();

  void passEvent(const Record& event) override;
  Text getName() const override { return "StateLobby"; }

  void dispose() override;

 private:
  void createView();
  void subscribe();
  void wireButtons();
  void openStoreAfterHeavyLoss();
  /// Adds the features that live over the lobby, each as one `ui.own(make<...>(this))`.
  void addFeatures();

  void locationRequested(const AppEvent& event);
  void playFromJS(const Value& origin);
  void searchEnded();
  void tellFailedStart();
  void noCoins();
  void playLowerTable();
  void enterTournaments();
  void moveCarouselOn();
  void moveCarouselBack();

  void walletUpdated();
  void tryHighlightLocation();
  void showXp();
  void actOnMessages();
  void showLevelUp(const XPMessageLevelUp& message);
  void showUnlockedLocation(const XPMessageLevelUnlock& message);

  Ref<LobbyView> view_;
  Ref<LobbyLocations> locations_;
  Ref<LobbyTips> tips_;
  bool isSearching_ = false;
  bool didUseArrow_ = false;
};

}  // namespace bg
