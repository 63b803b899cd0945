#pragma once

#include "social/lists/list_popup.h"
#include "social/pickers/free_gifts_popup_model.h"

namespace bg {

class FreeGiftsPopupEvent;
class ProgressArrow;
class RowList;
class XLoader;

/// A grid from which a web player picks friends, to send them something through the hosting page.
/// One instance serves all openings; each opening has a new model and new art.
class BaseFreeGiftsAndInvitePopup : public ListPopup {
 public:
  ~BaseFreeGiftsAndInvitePopup() override;
  void init() override;
  void dispose() override;

 protected:
  struct Kind {
    const char* popupName;  ///< the prefix of the automation ids
    const char* sendLabel;
    const char* items;  ///< the word for what is sent
    bool listsPlayers;  ///< also lists friends who have the game
    bool hasIcon;       ///< beside the title picture
  };
  explicit BaseFreeGiftsAndInvitePopup(const Kind& kind);

  /// The picker's section of the configuration; null when it must not open.
  virtual Value configSection() const = 0;

  // Analytics.
  virtual void trackDisplay() {}
  virtual void onAssetClick() {}
  virtual void trackSend(std::size_t selected) = 0;
  virtual void trackDeselect() = 0;
  /// Called for each confirmed friend without the game.
  virtual void trackSendingGift() = 0;
  /// Called for each confirmed friend.
  virtual void trackSocialEvent(const FriendItem& item) = 0;

 private:
  void defineAsset();
  void loadPicture(const Text& url, const Callback<const Ref<DisplayObject>&>& onLoad);
  void onTitleImageLoaded(const Ref<DisplayObject>& picture);

  void loadFriendsList();
  void gotFriends(const SocialEvent& answer);
  void gotDetails(const Value& reply);

  void buildGrid();
  void refresh();
  void onSelectAll();
  void onSend();
  void batchSent(const FreeGiftsPopupEvent& event);
  void showTip(const FreeGiftsPopupEvent& event);
  void hideTip();

  const Kind kind_;
  Ref<FreeGiftsPopupModel> model_;
  std::vector<FriendItem::Entry> entries_;
  FreeGiftsPopupModel::Friends batch_;  // sent, and not confirmed yet
  Ref<RowList> grid_;
  Ref<RowList> selectedList_;
  Ref<ProgressArrow> progress_;
  Ref<XLoader> pictureLoader_;
  Ref<TextField> tip_;
};

}  // namespace bg
