#pragma once

#include "room/game/local_connection_user.h"
#include "room/game/match_state.h"

#include <optional>
#include <vector>

namespace bg {

/// The game's end of the link. Every incoming message is a callback, which the game answers with
/// one transaction. The transaction is sent once the callback has been handled and all animations
/// started meanwhile have ended.
class BaseGameAPI : public LocalConnectionUser {
 public:
  /// "API_DoAll" messages are sent identically by every client of the match. They are allowed while
  /// a callback is open, and go out with its transaction; API_DoAllFoundHacker and all other
  /// messages are sent at once.
  ///
  ///     game.send(API_DoAllSetTurn{userId});
  void send(const Record& request);

  // Animations keep the callback open, so the next one waits. A name that was started twice must
  // end twice.

  void animationStarted(const Text& name);
  void animationEnded(const Text& name);
  bool isInTransaction() const { return !messagesInTransaction_.isNull(); }

  /// The shared match state, as far as the game has received it.
  const MatchState& getServerStateMirror() const { return serverStateMirror_; }
  std::optional<ServerEntry> getServerEntry(const Value& key) const {
    return serverStateMirror_.getEntry(key);
  }

  void iOS_Reset() override;
  Text toString() const override;

 protected:
  /// Takes the game's view, which must be on the stage during a match.
  explicit BaseGameAPI(const Ref<Container>& view);
  /// Calls the callback's handler, if there is one.
  virtual void dispatchMessage(const Record& message) = 0;

 private:
  void gotMessage(const Record& message) final;
  void handle(const Record& message);
  void updateState(const Record& message);
  void sendFinishedTransaction();
  void assertInTransaction() const;

  Record currentCallback_;
  List<Record> messagesInTransaction_;  // null: no transaction is open
  std::vector<Text> runningAnimations_;
  MatchState serverStateMirror_;
};

}  // namespace bg
