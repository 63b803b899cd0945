/*
 * Downloads one animation, keeps the first child of the loaded file as its clip, and plays that
 * clip on request. Until a clip has loaded, showing and hiding do nothing, because both test for
 * it. A playback that runs out and an explicit hide take the same path, which removes the clip and
 * calls the hide handler.
 */
#include "match/board/effects/board_effect.h"

#include "framework/logs/logger.h"

namespace bg {

namespace {
const PerWorld<Logger> boardEffectLog{"BoardEffect", 10};
}

void BoardEffect::load(const Text& url, const OnLoad& onLoad) {
  boardEffectLog->info("Load board effect, url: ", url);
  url_ = url;
  onLoadHandler_ = onLoad;
  loader_->listen(XLoader::COMPLETE, {this, &BoardEffect::loaded});
  loader_->listen(XLoader::ERROR, {this, &BoardEffect::failed});
  loader_->load(url);
}

void BoardEffect::loaded() {
  const auto file = loader_->content().as<Container>();
  if (!file || file->size() == 0) return;
  content_ = file->at(0).as<Clip>();
  if (!content_) return;
  content_->moveTo(0, 0);
  content_->stopAt(1);
  onLoadHandler_(this, true);
  boardEffectLog->info("Loaded board effect, url: ", url_);
}

void BoardEffect::failed(const ErrorEvent& error) {
  boardEffectLog->info("Failed to board effect, url: ", url_, ", e=", error.text);
  onLoadHandler_(this, false);
}

void BoardEffect::showEffect(const OnHide& onHide) {
  if (!content_ || contains(content_)) return;
  onHideHandler_ = onHide;
  ++showCount_;
  playback_->play(content_, {this, &BoardEffect::step});
  add(content_);
}

void BoardEffect::step() {
  // The playback drops its clip before the callback for the last frame, so this becomes true on
  // exactly that step.
  if (!playback_->isPlaying()) hideEffect();
}

void BoardEffect::hideEffect() {
  if (!content_ || !contains(content_)) return;
  playback_->stop();
  // Only the display link goes. content_ still holds the clip, so the effect can be shown again
  // without another download.
  removeWithContent();
  onHideHandler_(this);
}

void BoardEffect::dispose() {
  loader_->close();
  playback_->stop();
  removeWithContent();
  content_ = nullptr;
}

}  // namespace bg
