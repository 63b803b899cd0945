#pragma once

#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

namespace bg {

/// Lists the build's ids and addresses in the top left corner of the stage. It shows no key.
class SettingsPanel final : public Object {
 public:
  explicit SettingsPanel(const Ref<Container>& stage) : stage_(stage) {}

  void toggle();

 private:
  const Weak<Container> stage_;
  Ref<TextField> field_;  // made when it is first shown
};

}  // namespace bg
