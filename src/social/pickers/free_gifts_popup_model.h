#pragma once

#include "social/pickers/friend_item.h"

#include <set>
#include <vector>

namespace bg {

/// A picker's section of the configuration.
struct PickerSection {
  Text fb_msg;  ///< message and title for the hosting page
  Text fb_title;
  Text ico;    ///< the icon beside the title picture
  Text image;  ///< the title picture
  Text item;   ///< the gift's item id
  Text title;
};
FIELDS(PickerSection, fb_msg, fb_title, ico, image, item, title)

/// The friends that a picker lists, and which of them are selected.
class FreeGiftsPopupModel final : public EventDispatcher {
 public:
  using Friends = std::vector<Ref<FriendItem>>;

  static constexpr const char* DATA_LOADED = "dataLoaded";
  static constexpr const char* UPDATE_LIST = "updateList";  ///< the selection has changed
  /// The most friends in one batch, and in the preselection.
  static constexpr std::size_t LIMIT = 50;
  static constexpr std::size_t COLUMNS = 3;

  explicit FreeGiftsPopupModel(const Value& configSection);

  const PickerSection section;
  const bool isInvite = false;
  bool valid() const { return !section.image.empty(); }

  /// Lists all friends but the recent recipients, preselects, and raises DATA_LOADED.
  void setFriendsListData(const std::vector<FriendItem::Entry>& all, const List<Text>& notified);
  void remove(const Ref<FriendItem>& item) { std::erase(friends_, item); }
  const Friends& friendsList() const { return friends_; }
  std::size_t totalFriends() const { return friends_.size(); }
  /// Null when there is none.
  Ref<FriendItem> getFriendData(const Text& fbId) const;
  Friends getSuggestFriends(const Text& key) const;

  /// Selects LIMIT friends in a row, from the start of a random row of the grid.
  void defineInitSelected();
  Friends selectedFriends() const;
  bool allFriendsAreSelected() const;
  void setAllFriendsAreSelected(bool all);
  void update() { dispatch(Event(UPDATE_LIST)); }

  /// The payload for the hosting page, with all selected friends.
  Dict dataToSend() const;

 private:
  void selectRange(std::size_t first, std::size_t count);

  Friends friends_;
  std::set<std::string> notified_;
};

}  // namespace bg
