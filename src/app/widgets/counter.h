#pragma once

#include "app/widgets/sprite_wrapper.h"
#include "runtime/display/text/text_field.h"

#include <cstdint>

namespace bg {

/// A number on a badge, which is hidden at zero.
class Counter final : public SpriteWrapper {
 public:
  explicit Counter(const Ref<Container>& asset);

  std::int32_t count() const { return count_; }
  void setCount(std::int32_t count);

 private:
  Ref<TextField> label_;
  Ref<DisplayObject> back_;
  std::int32_t count_ = 0;
};

}  // namespace bg
