/*
 * Shows one loaded picture at a chosen size. load() stores the options and starts the loader; on
 * completion loaded() swaps the picture in, and fit() sizes and centres it before onLoad_ runs.
 * fit() also works without a picture, so the area has the requested size while loading.
 */
#include "app/widgets/image.h"

#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"

namespace bg {

Image::Image(const Text& url, const Options& options) {
  loader_->listen(XLoader::COMPLETE, {this, &Image::loaded});
  load(url, options);
}

void Image::load(const Text& url, const Options& options) {
  if (url.empty() || !loader_) return;
  url_ = url;
  if (options.onLoad) onLoad_ = options.onLoad;
  center_ = options.center.value_or(center_);
  width_ = options.width.value_or(width_);
  height_ = options.height.value_or(height_);
  fit();
  loader_->load(url);
}

void Image::setWidth(double width) {
  width_ = width;
  fit();
}

void Image::setHeight(double height) {
  height_ = height;
  fit();
}

void Image::setSmoothing(bool smoothing) {
  smoothing_ = smoothing;
  if (const auto bitmap = content_.as<Bitmap>()) bitmap->pixels()->setSmoothing(smoothing);
}

void Image::loaded() {
  removeAll();
  content_ = loader_->content();
  // Each load brings new content, so the stored setting is applied again.
  setSmoothing(smoothing_);
  fit();
  add(content_);
  onLoad_(*this);
}

void Image::fit() {
  if (content_) {
    if (width_ > 0) content_->setWidth(width_);
    if (height_ > 0) content_->setHeight(height_);
    width_ = content_->width();
    height_ = content_->height();
    // A picture of 32 by 32 goes to -16,-16.
    if (center_) content_->moveTo(-width_ / 2, -height_ / 2);
  }
  setArea(Rect{center_ ? -width_ / 2 : 0, center_ ? -height_ / 2 : 0, width_, height_});
}

void Image::dispose() {
  // The null loader makes a second dispose() return here, and a later load() do nothing.
  if (!loader_) return;
  loader_->close();
  loader_ = nullptr;
  removeAll();
  content_ = nullptr;
  onLoad_ = {};
}

}  // namespace bg
