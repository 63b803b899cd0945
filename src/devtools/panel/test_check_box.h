#pragma once

#include "runtime/display/clip.h"

namespace bg {

class TestInfo;

/// One switch on the developer panel. A click flips it and runs its action.
class TestCheckBox final : public Container {
 public:
  explicit TestCheckBox(Ref<TestInfo> info);

 private:
  void flip();
  void showState();

  const Ref<TestInfo> info_;
  const Ref<Clip> art_;
};

}  // namespace bg
