#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"
#include "runtime/world/loop.h"

#include <memory>

namespace bg {

/// Feeds the lines of standard input to the driver, and writes its answers to standard output.
class CommandInput : public Object {
 public:
  /// Calls back when there are no more lines.
  CommandInput(Loop& loop, Callback<> atEnd);
  ~CommandInput() override;

  /// Whether it is waiting for the next command.
  bool waits() const { return waits_; }

 protected:
  void created() override { read(); }

 private:
  struct Source;
  void read();
  void answer(const Text& answer);

  std::unique_ptr<Source> source_;
  Callback<> atEnd_;
  bool waits_ = false;
};

}  // namespace bg
