/*
 * Holds the friends that one picker lists and works out which are preselected, selected and sent.
 * Loading filters out recent recipients, preselects a block of friends and then announces the
 * data, so listeners find the selection ready. The selected flag lives in each item, not in a list
 * here, so every question about the selection walks the friends again.
 */
#include "social/pickers/free_gifts_popup_model.h"

#include "framework/records/from_json.h"
#include "framework/texts.h"
#include "social/lists/names.h"

#include <algorithm>
#include <iterator>

namespace bg {

namespace {

Text orEmpty(const Text& text) {
  return text.isNull() ? Text("") : text;
}

}  // namespace

FreeGiftsPopupModel::FreeGiftsPopupModel(const Value& configSection)
    : section(fromJson<PickerSection>(configSection)) {}

// Recipients accumulate over calls. An empty list keeps the present friends and their selection,
// yet DATA_LOADED is still raised.
void FreeGiftsPopupModel::setFriendsListData(const std::vector<FriendItem::Entry>& all,
                                             const List<Text>& notified) {
  if (notified) notified_.insert(notified.begin(), notified.end());
  if (!all.empty()) {
    friends_.clear();
    for (const FriendItem::Entry& entry : all) {
      // The item stores the model as a weak reference, so the two do not keep each other alive.
      if (!notified_.contains(entry.id)) friends_.push_back(make<FriendItem>(entry, this));
    }
    defineInitSelected();
  }
  dispatch(Event(DATA_LOADED));
}

Ref<FriendItem> FreeGiftsPopupModel::getFriendData(const Text& fbId) const {
  const auto found =
      std::ranges::find_if(friends_, [&](const auto& item) { return item->fbid() == fbId; });
  return found == friends_.end() ? nullptr : *found;
}

FreeGiftsPopupModel::Friends FreeGiftsPopupModel::getSuggestFriends(const Text& key) const {
  Friends found;
  std::ranges::copy_if(friends_, std::back_inserter(found),
                       [&](const auto& item) { return Names::matches(item->name(), key); });
  return found;
}

void FreeGiftsPopupModel::defineInitSelected() {
  if (friends_.size() <= LIMIT) return selectRange(0, LIMIT);
  const auto spare = static_cast<std::int32_t>(friends_.size() - LIMIT);
  const auto start = static_cast<std::size_t>(StaticFunctions::random(0, spare));
  // Rounds down to the start of a grid row, which can only move the block away from the end of the
  // list. With 120 friends spare is 70; a random 50 becomes 48, and friends 48 to 97 are selected.
  selectRange(start - start % COLUMNS, LIMIT);
}

// Also deselects the friends outside the range, so a count of 0 clears the whole selection.
void FreeGiftsPopupModel::selectRange(std::size_t first, std::size_t count) {
  for (std::size_t i = 0; i < friends_.size(); ++i)
    friends_[i]->setSelected(i >= first && i < first + count);
}

FreeGiftsPopupModel::Friends FreeGiftsPopupModel::selectedFriends() const {
  Friends found;
  std::ranges::copy_if(friends_, std::back_inserter(found),
                       [](const auto& item) { return item->selected(); });
  return found;
}

bool FreeGiftsPopupModel::allFriendsAreSelected() const {
  const std::size_t count = selectedFriends().size();
  return count == LIMIT || count == friends_.size();
}

void FreeGiftsPopupModel::setAllFriendsAreSelected(bool all) {
  // Acts only on a real change, so asking for all twice does not draw another random block.
  if (all != allFriendsAreSelected()) all ? defineInitSelected() : selectRange(0, 0);
  update();
}

Dict FreeGiftsPopupModel::dataToSend() const {
  auto to = List<Value>::make();
  for (const Ref<FriendItem>& item : selectedFriends()) to.add(item->data());
  return {{"to", to},
          {"title", orEmpty(section.fb_title)},
          {"message", orEmpty(section.fb_msg)},
          {"itemId", orEmpty(section.item)},
          {"isInvite", isInvite}};
}

}  // namespace bg
