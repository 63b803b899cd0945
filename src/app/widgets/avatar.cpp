/*
 * Loads a player's picture and centers it in the placeholder at a fixed size. Each outcome ends in
 * setContent(), with either the loaded picture or the guest icon. An empty address, or one without
 * a user id, goes straight to the icon. After dispose() the loader is null, and load() does
 * nothing.
 */
#include "app/widgets/avatar.h"

#include "app/edition/globals.h"
#include "app/helpers/static_gui.h"
#include "runtime/art/art.h"

#include <cmath>

namespace bg {

namespace {

/// Whether a Graph API picture address lacks the user id before "/picture".
bool lacksUser(const Text& url) {
  // The search starts at the last character of the base address, so that a slash ending it can be
  // the first of the two.
  const Text& network = Globals->FB_GRAPH_API_URL;
  return url.starts_with(network) && url.find("//picture", network.size() - 1) != url.npos;
}

}  // namespace

Avatar::Avatar(const Ref<Container>& pAsset, double bmpWidth, double bmpHeight, Text url)
    : SpriteWrapper(pAsset),
      placeHolder_(pAsset->child<Container>("place_holder")),
      defaultAvatar_(pAsset->child("default_avatar")),
      bmpWidth_(bmpWidth),
      bmpHeight_(bmpHeight),
      firstUrl_(std::move(url)) {
  loader_->listen(XLoader::COMPLETE, {this, &Avatar::loaded});
  loader_->listen(XLoader::ERROR, {this, &Avatar::failed});
}

void Avatar::created() {
  SpriteWrapper::created();
  // Loading waits until here because load() and setContent() are virtual, and overrides in a
  // subclass would not run from the constructor.
  load(firstUrl_);
}

void Avatar::load(const Text& url) {
  if (!loader_) return;
  if (!url.empty() && !lacksUser(url)) return loader_->load(url);
  // Ends an earlier load, whose picture could otherwise replace the guest icon.
  loader_->close();
  failed();
}

void Avatar::loaded() {
  setContent(loader_->content());
  if (defaultAvatar_) defaultAvatar_->setVisible(false);
}

void Avatar::failed() {
  setContent(Art::create("guest_icon"));
}

void Avatar::setContent(const Ref<DisplayObject>& bmp) {
  StaticGUI::safeRemoveChild(bmp_);
  bmp_ = bmp;
  bmp->setWidth(bmpWidth_);
  bmp->setHeight(bmpHeight_);
  // Whole pixels, rounded toward zero: a width of 45 gives -22.
  bmp->moveTo(std::trunc(-bmpWidth_ / 2), std::trunc(-bmpHeight_ / 2));
  placeHolder_->add(bmp);
}

void Avatar::dispose() {
  if (!loader_) return;
  loader_->close();
  loader_ = nullptr;
  placeHolder_->removeAll();
  bmp_ = nullptr;
  if (defaultAvatar_) defaultAvatar_->setVisible(true);
}

}  // namespace bg
