#pragma once

#include "localserver/game/guest.h"
#include "protocol/notifications.h"

#include <vector>

namespace bg {

/// Those who hear of each other: in a room, or in the game at a table.
class Hall : public Object {
 public:
  virtual void enter(const Ref<Guest>& guest);
  void leave(const Ref<Guest>& guest, const Text& message);
  bool isEmpty() const { return guests_.empty(); }

  void tellAll(const Record& message) const;
  void tell(std::int32_t userId, const Record& message) const;
  /// Whether the user is there over another connection, too: who starts the app again is back
  /// before the old session has ended.
  bool isBack(const Guest& guest) const;
  /// Null when the user is not there.
  List<StringEntry> profileOf(std::int32_t userId) const;

  virtual void asked(const Ref<Guest>& guest, const Record& request) = 0;

 protected:
  virtual void entered(const Ref<Guest>&) {}
  /// The guest still hears what is said.
  virtual void leaves(const Ref<Guest>&) {}
  const std::vector<Ref<Guest>>& guests() const { return guests_; }

 private:
  std::vector<Ref<Guest>> guests_;
};

}  // namespace bg
