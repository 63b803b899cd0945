/*
 * Lets the player choose friends in a grid and passes the choice on for sending. init() starts a
 * chain of requests: the friends, their user ids, then the recent recipients. The results go to
 * the model, whose DATA_LOADED event builds the grid and ends the loading state. From then on the
 * model holds the list and the selection, and its UPDATE_LIST event runs refresh() to redraw the
 * chosen friends and the totals. Confirmed friends are taken out of the model by batchSent(), and
 * the popup closes when none are left.
 */
#include "social/pickers/base_free_gifts_and_invite_popup.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "framework/records/from_json.h"
#include "runtime/display/text/text_event.h"
#include "social/friend_details.h"
#include "social/lists/row_list.h"
#include "social/pickers/free_gifts_popup_event.h"
#include "social/pickers/progress_arrow.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

using Picker = BaseFreeGiftsAndInvitePopup;
using Friends = FreeGiftsPopupModel::Friends;

constexpr std::size_t CELLS_PER_BLOCK = 6;
constexpr std::size_t ROWS_PER_BLOCK = CELLS_PER_BLOCK / FreeGiftsPopupModel::COLUMNS;
constexpr double ICON_GAP = 10;
constexpr double TIP_OFFSET = 20;
/// With more selected friends the grid scrolls to them.
constexpr std::size_t AUTO_SCROLL_ABOVE = 18;
/// The height from the first to the last row of a full preselection.
constexpr double SELECTION_HEIGHT = 805;

class FriendsBlock final : public ListRow {
 public:
  // Must be filled before the block comes into view, because init() reads it only once.
  Friends friends;

 private:
  void init() override {
    for (std::size_t i = 0; i < CELLS_PER_BLOCK; ++i) {
      const Ref<Container> cell = ui.get("user_" + std::to_string(i));
      // The last block may hold fewer than six friends, and its spare cells have to stay hidden.
      cell->setVisible(false);
      if (i < friends.size()) friends[i]->setAsset(cell);
    }
  }
};

class SelectedFriend final : public ListRow {
 public:
  explicit SelectedFriend(Ref<FriendItem> item) : item_(std::move(item)) {}

 private:
  void init() override {
    ui.cutText("name_txt", item_->name());
    ui.avatar("avatar", 26, item_->icon());
  }

  const Ref<FriendItem> item_;
};

}  // namespace

// The popup starts without art; init() sets it once the model has proved valid.
Picker::BaseFreeGiftsAndInvitePopup(const Kind& kind) : ListPopup(nullptr), kind_(kind) {}

BaseFreeGiftsAndInvitePopup::~BaseFreeGiftsAndInvitePopup() = default;

void Picker::init() {
  model_ = make<FreeGiftsPopupModel>(configSection());
  if (!model_->valid()) return removeMyself();
  ui.on(model_, FreeGiftsPopupModel::UPDATE_LIST, {this, &Picker::refresh});
  const auto dataLoaded = [this] {
    buildGrid();
    showLoaded();
  };
  ui.on(model_, FreeGiftsPopupModel::DATA_LOADED, {this, dataLoaded});
  // The art has to exist before showLoading() hides it and before buildGrid() reads the search
  // field.
  defineAsset();
  trackDisplay();
  showLoading();
  loadFriendsList();
}

void Picker::defineAsset() {
  setAsset(assets()->newFreeGiftsPopup());
  ui.on(asset(), FreeGiftsPopupEvent::SHOW_TIP, {this, &Picker::showTip});
  ui.on(asset(), FreeGiftsPopupEvent::HIDE_TIP, {this, &Picker::hideTip});
  ui.on(asset(), FreeGiftsPopupEvent::ON_BATCH_SENT, {this, &Picker::batchSent});
  ui.on(asset(), PointerEvent::CLICK, {this, &Picker::onAssetClick});
  loadPicture(model_->section.image, {this, &Picker::onTitleImageLoaded});

  grid_ = ui.own(make<RowList>(ui.get("scroller"), &IAssets::newFriendItemsBlock,
                               Scroller::Options{.barAlpha = 0.4}));
  selectedList_ = ui.own(make<RowList>(ui.get("scroller_total"), &IAssets::newFriendItemSelected,
                                       Scroller::Options{.space = 4, .barAlpha = 0.4}));
  const std::string id = kind_.popupName;
  ui.button("close_btn", id + ".closeBtn", {this, &Popup::removeMyself});
  ui.button("send_btn", id + ".sendBtn", I18n::getVar(kind_.sendLabel), {this, &Picker::onSend});
  ui.button("selectAll_btn", id + ".selectAllBtn", {this, &Picker::onSelectAll});
  ui.text("title_txt", model_->section.title);
  const Ref<TextField> input = ui.text("input_txt", "");
  input->setEditable(true);
  input->setMultiline(false);
  // Each change of the search text rebuilds the grid from the friends that match it.
  ui.on(input, TextEvent::CHANGE, {this, &Picker::buildGrid});
  progress_ =
      make<ProgressArrow>(ui.get("progress_arrow"),
                          ui.get<DisplayObject>("progress_arrow/preloader/fill"), kind_.items);
}

// The header.

void Picker::loadPicture(const Text& url, const Callback<const Ref<DisplayObject>&>& onLoad) {
  // One member is enough for both pictures, as the icon is requested only after the title picture
  // has arrived. A failure of either closes the popup.
  pictureLoader_ = make<XLoader>();
  ui.on(pictureLoader_, XLoader::COMPLETE,
        {this, [this, onLoad] { onLoad(Ref(pictureLoader_->content())); }});
  ui.on(pictureLoader_, XLoader::ERROR, {this, &Popup::removeMyself});
  pictureLoader_->load(url);
}

void Picker::onTitleImageLoaded(const Ref<DisplayObject>& picture) {
  const Ref<Container> header = ui.get("headerPlaceholder");
  // Centres the picture across the placeholder's origin, with 40% of its height above it.
  picture->moveTo(-picture->width() / 2, -picture->height() * 0.4);
  header->add(picture);
  if (!kind_.hasIcon || model_->section.ico.empty()) return;

  // The bounds are copied after the move, so they give the picture's final place in the header.
  // For a picture 60 high, at y -24, an icon 20 high is placed at y -4.
  const auto placeIcon = [header, title = picture->bounds()](const Ref<DisplayObject>& icon) {
    icon->moveTo(title.right() + ICON_GAP, title.y + (title.height - icon->height()) / 2);
    header->add(icon);
  };
  loadPicture(model_->section.ico, {this, placeIcon});
}

// The friends: from the social network, their user ids, then the recent recipients.

void Picker::loadFriendsList() {
  social()->getFriends(kind_.listsPlayers, true, promise({this, &Picker::gotFriends}));
}

/// The model owns the callbacks, so that an answer to an earlier opening is dropped.
void Picker::gotFriends(const SocialEvent& answer) {
  auto players = List<Text>::make();
  for (const Friend& person : answer.data.as<List<Friend>>()) {
    // Every friend is kept, but only those who have the app are looked up for a user id.
    entries_.push_back({person});
    if (person.installedApp) players.add(person.id);
  }
  service()->getFriendsDetails(players, {model_, [this](const Value& reply) { gotDetails(reply); }},
                               {model_, [this] { removeMyself(); }});
}

void Picker::gotDetails(const Value& reply) {
  for (const FriendDetails& details : fromJson<List<FriendDetails>>(reply)) {
    // Replies are matched by the social network's id; details of somebody who is not in the list
    // are ignored.
    const auto entry = std::ranges::find(entries_, details.fbid, &Friend::id);
    if (entry != entries_.end()) entry->userId = details.id;
  }
  const auto gotRecipients = [this](const BGLoaderEvent& result) {
    // Once the wait is over, a further recipients event must not replace the list the player is
    // working with.
    if (!ui.answer().isWaiting()) return;
    model_->setFriendsListData(entries_, fromJson<List<Text>>(result.data));
  };
  // Both listeners are in place before the request goes out, so that no answer can be missed.
  ui.onService(BGLoaderEvent::RECIPIENTS_LIST_SUCCESS, {this, gotRecipients});
  ui.onService(BGLoaderEvent::RECIPIENTS_LIST_FAILED, {this, [this] { ui.answer().giveUp(); }});
  service()->getRecentRecipients(model_->isInvite);
}

// The two lists.

void Picker::buildGrid() {
  const Friends shown = model_->getSuggestFriends(getField("input_txt")->text());
  RowList::Rows blocks;
  for (std::size_t i = 0; i < shown.size(); ++i) {
    // A new block starts at every sixth friend: 14 friends give blocks at 0, 6 and 12, the last
    // with two friends.
    if (i % CELLS_PER_BLOCK == 0) blocks.push_back(make<FriendsBlock>());
    blocks.back().as<FriendsBlock>()->friends.push_back(shown[i]);
  }
  // The tip belongs to a cell of the grid that is about to be replaced.
  hideTip();
  grid_->setRows(std::move(blocks));
  // Has to follow setRows(), which scrolls the grid to the top, while refresh() may scroll it down
  // again.
  refresh();
}

void Picker::refresh() {
  const Friends selected = model_->selectedFriends();
  RowList::Rows rows;
  for (const Ref<FriendItem>& item : selected) rows.push_back(make<SelectedFriend>(item));
  selectedList_->setRows(std::move(rows));

  // An index in friendsList() tells the place in the grid only while no search text filters it.
  if (getField("input_txt")->text().empty() && selected.size() > AUTO_SCROLL_ABOVE) {
    const Friends& all = model_->friendsList();
    const auto last =
        static_cast<std::size_t>(std::ranges::find(all, selected.back()) - all.begin());
    const auto lastRow = static_cast<double>(last / FreeGiftsPopupModel::COLUMNS);
    // A grid row is a whole block, so its pitch is divided by the rows of cells within it. If a
    // row of cells takes 100 and the last selected friend is in row 10, the grid scrolls to 1000 -
    // 805 = 195.
    grid_->scrollTo(lastRow * grid_->rowPitch() / ROWS_PER_BLOCK - SELECTION_HEIGHT);
  }
  setText({{"total_txt",
            I18n::getVar("Total friends: $selected$/$total$",
                         {{"selected", selected.size()}, {"total", model_->totalFriends()}})}});
  ui.get<Button>("selectAll_btn")
      ->setLabel(I18n::getVar(model_->allFriendsAreSelected() ? "Deselect All" : "Select All"));
}

void Picker::onSelectAll() {
  model_->setAllFriendsAreSelected(!model_->allFriendsAreSelected());
  // Asked again after the switch, so that only a deselection is tracked.
  if (!model_->allFriendsAreSelected()) trackDeselect();
}

// Sending.

void Picker::onSend() {
  // The batch is kept for batchSent(), which matches the confirmed names against it. It is cut to
  // LIMIT, whereas trackSend() gets the full number of selected friends.
  batch_ = model_->selectedFriends();
  const std::size_t selected = batch_.size();
  batch_.resize(std::min(selected, FreeGiftsPopupModel::LIMIT));
  // The temporary reference keeps the arrow alive during the call, even if that leads to
  // dispose(), which clears progress_.
  Ref(progress_)->sendData(model_->dataToSend());
  trackSend(selected);
}

/// The page confirms by name, so each name stands for one friend of the batch; a namesake who was
/// not in it stays listed.
void Picker::batchSent(const FreeGiftsPopupEvent& event) {
  const auto names = event.data["sent"].as<List<Text>>();
  // Without a confirmed name the list and the selection stay as they are.
  if (names.empty()) return;
  for (const Text& name : names) {
    const auto found =
        std::ranges::find_if(batch_, [&](const auto& item) { return item->name() == name; });
    if (found == batch_.end()) continue;
    // Copied out first, because erase() invalidates the iterator. Erasing also lets a repeated
    // name find the next namesake: two confirmations of "Anna" take two different friends.
    const Ref<FriendItem> item = *found;
    batch_.erase(found);
    model_->remove(item);
    if (!item->hasAddedApp()) trackSendingGift();
    trackSocialEvent(*item);
  }
  // The selection is set up anew among the remaining friends before the grid is drawn.
  model_->defineInitSelected();
  buildGrid();
  if (model_->totalFriends() == 0) removeMyself();
}

// The tooltip of a name that is cut off.

void Picker::showTip(const FreeGiftsPopupEvent& event) {
  hideTip();
  const Value& coords = event.data["coords"];
  // The event carries global coordinates, but the tip is placed as a child of the art.
  const Point place = asset()->globalToLocal({coords["x"].as<double>(), coords["y"].as<double>()});
  tip_ = make<TextField>(event.data["name"].as<Text>(), TextFormat{.size = 16});
  tip_->setBackground(0xFFFFFF);
  tip_->setBorder(0x000000);
  // The tip must not catch the pointer, or it would get between it and the cells below.
  tip_->setPointerEnabled(false);
  tip_->moveTo(place.x, place.y + TIP_OFFSET);
  asset()->add(tip_);
}

void Picker::hideTip() {
  StaticGUI::safeRemoveChild(std::exchange(tip_, nullptr));
}

void Picker::dispose() {
  ListPopup::dispose();
  hideTip();
  // There is no loader if init() gave up before defineAsset().
  if (pictureLoader_) pictureLoader_->close();
  // gotFriends() appends to this list, so leftovers would show up twice at the next opening.
  entries_.clear();
  batch_.clear();
  // Letting go of the model also ends the callbacks it owns, so a late reply about the friends'
  // details goes nowhere.
  model_ = nullptr;
  grid_ = selectedList_ = nullptr;
  progress_ = nullptr;
  setAsset(nullptr);
}

}  // namespace bg
