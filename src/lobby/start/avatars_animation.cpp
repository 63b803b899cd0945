/*
 * Scrolls a window over a tall strip of pictures by copying a square out of a blurred copy on each
 * frame. Once the loaded picture has been added on top, the reel waits for its next wrap, then
 * slows down while its blur fades, and stops on a sharp stock picture. Disposing drops the pixels
 * and the loader, so it also ends the frame handling.
 */
#include "lobby/start/avatars_animation.h"

#include "runtime/art/art.h"
#include "runtime/display/display_event.h"
#include "runtime/display/picture.h"

namespace bg {

namespace {

constexpr std::int32_t PICTURES = 4;  ///< in one turn of the reel
constexpr std::int32_t LAST_SHOWN = 2;
constexpr double FULL_BLUR = 20;

}  // namespace

AvatarsAnimation::AvatarsAnimation(std::int32_t size)
    : size_(size),
      strip_(make<Pixels>(size, (PICTURES + 1) * size)),
      blurred_(make<Pixels>(size, (PICTURES + 1) * size)),
      window_(make<Pixels>(size, size)) {
  const auto art = Art::create("avatars_strip");
  const double scale = size / art->width();
  strip_->draw(*art, {scale, 0, 0, scale, 0, 0});
  blurStrip(FULL_BLUR);
  showRows(*blurred_, 0);
  add(make<Bitmap>(window_));
  loader_->listen(XLoader::COMPLETE, {this, &AvatarsAnimation::onLoaded});
}

void AvatarsAnimation::start() {
  listen(DisplayEvent::FRAME, {this, &AvatarsAnimation::onFrame});
}

void AvatarsAnimation::load(const Text& avatarUrl) {
  if (loader_ && !avatarUrl.empty()) loader_->load(avatarUrl);
}

void AvatarsAnimation::onLoaded() {
  const Ref<DisplayObject> picture = loader_->content();
  picture->setWidth(size_);
  picture->setHeight(size_);
  add(picture);
  state_ = State::PictureLoaded;
}

void AvatarsAnimation::onFrame() {
  if (state_ == State::Stopped) return;
  // With a side of 50 the position runs from 0 to 199: 180 plus 30 wraps to 10. The strip's extra
  // picture lets a window that starts at 199 still fit.
  position_ = (position_ + speed_) % (PICTURES * size_);
  showRows(*blurred_, position_);
  // Just after a wrap the position is smaller than the step that led to it, as 10 is against 30.
  const bool hasWrapped = position_ <= speed_;
  if (state_ == State::PictureLoaded && hasWrapped) state_ = State::SlowingDown;
  if (state_ == State::SlowingDown) slowDown();
}

void AvatarsAnimation::slowDown() {
  // The speed never drops below 1, so the reel is sure to reach its stopping place.
  speed_ = std::max(speed_ - 1, 1);
  blurStrip(speed_);
  if (position_ < LAST_SHOWN * size_) return;
  state_ = State::Stopped;
  showRows(*strip_, LAST_SHOWN * size_);
}

void AvatarsAnimation::blurStrip(double amount) {
  // Each blur starts from the sharp strip, since blurring the blurred copy again would add up.
  blurred_->copy(*strip_, strip_->bounds(), {});
  blurred_->blur(0, amount);
}

void AvatarsAnimation::showRows(const Pixels& strip, std::int32_t from) {
  const double side = size_;
  window_->copy(strip, {0, static_cast<double>(from), side, side}, {});
}

void AvatarsAnimation::dispose() {
  if (!loader_) return;
  std::exchange(loader_, nullptr)->close();
  unlisten(DisplayEvent::FRAME, {this, &AvatarsAnimation::onFrame});
  state_ = State::Stopped;
  removeAll();
  strip_ = blurred_ = window_ = nullptr;
}

}  // namespace bg
