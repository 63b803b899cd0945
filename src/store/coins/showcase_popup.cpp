/*
 * Shows a loading icon while a picture loads, then passes the picture to the subclass. The
 * time-out from showLoading() also covers the wait before loadShowcase() is called, and is ended
 * once the picture is there.
 */
#include "store/coins/showcase_popup.h"

#include "app/loaders/x_loader.h"
#include "app/services/factory.h"

namespace bg {

void ShowcasePopup::showLoading() {
  if (!loadingIcon_) loadingIcon_ = assets()->newLoadingIcon();
  add(loadingIcon_);
  ui.answer().begin({this, &ShowcasePopup::loadingFailed});
}

void ShowcasePopup::loadShowcase(const Text& url) {
  // Closes a load that is still running, so only the newest one can deliver.
  stopLoading();
  if (url.empty()) return loadingFailed();
  showLoading();
  loader_ = make<XLoader>(/*isAwaited=*/true);
  const auto pictureLoaded = [this] {
    // Taken first, because stopLoading() clears loader_.
    const Ref<DisplayObject> picture = loader_->content();
    ui.answer().end();
    stopLoading();
    showcaseLoaded(picture);
    // Comes after showcaseLoaded(), so that the fit takes in what the subclass has added.
    fit();
  };
  loader_->listen(XLoader::COMPLETE, {this, pictureLoaded});
  loader_->listen(XLoader::ERROR, {this, &ShowcasePopup::loadingFailed});
  loader_->load(url);
}

void ShowcasePopup::stopLoading() {
  if (loader_) loader_->close();
  if (loadingIcon_) loadingIcon_->detach();
  loader_ = nullptr;
  loadingIcon_ = nullptr;
}

void ShowcasePopup::dispose() {
  stopLoading();
  Popup::dispose();
}

}  // namespace bg
