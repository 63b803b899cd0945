#pragma once

#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

namespace bg {

/// Asks for the match string of a private match. "Enter" hands it over and removes the box.
class MatchStringBox final : public Container {
 public:
  explicit MatchStringBox(Callback<const Text&> onEnter);

 private:
  void added();
  void enter();

  const Callback<const Text&> onEnter_;
  const Ref<TextField> input_;
};

}  // namespace bg
