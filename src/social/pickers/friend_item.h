#pragma once

#include "app/services/social_event.h"
#include "app/widgets/controls.h"

namespace bg {

class FreeGiftsPopupModel;

/// A friend in a picker: whether they are selected, and their cell of the grid while they have one.
class FriendItem final : public Object {
 public:
  /// `userId` is null when the game server does not know the friend.
  struct Entry : Friend {
    Value userId;
  };
  FriendItem(Entry entry, const Ref<FreeGiftsPopupModel>& model);

  const Text& fbid() const { return entry_.id; }
  const Text& name() const { return entry_.name; }
  const Text& icon() const { return entry_.picture; }
  bool hasAddedApp() const { return entry_.installedApp; }
  /// The game's user id, or the empty text.
  Text id() const;
  /// The friend as the hosting page receives them.
  Dict data() const;

  bool selected() const { return selected_; }
  void setSelected(bool selected);
  /// Shows the friend in a cell, in place of the previous one.
  void setAsset(const Ref<Container>& cell);

 private:
  void toggle();
  void nameEntered(const PointerEvent& event);
  void showTip();
  void nameLeft();

  const Entry entry_;
  const Weak<FreeGiftsPopupModel> model_;
  bool selected_ = false;
  Controls ui;
  Pending tooltipTimeout_;
  Point pointer_;
};

}  // namespace bg
