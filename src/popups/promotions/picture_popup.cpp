/*
 * Loads a picture and puts it behind the popup's art. COMPLETE leads to loaded(), while an error
 * or a missing answer leads to failed(). Both go through stopLoading() before they call the
 * subclass's hook, so the hook finds the art visible and the loader gone.
 */
#include "popups/promotions/picture_popup.h"

#include "app/loaders/x_loader.h"
#include "app/services/factory.h"
#include "runtime/input/input.h"

#include <cmath>
#include <utility>

namespace bg {

PicturePopup::PicturePopup(const Ref<Container>& art) : Popup(art) {}
PicturePopup::~PicturePopup() = default;

void PicturePopup::loadBackground(const Text& url) {
  if (url.empty()) return failed("no address");
  asset()->setVisible(false);
  loadingIcon_ = assets()->newLoadingIcon();
  add(loadingIcon_);
  loader_ = make<XLoader>(/*isAwaited=*/true);
  ui.on(loader_, XLoader::COMPLETE, {this, &PicturePopup::loaded});
  ui.on(loader_, XLoader::ERROR, {this, [this](const ErrorEvent& error) { failed(error.text); }});
  ui.answer().begin({this, [this] { failed("no answer"); }});
  loader_->load(url);
}

void PicturePopup::loaded() {
  picture_ = make<Container>();
  picture_->add(loader_->content());
  // Rounded to keep whole coordinates: a picture 761 wide goes to x = -381.
  picture_->moveTo(-std::round(picture_->width() / 2), -std::round(picture_->height() / 2));
  addAt(picture_, 0);
  stopLoading();
  backgroundLoaded(picture_);
  // After the hook, which may still move the art or add buttons.
  fit();
  Input::current().cameUp(*this);
}

void PicturePopup::failed(const Text& why) {
  stopLoading();
  backgroundFailed(why);
}

void PicturePopup::stopLoading() {
  ui.answer().end();
  // Each member is emptied before its use, so a repeated call, as from dispose() after loaded(),
  // finds nothing left to close or detach.
  if (const Ref<XLoader> loader = std::exchange(loader_, nullptr)) loader->close();
  if (const Ref<DisplayObject> icon = std::exchange(loadingIcon_, nullptr)) icon->detach();
  asset()->setVisible(true);
}

Ref<Button> PicturePopup::addButton(const Ref<Clip>& art, Point place, const Text& id,
                                    const Controls::Listener& onClick) {
  asset()->add(art);
  art->moveTo(place);
  return ui.button(art, id, onClick);
}

void PicturePopup::dispose() {
  stopLoading();
  if (const Ref<Container> picture = std::exchange(picture_, nullptr)) picture->detach();
  Popup::dispose();
}

}  // namespace bg
