#pragma once

#include "localserver/game/rooms/participant.h"
#include "protocol/notifications.h"

#include <vector>

namespace bg::local {

/// The participants who receive each other's messages: a room, or a table's game.
class ChannelGroup : public Object {
 public:
  virtual void enter(const Ref<Participant>& participant);
  void leave(const Ref<Participant>& participant, const Text& message);
  bool isEmpty() const { return participants_.empty(); }
  bool isAlone() const { return participants_.size() == 1; }

  void tellAll(const Record& message) const;
  void tell(std::int32_t userId, const Record& message) const;
  /// Whether the user also has a later connection here, as after restarting the app before the old
  /// session has ended.
  bool isBack(const Participant& participant) const;
  /// Null when the user is not there.
  List<StringEntry> profileOf(std::int32_t userId) const;

  virtual void asked(const Ref<Participant>& participant, const Record& request) = 0;

 protected:
  virtual void entered(const Ref<Participant>&) {}
  /// Called while the participant still receives messages.
  virtual void leaves(const Ref<Participant>&) {}
  const std::vector<Ref<Participant>>& participants() const { return participants_; }

 private:
  std::vector<Ref<Participant>> participants_;
};

}  // namespace bg::local
