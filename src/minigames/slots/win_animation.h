#pragma once

#include "app/i_disposable.h"
#include "runtime/display/clip.h"

namespace bg::Slots {

/// Plays the announcements of a big win and of free spins over the reels, one at a time.
class WinAnimation final : public Container, public IDisposable {
 public:
  static constexpr const char* BIG_WIN_ANIMATION = "BigWin";
  static constexpr const char* FREE_SPINS_ANIMATION = "FreeSpins";

  explicit WinAnimation(const Callback<>& onFinished);

  /// No effect while one plays.
  void showAnimation(const Text& type);
  /// The type that plays, or in the callback the one that has finished; null otherwise.
  const Text& curAnimationType() const { return type_; }
  void dispose() override;

 private:
  void finish();

  const Callback<> onFinished_;
  Ref<Clip> clip_;
  Text type_;
};

}  // namespace bg::Slots
