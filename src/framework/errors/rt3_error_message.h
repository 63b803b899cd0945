#pragma once

#include "runtime/display/container.h"
#include "runtime/display/text/text_field.h"

namespace bg {

/// A panel over the whole stage that shows errors, and from which the player can mail them to
/// support.
class RT3_ErrorMessage final : public Container {
 public:
  RT3_ErrorMessage() { setVisible(false); }

  /// Starts a new text if the panel was closed.
  void addText(const Text& text);

 private:
  void build();
  void addButton(const Text& label, double x, const Callback<>& action);
  void sendMessage();
  void close() { setVisible(false); }

  Ref<TextField> area_;
};

}  // namespace bg
