#pragma once

#include "popups/popup.h"

namespace bg {

class Level;

/// Announces that the player's XP level has opened a location, and offers to share the news and to
/// play there. The first match is free where the location allows it and the player cannot pay.
class UnlockLevelPopup final : public Popup {
 public:
  struct Options {
    bool isFirstUnlock = false;  ///< offers neither sharing nor a free match
    Callback<const Ref<Level>&> onPlay;
    Callback<> onClose;  ///< the player closed it without playing
  };
  UnlockLevelPopup(const Ref<Level>& level, Options options);

  void init() override;
  void dispose() override;

 private:
  void addIcon();
  void share();
  void swapButtons();
  void playClicked();
  void play();
  void close();
  void track(const char* action) const;

  const Ref<Level> level_;
  const Options options_;
  const bool shouldPlayForFree_;
  Ref<Button> shareBtn_;
  Ref<Button> playBtn_;
};

}  // namespace bg
