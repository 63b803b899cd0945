/*
 * Represents one friend in the picker and drives the grid cell that currently shows them. The
 * selection belongs to the item and outlasts the cell; a click flips it and has the model announce
 * the change. Hovering over a shortened name sends tip events up from the cell, for the picker to
 * handle.
 */
#include "social/pickers/friend_item.h"

#include "framework/records/from_json.h"
#include "social/pickers/free_gifts_popup_event.h"
#include "social/pickers/free_gifts_popup_model.h"

namespace bg {

FriendItem::FriendItem(Entry entry, const Ref<FreeGiftsPopupModel>& model)
    : entry_(std::move(entry)), model_(model) {}

Text FriendItem::id() const {
  return entry_.userId.isNull() ? Text("") : fromJson<Text>(entry_.userId);
}

Dict FriendItem::data() const {
  Dict data{{"fbid", fbid()},
            {"name", name()},
            {"picture", icon()},
            {"installedApp", hasAddedApp()},
            {"selected", false}};
  // The key is left out altogether for a friend without a user id.
  if (!entry_.userId.isNull()) data.set("id", entry_.userId);
  return data;
}

void FriendItem::setSelected(bool selected) {
  selected_ = selected;
  // Without a cell only the flag changes; setAsset draws it later.
  if (ui.art()) ui.get<Clip>("checkBox")->stopAt(selected ? 2 : 1);
}

void FriendItem::setAsset(const Ref<Container>& cell) {
  ui.dispose();
  ui.setArt(cell);
  cell->setVisible(true);
  cell->setHandCursor(true);
  ui.on(cell, PointerEvent::CLICK, {this, &FriendItem::toggle});
  ui.avatar("avatar", 26, icon());
  const auto field = ui.cutText("name_txt", name());
  ui.on(field, PointerEvent::OVER, {this, &FriendItem::nameEntered});
  // Follows the pointer during the delay, so the tip uses its latest place.
  ui.on(field, PointerEvent::MOVE,
        {this, [this](const PointerEvent& event) { pointer_ = event.place; }});
  ui.on(field, PointerEvent::OUT, {this, &FriendItem::nameLeft});
  // The cell may still show another friend's check mark.
  setSelected(selected_);
}

void FriendItem::toggle() {
  setSelected(!selected_);
  if (const auto model = model_.lock()) model->update();
}

void FriendItem::nameEntered(const PointerEvent& event) {
  // The texts are equal when the name was not cut, and then no tip is needed.
  if (ui.get<TextField>("name_txt")->text() == name()) return;
  pointer_ = event.place;
  tooltipTimeout_ = ui.later(1, {this, &FriendItem::showTip});
}

void FriendItem::showTip() {
  const Dict tip{{"name", name()}, {"coords", Dict{{"x", pointer_.x}, {"y", pointer_.y}}}};
  ui.art()->dispatch(FreeGiftsPopupEvent(FreeGiftsPopupEvent::SHOW_TIP, tip));
}

void FriendItem::nameLeft() {
  // Otherwise a tip still waiting would open after the pointer had left.
  tooltipTimeout_.cancel();
  ui.art()->dispatch(FreeGiftsPopupEvent(FreeGiftsPopupEvent::HIDE_TIP));
}

}  // namespace bg
