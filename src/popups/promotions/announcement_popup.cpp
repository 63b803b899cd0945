/*
 * Shows an announcement configured by the server: a picture with a close button, an action control
 * or a column of download buttons, as the entry asks. The constructor parses the entry, init()
 * adds the buttons and starts loading the picture, and backgroundLoaded() makes the picture itself
 * a link if the entry has a URL. Each way out runs its callback first and removes the popup last.
 * The action control reports through onAction_ and an event, the other ways out through onClose_.
 */
#include "popups/promotions/announcement_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/java_script.h"
#include "app/services/tracking.h"
#include "framework/records/from_json.h"
#include "model/player/my_xp.h"
#include "popups/popup_event.h"
#include "runtime/art/art.h"
#include "runtime/device/device.h"
#include "runtime/formats/json.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

// The place of the close button from the picture's centre; the pictures leave room there.
constexpr Point CLOSE_BTN_POS{352, -302};
constexpr Point PWF_BTN_POS{-100, 145};
constexpr Point SEND_GIFT_BTN_POS{112, 107};
constexpr Point ACTION_BTN_POS{-92, 147};
constexpr Point DOWNLOAD_BTN_POS{9, -175};
// Four buttons from y = -175 stand at -175, -53, 69 and 191.
constexpr double DOWNLOAD_BTN_SHIFT_Y = 122;
constexpr std::size_t DOWNLOAD_BUTTONS_NUM = 4;

// The defaults serve the types that bring only a label, and also types that CONTROLS does not
// list.
struct Control {
  const char* type = nullptr;
  const char* labelKey = nullptr;
  const char* id = "announcementPopup.actionBtn";
  Point place = ACTION_BTN_POS;
};
constexpr Control CONTROLS[] = {
    {AnnouncementPopup::PLAY_WITH_FRIENDS_TYPE, "playWithAFriendsText",
     "announcementPopup.playWithFriendBtn", PWF_BTN_POS},
    {AnnouncementPopup::FREE_GIFTS_TYPE, "sendFreeGiftText", "announcementPopup.sendGiftBtn",
     SEND_GIFT_BTN_POS},
    {AnnouncementPopup::PLAY_NOW_TYPE, "playNowText"},
    {AnnouncementPopup::GET_IT_NOW_TYPE, "getItNowText"},
    {AnnouncementPopup::ITS_YOURS_TYPE, "getItNowText2"},
    {AnnouncementPopup::BUY_IT_NOW_TYPE, "buyItNowText"},
};

/// Controls that are missing or broken give no action.
AnnouncementAction actionIn(const Text& controls) {
  try {
    // Only the first control in the list counts.
    return fromJson<AnnouncementAction>(parseJson(controls)[0]);
  } catch (const Error&) {
    return {};
  }
}

// At level 7 the label sent is "Level7".
void trackMessage(const char* action) {
  KontAgent::trackEvent("Community message", action,
                        "Level" + std::to_string(MyXp::instance()->level()));
}

}  // namespace

// action_ is read from entry_, and members are initialized in the order of their declaration, so
// entry_ has to be declared before action_.
AnnouncementPopup::AnnouncementPopup(const Value& entry, Value texts, ActionCallback onAction,
                                     Callback<> onClose)
    : PicturePopup(make<Container>()),
      entry_(fromJson<Announcement>(entry)),
      action_(actionIn(entry_.controls)),
      texts_(std::move(texts)),
      onAction_(std::move(onAction)),
      onClose_(std::move(onClose)) {}

void AnnouncementPopup::init() {
  // An entry that is not closable, but has neither an action nor a URL, still gets the close
  // button; otherwise the player would have nothing to tap.
  const bool hasOtherWayOut = !action_.type.empty() || !entry_.url.empty();
  if (entry_.closable || !hasOtherWayOut) {
    addButton(assets()->closeBtn(), CLOSE_BTN_POS, "announcementPopup.closeBtn",
              {this, &AnnouncementPopup::close});
  }
  if (action_.type == MOBILE_PROMO_TYPE) {
    addDownloadButtons();
  } else if (!action_.type.empty()) {
    addActionControl();
  }
  if (!entry_.url.empty()) KontAgent::trackEvent("Announcements", "Impressions", "", 1);
  loadBackground(entry_.bg);
}

void AnnouncementPopup::addActionControl() {
  const auto known =
      std::ranges::find_if(CONTROLS, [this](const Control& it) { return action_.type == it.type; });
  // A type that is not in the table still gets a working button, with the default place and id and
  // the label of the art. act() passes its type on unchanged.
  const Control control = known == std::end(CONTROLS) ? Control() : *known;
  actionBtn_ = addButton(Art::create("announcement_btn"), control.place, control.id,
                         {this, &AnnouncementPopup::act});
  if (control.labelKey != nullptr) setLabel(*actionBtn_, control.labelKey);
}

void AnnouncementPopup::addDownloadButtons() {
  const Text storePages[DOWNLOAD_BUTTONS_NUM] = {Globals->IOS_BG_URL, Globals->IOS_BG_URL,
                                                 Globals->ANDROID_BG_URL, Globals->AMAZON_BG_URL};
  Point place = DOWNLOAD_BTN_POS;
  for (std::size_t i = 0; i < DOWNLOAD_BUTTONS_NUM; ++i) {
    const Ref<Clip> art = Art::create("announcement_btn");
    art->setName("download_" + std::to_string(i));
    const Ref<Button> button = addButton(art, place, "announcementPopup.mobileBtn",
                                         {this, [this, page = storePages[i]] { download(page); }});
    setLabel(*button, "mobileDownloadApp");
    place.y += DOWNLOAD_BTN_SHIFT_Y;
  }
}

// Without a text for the key, the button keeps the label it has.
void AnnouncementPopup::setLabel(Button& button, const char* key) const {
  if (!texts_[key].isNull()) button.setLabel(I18n::getVar(fromJson<Text>(texts_[key])));
}

void AnnouncementPopup::backgroundLoaded(const Ref<Container>& picture) {
  if (!entry_.url.empty()) {
    picture->setName("announcementPopup.picture");
    picture->setHandCursor(true);
    ui.on(picture, PointerEvent::CLICK, {this, &AnnouncementPopup::followLink});
  }
  // Counted here rather than in init(), so a picture that never arrives is not tracked as shown.
  trackMessage("Show");
}

void AnnouncementPopup::act() {
  const bool isPromised = action_.type == GET_IT_NOW_TYPE && (*canGetNow)(action_.objectId);
  // The first tap on a promised item only changes the label and sets isConfirmed_; a later tap
  // gets past this line and acts. Other types act on the first tap.
  if (isPromised && !std::exchange(isConfirmed_, true)) {
    return setLabel(*actionBtn_, "getItNowText2");
  }
  if (isPromised && Input::current().isSecondTap()) return;  // a double click must not buy
  if (onAction_) onAction_(action_.type, action_.objectId);
  Globals->sendGiftSource = "popup";
  // Has to come before removeMyself(): the event bubbles from the popup, and a detached popup has
  // no parents to reach.
  dispatch(PopupEvent(PopupEvent::ON_ACTION_BUTTON_CLICKED,
                      Dict{{"type", action_.type}, {"id", action_.objectId}}));
  removeMyself();
}

void AnnouncementPopup::followLink() {
  // On mobile the device opens the link; elsewhere a function of the surrounding page does.
  if (Environment::isMobile()) {
    World::current().device().open(entry_.url);
  } else {
    JavaScript::call("qdr.backgammon.goTo", entry_.url);
  }
  KontAgent::trackEvent("Announcements", "clicks", "", 1);
  if (onClose_) onClose_();
  removeMyself();
}

void AnnouncementPopup::download(const Text& storePage) {
  // With an empty address nothing is opened, but the popup closes all the same.
  if (!storePage.empty()) World::current().device().open(storePage);
  if (onClose_) onClose_();
  removeMyself();
}

void AnnouncementPopup::close() {
  if (onClose_) onClose_();
  trackMessage("Close");
  removeMyself();
}

}  // namespace bg
