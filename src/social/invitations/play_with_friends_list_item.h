#pragma once

#include "app/services/social_event.h"
#include "social/lists/list_row.h"

namespace bg {

/// A friend in the play-with-a-friend popup.
class PlayWithFriendsListItem final : public ListRow {
 public:
  PlayWithFriendsListItem(Friend person, std::size_t position);

  const Text& userId() const { return friend_.id; }
  const Text& userName() const { return friend_.name; }
  const Text& userPicture() const { return friend_.picture; }
  bool hasAddedApp() const { return friend_.installedApp; }
  bool isInvitable() const { return hasAddedApp(); }

  /// Marks the row, which must have been in view.
  void setSelected(bool selected) { ui.show("selected_state", selected); }

 private:
  void init() override;
  void loadAvatar();

  const Friend friend_;
  const std::size_t position_;
};

}  // namespace bg
