/*
 * Lets the player pick contacts and send all of them a gift at once. Contacts come from the social
 * service, and those the game server names as recent recipients are then removed. The selection
 * lives in contacts_; the searchable list and the list of chosen names are both rebuilt from it.
 * Rows refer to contacts by index, so whatever removes contacts must rebuild the rows through
 * showLists() before the next tap.
 */
#include "social/gifts/mirvo_send_gifts_popup.h"

#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"
#include "runtime/display/text/text_event.h"
#include "social/lists/names.h"
#include "social/lists/row_list.h"

namespace bg {

namespace {

// A row of the searchable list. It holds a copy of the selection for drawing only; the popup's
// contacts_ decides who gets a gift.
class MirvoSendGiftsListItem final : public ListRow {
 public:
  MirvoSendGiftsListItem(const MirvoSendGiftsFriend& contact, std::size_t itsPosition)
      : position(itsPosition), name_(contact.name), selected_(contact.selected) {
    setChildrenEnabled(false);
  }

  const std::size_t position;  ///< among all contacts, whatever the search shows

  void setSelected(bool selected) {
    // Stored even when the row has no art yet; init() draws it once the art is there.
    selected_ = selected;
    if (asset()) ui.get<Clip>("checkbox")->stopAt(selected ? 2 : 1);
  }

 private:
  void init() override {
    // Even positions use frame 1 and odd ones frame 2. Since positions count all contacts, a
    // search that leaves 0 and 2 shows two neighbours in the same shade.
    ui.get<Clip>("bck")->stopAt(position % 2 == 0 ? 1 : 2);
    ui.cutText("name_txt", name_);
    setSelected(selected_);
  }

  const Text name_;
  bool selected_;
};

class MirvoSendGiftsSelectedListItem final : public ListRow {
 public:
  explicit MirvoSendGiftsSelectedListItem(Text name) : name_(std::move(name)) {}

 private:
  void init() override { ui.cutText("name_txt", name_); }

  const Text name_;
};

}  // namespace

MirvoSendGiftsPopup::MirvoSendGiftsPopup(const Text& popupType)
    : ListPopup(assets()->newFreeGiftsPopup()) {
  ui.get<Clip>("title")->stopAt(popupType == INVITE_FRIENDS ? 1 : 2);
}

// Defined here, where ListRow and RowList are complete; the header only declares them.
MirvoSendGiftsPopup::~MirvoSendGiftsPopup() = default;

void MirvoSendGiftsPopup::init() {
  ui.text(
      "warning_txt",
      I18n::getVar(
          "If you don't see a friend, it's because\nyou sent them a gift in the last 24 hours"));
  ui.button("selectAll_btn", "sendGiftsPopup.selectAllBtn",
            {this, &MirvoSendGiftsPopup::selectAll});
  ui.button("send_btn", "sendGiftsPopup.sendBtn", {this, &MirvoSendGiftsPopup::send});
  ui.button("close_btn", "sendGiftsPopup.closeBtn", {this, &Popup::removeMyself});
  const Ref<TextField> input = ui.text("input_txt", "");
  input->setEditable(true);
  input->setMultiline(false);
  ui.on(input, TextEvent::CHANGE, {this, &MirvoSendGiftsPopup::showContacts});

  contactList_ = ui.own(make<RowList>(ui.get("scroller"), &IAssets::newFriendItemsBlock));
  contactList_->onTap = {this, &MirvoSendGiftsPopup::toggle};
  selectedList_ = ui.own(make<RowList>(ui.get("scroller_total"), &IAssets::newFriendItemSelected));
  showLoading();
  social()->getFriends(/*withApp=*/true, /*withNoApp=*/false,
                       promise({this, &MirvoSendGiftsPopup::gotContacts}));
}

void MirvoSendGiftsPopup::gotContacts(const SocialEvent& answer) {
  for (const Friend& contact : answer.data.as<List<Friend>>()) contacts_.push_back({contact});
  ui.onService(BGLoaderEvent::RECIPIENTS_LIST_SUCCESS, {this, &MirvoSendGiftsPopup::gotRecipients});
  ui.onService(BGLoaderEvent::RECIPIENTS_LIST_FAILED, {this, [this] { ui.answer().giveUp(); }});
  // Without an answer all are listed: the server drops a second gift.
  ui.answer().begin({this, &MirvoSendGiftsPopup::showLists});
  service()->getRecentRecipients(/*isInvite=*/false);
}

void MirvoSendGiftsPopup::gotRecipients(const BGLoaderEvent& result) {
  const auto recipients = fromJson<List<Text>>(result.data);
  // Runs before any row is made, so no index is in use yet when the contacts move up.
  std::erase_if(contacts_, [&](const Friend& contact) { return recipients.contains(contact.id); });
  showLists();
}

void MirvoSendGiftsPopup::showLists() {
  showLoaded();
  showContacts();
  showSelected();
}

void MirvoSendGiftsPopup::showContacts() {
  const Text search = getField("input_txt")->text();
  // rows_ keeps the rows handed to the list, so that selectAll() can redraw their checkboxes
  // without building them again.
  rows_.clear();
  for (std::size_t i = 0; i < contacts_.size(); ++i) {
    if (!Names::matches(contacts_[i].name, search)) continue;
    // The row gets its index in contacts_, not in rows_. If the search leaves only contacts 1 and
    // 2, they are rows 0 and 1 but keep positions 1 and 2.
    rows_.push_back(make<MirvoSendGiftsListItem>(contacts_[i], i));
  }
  contactList_->setRows(rows_);
}

void MirvoSendGiftsPopup::showSelected() {
  RowList::Rows rows;
  for (const MirvoSendGiftsFriend& contact : contacts_) {
    if (contact.selected) rows.push_back(make<MirvoSendGiftsSelectedListItem>(contact.name));
  }
  selectedList_->setRows(std::move(rows));
}

void MirvoSendGiftsPopup::toggle(const Ref<ListRow>& row) {
  const auto item = row.as<MirvoSendGiftsListItem>();
  if (!item) return;
  // A reference, so that the flip below changes the contact itself and survives the next search,
  // which makes new rows.
  bool& selected = contacts_.at(item->position).selected;
  selected = !selected;
  item->setSelected(selected);
  showSelected();
}

// Changes every contact, including those the search hides, and then redraws the rows in view. The
// first tap selects all and turns the label to "Deselect All"; the next one does the reverse.
// Single taps on rows leave this alternation as it is.
void MirvoSendGiftsPopup::selectAll() {
  for (MirvoSendGiftsFriend& contact : contacts_) contact.selected = selectsAll_;
  for (const Ref<ListRow>& row : rows_) row.as<MirvoSendGiftsListItem>()->setSelected(selectsAll_);
  showSelected();
  selectsAll_ = !selectsAll_;
  ui.get<Button>("selectAll_btn")
      ->setLabel(I18n::getVar(selectsAll_ ? "Select All" : "Deselect All"));
}

void MirvoSendGiftsPopup::send() {
  auto receivers = List<Text>::make();
  for (const MirvoSendGiftsFriend& contact : contacts_) {
    if (!contact.selected) continue;
    receivers.add(contact.id);
    social()->sendGift(contact.id);
  }
  if (!receivers.empty()) service()->sendGiftToUsers(receivers);
  // Those just served leave the list, so they cannot be chosen again here. If contact 1 of 0, 1, 2
  // goes, the old 2 becomes 1, which is why the rows are rebuilt next.
  std::erase_if(contacts_, [](const MirvoSendGiftsFriend& contact) { return contact.selected; });
  showLists();
}

void MirvoSendGiftsPopup::dispose() {
  // Once the popup is disposed, further calls stop here and do not reach the shared social service
  // again.
  if (isDisposed()) return;
  ListPopup::dispose();
  social()->dispose();
}

}  // namespace bg
