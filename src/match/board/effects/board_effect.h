#pragma once

#include "app/loaders/x_loader.h"
#include "match/board/timed_playback.h"

namespace bg {

/// One downloaded animation of a location. Its sounds are ordinary sound effects, so they are
/// silent while those are muted.
class BoardEffect final : public Container {
 public:
  using OnLoad = Callback<const Ref<BoardEffect>&, bool>;  ///< the effect, and whether it loaded
  using OnHide = Callback<const Ref<BoardEffect>&>;

  /// The animation is the file's first child. A file without children gives no callback.
  void load(const Text& url, const OnLoad& onLoad);
  const Text& url() const { return url_; }
  const Ref<Clip>& getContent() const { return content_; }

  /// Plays the animation once. Has no effect while it is playing.
  void showEffect(const OnHide& onHide);
  void hideEffect();
  /// How many times it was started.
  std::int32_t showCount() const { return showCount_; }

  void removeWithContent() { removeAll(); }
  void dispose();

 private:
  void loaded();
  void failed(const ErrorEvent& error);
  void step();

  const Ref<XLoader> loader_ = make<XLoader>();
  const Ref<TimedPlayback> playback_ = make<TimedPlayback>();
  Text url_;
  Ref<Clip> content_;
  OnLoad onLoadHandler_;
  OnHide onHideHandler_;
  std::int32_t showCount_ = 0;
};

}  // namespace bg
