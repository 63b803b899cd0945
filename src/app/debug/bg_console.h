#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

namespace bg {

/// The in-app debug console. All calls do nothing until init().
class BgConsole final {
 public:
  /// The console's view.
  class View : public Object {
   public:
    virtual void print(const Text& text, const Text& type, const Text& tag) = 0;
    virtual void show() = 0;
    virtual void hide() = 0;
    virtual void clear() = 0;
  };
  static void init(const Ref<View>& view);

  static void print(const Text& text, const Text& type = "Info", const Text& tag = "");
  static void show();
  static void hide();
  static void clear();
};

}  // namespace bg
