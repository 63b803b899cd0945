/*
 * Keeps buttons exclusive through a registry that maps each group name to its members in order of
 * creation. A button joins in its constructor and leaves in dispose(), which also removes a group
 * that has become empty. Selecting goes through the registry, so buttons of one group need no
 * references to each other.
 */
#include "store/coins/radio_button.h"

#include "runtime/core/per_world.h"
#include "runtime/display/pointer_event.h"

#include <map>
#include <vector>

namespace bg {

namespace {

// Weak references, so that the registry does not keep buttons alive.
const PerWorld<std::map<std::string, std::vector<Weak<RadioButton>>>> groups;

}  // namespace

RadioButton::RadioButton(const Ref<Clip>& asset, Text group, Value value)
    : SpriteWrapper(asset), asset_(asset), group_(std::move(group)), value_(std::move(value)) {
  setHandCursor(true);
  setChildrenEnabled(false);
  (*groups)[group_].emplace_back(Ref<RadioButton>(this));
  setSelected(false);
  listen(PointerEvent::CLICK, {this, &RadioButton::select});
}

Ref<RadioButton> RadioButton::getButton(const Text& group, std::size_t index) {
  const auto found = groups->find(group);
  if (found == groups->end() || index >= found->second.size()) return nullptr;
  return found->second[index].lock();
}

void RadioButton::select() {
  for (const Weak<RadioButton>& member : (*groups)[group_]) {
    if (const Ref<RadioButton> button = member.lock()) button->setSelected(false);
  }
  // Must follow the loop, which deselects this button too.
  setSelected(true);
}

void RadioButton::setSelected(bool isSelected) {
  isSelected_ = isSelected;
  asset_->stopAt(isSelected ? "on" : "off");
}

void RadioButton::dispose() {
  unlisten(PointerEvent::CLICK, {this, &RadioButton::select});
  std::vector<Weak<RadioButton>>& members = (*groups)[group_];
  std::erase_if(members, [this](const auto& member) { return member.lock() == this; });
  // The vector lives inside the map, so members must not be used after this erase.
  if (members.empty()) groups->erase(group_);
}

}  // namespace bg
