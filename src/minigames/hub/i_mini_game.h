#pragma once

#include "app/i_disposable.h"
#include "runtime/data/value.h"
#include "runtime/display/container.h"

namespace bg {

/// The panel of a mini-game, drawn around 0,0. It lives until the session is reset, whichever
/// screen shows it.
class IMiniGame : public Container, public IDisposable {
 public:
  /// Takes the server's configuration object of the game.
  virtual void setConfig(const Value& config) = 0;
  virtual void open() { isOpened_ = true; }
  virtual void close() { isOpened_ = false; }
  bool isOpened() const { return isOpened_; }
  bool isClosed() const { return !isOpened_; }

 private:
  bool isOpened_ = false;
};

}  // namespace bg
