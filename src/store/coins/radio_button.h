#pragma once

#include "app/i_disposable.h"
#include "app/widgets/sprite_wrapper.h"
#include "runtime/data/value.h"
#include "runtime/display/clip.h"

namespace bg {

/// One of a named group of buttons, of which at most one is selected. Its art has the frames "on"
/// and "off".
class RadioButton : public SpriteWrapper, public IDisposable {
 public:
  RadioButton(const Ref<Clip>& asset, Text group, Value value);
  /// The group's buttons count in the order of their creation; null when it has no such button.
  static Ref<RadioButton> getButton(const Text& group, std::size_t index);

  /// Deselects the others of its group.
  void select();
  bool isSelected() const { return isSelected_; }
  const Value& value() const { return value_; }
  /// Leaves the group.
  void dispose() override;

 private:
  void setSelected(bool isSelected);

  const Ref<Clip> asset_;
  const Text group_;
  const Value value_;
  bool isSelected_ = false;
};

}  // namespace bg
