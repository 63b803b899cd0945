/*
 * Takes the player from the friends permission to a sent invitation. After the permission check it
 * either loads the friends or shows a button that asks for access and loads them once it is
 * granted. The friends become sorted rows that are made once; the search only chooses which of
 * them the list shows. A send copies the selected friend into invitation_, which later serves to
 * recognise the server's answer. While it runs, isSending_ blocks a second one.
 */
#include "social/invitations/play_with_friends_popup.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/guid.h"
#include "app/helpers/i18n.h"
#include "app/services/tracking.h"
#include "framework/records/from_json.h"
#include "framework/texts.h"
#include "runtime/display/display_event.h"
#include "runtime/display/text/text_event.h"
#include "social/invitations/play_with_friends_list_item.h"
#include "social/lists/names.h"
#include "social/lists/row_list.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

constexpr const char* SEARCH_INPUT = "search_input";

const PerWorld<Logger> playWithFriendsPopupLog{"PlayWithFriendsPopup", 100};

struct Permission {
  Text permission;
  Text status;
};
FIELDS(Permission, permission, status)

bool allowsFriends(const Permission& entry) {
  return entry.permission == "user_friends" && entry.status == "granted";
}

Text placeholder() {
  return I18n::getVar("Search for friends");
}

// Builds the user id, the guid and a random fraction with nine digits. Adding a billion keeps the
// leading zeros: 42 gives 1000000042, and cutting the first digit leaves 000000042, so user 7 gets
// "7_", the guid and "_0.000000042".
Text newMatchString(const Text& guid) {
  constexpr std::int32_t BILLION = 1'000'000'000;
  const std::string digits =
      std::to_string(BILLION + StaticFunctions::random(0, BILLION)).substr(1);
  return std::to_string(Globals->userId) + "_" + guid + "_0." + digits;
}

// Accepts null, because callers pass controls that some art does not have.
void setTouchable(const Ref<DisplayObject>& control, bool touchable) {
  if (!control) return;
  control->setPointerEnabled(touchable);
}

}  // namespace

PlayWithFriendsPopup::PlayWithFriendsPopup() : ListPopup(assets()->newPlayWithFriendsPopup()) {}

PlayWithFriendsPopup::~PlayWithFriendsPopup() = default;

void PlayWithFriendsPopup::init() {
  showLoading();
  social()->getRightsToFriendsPresence(promise({this, &PlayWithFriendsPopup::gotPermissions}));
}

// The permission to read the friend list.

void PlayWithFriendsPopup::gotPermissions(const SocialEvent& answer) {
  asset()->setVisible(true);
  ui.text("title", I18n::getVar("PLAY WITH A FRIEND"));
  ui.button("close_btn", "friendsInvitePopup.closeBtn", {this, &Popup::removeMyself});
  if (std::ranges::any_of(fromJson<List<Permission>>(answer.data), allowsFriends)) {
    return loadFriends();
  }

  // From here the popup waits for the player and not for a service, so the pending wait must not
  // run out.
  ui.answer().end();
  asset().as<Clip>()->stopAt("no_permission");
  ui.text("mess_first", I18n::getVar("1.Click to display your online friends"));
  ui.text("mess_second",
          I18n::getVar("2.Select a friend from your list, play and earn Free Coins Bonus!"));
  ui.button("permission_btn", "friendsInvitePopup.permitBtn",
            I18n::getVar("Permit display of your online friends list"),
            {this, &PlayWithFriendsPopup::askForPermission});
}

void PlayWithFriendsPopup::askForPermission() {
  ui.hide("permission_btn");
  isPermissionAsked_ = true;
  ui.on(social(), SocialEvent::PERMISSION_SUCCESS,
        {this, &PlayWithFriendsPopup::permissionGranted});
  ui.on(social(), SocialEvent::PERMISSION_FAILED, {this, [this] { isPermissionAsked_ = false; }});
  social()->requestFriendsPresencePermission();
}

void PlayWithFriendsPopup::permissionGranted() {
  // Taking the flag down while reading it lets one request load the friends once. A repeated
  // success event, or one this popup did not ask for, stops here.
  if (!std::exchange(isPermissionAsked_, false)) return;
  loadFriends();
  KontAgent::trackEvent("PlayWithFriends", "ApprovePermissions");
}

void PlayWithFriendsPopup::loadFriends() {
  asset().as<Clip>()->stopAt("loading");
  awaitAnswer();
  social()->getFriends(/*withApp=*/true, /*withNoApp=*/true,
                       promise({this, &PlayWithFriendsPopup::gotFriends}));
}

// The list.

void PlayWithFriendsPopup::gotFriends(const SocialEvent& answer) {
  showLoaded();
  asset().as<Clip>()->stopAt("with_permission");
  ui.text("mess_second",
          I18n::getVar(
              "Select friend from the list to play with and than click \"Send invitation\" below"));
  ui.hide("arrow");
  // The arrow is only a hint and must not catch taps meant for what lies beneath it.
  setTouchable(ui.get("arrow"), false);
  ui.button("send_btn", "friendsInvitePopup.sendBtn", I18n::getVar("Send invitation"),
            {this, &PlayWithFriendsPopup::send})
      ->setEnabled(false);
  if (ui.has(SEARCH_INPUT)) wireSearch();

  std::vector<Friend> friends = answer.data.as<List<Friend>>().items();
  // Sorted before the rows are made, because a row's position sets its stripe. Friends with equal
  // names stay in the order of the answer.
  std::ranges::stable_sort(friends, lessByUnits, &Friend::name);
  for (const Friend& person : friends) {
    rows_.push_back(make<PlayWithFriendsListItem>(person, rows_.size()));
  }
  // Must exist before showMatches(), which fills it without a null check.
  list_ = ui.own(make<RowList>(ui.get("scroller"), &IAssets::newPlayWithFriendsListItem,
                               Scroller::Options{.barAlpha = 0.4}));
  list_->onTap = {this, &PlayWithFriendsPopup::select};
  showMatches();
  playWithFriendsPopupLog->info("Friends: ", std::ssize(rows_));
  KontAgent::trackEvent("PlayWithFriends", "FriendsListShow");
}

void PlayWithFriendsPopup::wireSearch() {
  const auto input = ui.get<TextField>(SEARCH_INPUT);
  // Read before searchFocused() can turn the text black, so that the placeholder can get its own
  // colour back.
  placeholderFormat_ = {.colour = input->format().colour};
  input->setEditable(true);
  input->setMultiline(false);
  showPlaceholder();
  ui.on(input, DisplayEvent::FOCUS_IN, {this, &PlayWithFriendsPopup::searchFocused});
  ui.on(input, TextEvent::CHANGE, {this, &PlayWithFriendsPopup::search});
  // Leaving an empty field brings the placeholder back; typed text stays.
  const auto searchLeft = [this] {
    if (searchText_.empty()) showPlaceholder();
  };
  ui.on(input, DisplayEvent::FOCUS_OUT, {this, searchLeft});
  // While the placeholder is in the field, a search would look for friends with those words in
  // their names.
  const auto searchIfTyped = [this, input] {
    if (input->text() != placeholder()) search();
  };
  ui.button("search_btn", "friendsInvitePopup.searchBtn", {this, searchIfTyped});
}

void PlayWithFriendsPopup::showPlaceholder() {
  // Cleared before the field is looked up, so the search is reset even in art without one.
  searchText_ = "";
  const Ref<TextField> input = getField(SEARCH_INPUT);
  if (!input) return;
  input->setText(placeholder());
  input->setFormat(placeholderFormat_);
}

void PlayWithFriendsPopup::searchFocused() {
  const auto input = ui.get<TextField>(SEARCH_INPUT);
  // Puts back what the player had typed, or an empty text, in place of the placeholder.
  input->setText(searchText_);
  input->setFormat({.colour = 0x000000});
}

void PlayWithFriendsPopup::search() {
  searchText_ = ui.get<TextField>(SEARCH_INPUT)->text();
  showMatches();
}

void PlayWithFriendsPopup::showMatches() {
  RowList::Rows matches;
  for (const auto& row : rows_) {
    if (Names::matches(row->userName(), searchText_)) matches.push_back(row);
  }
  list_->setRows(std::move(matches));
}

// Moves the mark from the old row to the new one. Passing null, as finishSend() does, just clears
// the selection.
void PlayWithFriendsPopup::select(const Ref<ListRow>& row) {
  if (selected_) selected_->setSelected(false);
  selected_ = row.as<PlayWithFriendsListItem>();
  if (!selected_) return;
  selected_->setSelected(true);
  const auto sendBtn = ui.get<Button>("send_btn");
  // The button is still disabled at the first choice only, so the arrow that points the player
  // onward appears just that once.
  if (sendBtn->enabled()) return;
  ui.show("arrow");
  sendBtn->setEnabled(true);
}

// The invitation.

void PlayWithFriendsPopup::send() {
  // Both checks are needed: the button stays enabled during a send, and also afterwards, when
  // finishSend() has cleared the selection.
  if (!selected_ || isSending_) return;
  setSending(true);
  ui.hide("arrow");
  const Text guid = newGuid();
  const bool hasApp = selected_->hasAddedApp();
  invitation_ = {.recipient = selected_->userId(),
                 .userpic = selected_->userPicture(),
                 .message = I18n::getVar("I'm challenging you with the game of Backgammon!"),
                 .matchString = newMatchString(guid)};
  social()->inviteToPlay(invitation_.recipient, invitation_.message, invitation_.matchString, guid,
                         hasApp);

  // The game server is told only about friends who have the app, or on Mirvo about any friend. In
  // other cases there is no answer to wait for, so the send ends at once and SEND_INVITATION is
  // not raised.
  if (hasApp || Environment::isMirvo()) {
    ui.onService(BGLoaderEvent::INVITATION_SENT, {this, &PlayWithFriendsPopup::gotSendResult});
    ui.onService(BGLoaderEvent::INVITATION_FAILED, {this, &PlayWithFriendsPopup::gotSendResult});
    // If no answer comes in time, finishSend() frees the controls and the player can try again.
    ui.answer().begin({this, &PlayWithFriendsPopup::finishSend});
    service()->sendInvite(invitation_.recipient, invitation_.matchString);
  } else {
    finishSend();
  }
  // The selection may already be gone here, since finishSend() can have run above. That is why
  // these calls use invitation_ and hasApp.
  KontAgent::trackInviteSent("NoGift", "InviteFriends", invitation_.recipient,
                             invitation_.matchString);
  KontAgent::trackEvent("New Users", "Play with friends", hasApp ? "matches sent" : "installs");
  App::trackFacebookAppEvent(FacebookAppEvent::INVITE_FRIEND_TO_PLAY, 1);
}

// Search and close ignore taps during a send, so the popup cannot be closed by its button before
// the answer or the timeout.
void PlayWithFriendsPopup::setSending(bool sending) {
  isSending_ = sending;
  setTouchable(getField(SEARCH_INPUT), !sending);
  for (const char* button : {"search_btn", "close_btn"})
    setTouchable(ui.find<Button>(button), !sending);
}

void PlayWithFriendsPopup::finishSend() {
  ui.answer().end();
  setSending(false);
  select(nullptr);
}

/// The result of an earlier send, which has timed out, must not finish the current one.
void PlayWithFriendsPopup::gotSendResult(const BGLoaderEvent& result) {
  if (result.request["matchString"] != Value(invitation_.matchString)) return;
  finishSend();
  // A failure closes the popup without raising SEND_INVITATION. After a success it stays open for
  // another choice.
  if (result.type() == BGLoaderEvent::INVITATION_FAILED) return removeMyself();
  showPlaceholder();
  App::dispatchEvent(AppEvent::SEND_INVITATION, invitation_);
}

}  // namespace bg
