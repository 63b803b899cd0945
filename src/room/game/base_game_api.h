#pragma once

#include "room/game/local_connection_user.h"
#include "room/game/match_state.h"

#include <optional>
#include <vector>

namespace bg {

/// The game's end of the link. All that arrives here is a callback, and the game answers each with
/// one transaction. It leaves once the callback has been handled and every animation has ended that
/// the game started meanwhile.
class BaseGameAPI : public LocalConnectionUser {
 public:
  /// Messages whose names begin with "API_DoAll" come from every client of the match alike. They
  /// are allowed while a callback is open, and leave with its transaction; only
  /// API_DoAllFoundHacker leaves at once, as all others do.
  ///
  ///     game.send(API_DoAllSetTurn{userId});
  void send(const Record& request);

  // Hold the callback open: the next one waits. A name that was started twice must end twice.

  void animationStarted(const Text& name);
  void animationEnded(const Text& name);
  bool isInTransaction() const { return !messagesInTransaction_.isNull(); }

  /// The shared state of the match, as far as the game has been told.
  const MatchState& getServerStateMirror() const { return serverStateMirror_; }
  std::optional<ServerEntry> getServerEntry(const Value& key) const {
    return serverStateMirror_.getEntry(key);
  }

  void iOS_Reset() override;
  Text toString() const override;

 protected:
  /// Takes the view of the app, which must show while a match is played.
  explicit BaseGameAPI(const Ref<Container>& view);
  /// Hands a callback to the member that takes it, if there is one.
  virtual void dispatchMessage(const Record& message) = 0;

 private:
  void gotMessage(const Record& message) final;
  void handle(const Record& message);
  void updateState(const Record& message);
  void sendFinishedTransaction();
  void assertInTransaction() const;

  Record currentCallback_;
  List<Record> messagesInTransaction_;  // null: none is open
  std::vector<Text> runningAnimations_;
  MatchState serverStateMirror_;
};

}  // namespace bg
