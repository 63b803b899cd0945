#pragma once

#include "popups/promotions/picture_popup.h"
#include "runtime/core/per_world.h"
#include "runtime/data/record.h"

#include <functional>

namespace bg {

struct Announcement {
  Text bg;
  Text url;
  bool closable = false;
  Text controls;  ///< a JSON array of actions, of which the first one counts
};
FIELDS(Announcement, bg, url, closable, controls)

struct AnnouncementAction {
  Text type;
  std::int32_t objectId = 0;  ///< a location or an item
};
FIELDS(AnnouncementAction, type, objectId)

/// One announcement of the configuration: a picture that may lead to a link, with at most one
/// action control. The action is left to whoever hears PopupEvent::ON_ACTION_BUTTON_CLICKED.
class AnnouncementPopup final : public PicturePopup {
 public:
  static constexpr const char* PLAY_WITH_FRIENDS_TYPE = "play-with-friend-button";
  static constexpr const char* FREE_GIFTS_TYPE = "send-free-gifts-button";
  static constexpr const char* MOBILE_PROMO_TYPE = "mobile-promo";
  static constexpr const char* PLAY_NOW_TYPE = "play-now";
  static constexpr const char* GET_IT_NOW_TYPE = "get-it-now";
  static constexpr const char* ITS_YOURS_TYPE = "its-yours";
  static constexpr const char* BUY_IT_NOW_TYPE = "buy-it-now";

  using ActionCallback = Callback<const Text&, std::int32_t>;

  /// Whether the player can have the item now; "get it now" promises no other. The items store
  /// replaces it.
  static inline const PerWorld<std::function<bool(std::int32_t itemId)>> canGetNow{
      [](std::int32_t) { return true; }};

  AnnouncementPopup(const Value& entry, Value texts, ActionCallback onAction = {},
                    Callback<> onClose = {});

  void init() override;

 private:
  void addActionControl();
  void addDownloadButtons();
  void setLabel(Button& button, const char* key) const;
  void backgroundLoaded(const Ref<Container>& picture) override;

  void act();
  void followLink();
  void download(const Text& storePage);
  void close();

  const Announcement entry_;
  const AnnouncementAction action_;
  const Value texts_;
  const ActionCallback onAction_;
  const Callback<> onClose_;
  Ref<Button> actionBtn_;
  bool isConfirmed_ = false;  // "get it now" acts at the second tap
};

}  // namespace bg
