/*
 * Loads one item's clip, shows it and reports the end of the load to the caller. load looks the id
 * up and starts the loader, which answers through loaded or loadFailed; those lead to onSuccess or
 * onFail, which subclasses override, and to the load handler. item_ and content_ change
 * separately: remove forgets the item but leaves the clip, and an old clip is kept here until the
 * next one has loaded.
 */
#include "match/items/virtual_item.h"

#include "app/loaders/x_loader.h"
#include "app/services/kont_agent.h"
#include "app/sounds/sound_manager.h"
#include "framework/logs/logger.h"
#include "match/controller/bg_game.h"
#include "runtime/display/pointer_event.h"
#include "store/items/store_container.h"

namespace bg {

namespace {
const PerWorld<Logger> virtualItemLog{"VirtualItem", 30};
}

VirtualItem::VirtualItem(const char* category, bool isOwn)
    : isMine(isOwn), category_(category), loader_(make<XLoader>()) {
  setHandCursor(true);
  loader_->listen(XLoader::COMPLETE, {this, &VirtualItem::loaded});
  loader_->listen(XLoader::ERROR, {this, &VirtualItem::loadFailed});
  listen(PointerEvent::CLICK, {this, &VirtualItem::clicked});
}

VirtualItem::~VirtualItem() = default;

/// The category is checked because the id may come from the opponent.
void VirtualItem::load(std::int32_t itemId, const OnLoad& onLoadHandler) {
  onLoadHandler_ = onLoadHandler;
  loader_->close();
  item_ = Item::getItemFromAll(itemId);
  if (item_ && item_->category == category_) return loader_->load(item_->assetUrl);
  item_ = nullptr;
  virtualItemLog->info("item doesn't exist, id=", itemId, ", isMine=", isMine);
  onFail("item doesn't exist, itemId=" + std::to_string(itemId));
}

void VirtualItem::loaded() {
  const auto file = loader_->takeContent().as<Container>();
  // Just the file's first child is used, and it must be a Clip.
  const Ref<Clip> clip = file && file->size() > 0 ? file->at(0).as<Clip>() : nullptr;
  if (!clip) return onFail("the file holds no animation");
  removeContent();
  content_ = clip;
  clip->moveTo(0, 0);
  clip->setHandCursor(true);
  clip->setChildrenEnabled(false);
  add(clip);
  onSuccess();
  const Ref<BGGame> game = BGGame::INSTANCE();
  if (game && game->isGameInProgress) playSound();
  virtualItemLog->info("loaded item, id=", id(), ", isMine=", isMine);
  // The handler is taken out before it runs, so a load that it starts can set its own handler
  // without losing it afterwards.
  std::exchange(onLoadHandler_, {})(*this, true);
}

void VirtualItem::onSuccess() {
  content_->stopAt(1);
}

void VirtualItem::loadFailed(const ErrorEvent& error) {
  onFail(error.text);
}

void VirtualItem::onFail(const Text& reason) {
  loader_->close();
  virtualItemLog->info("failed to load item, id=", id(), ", isMine=", isMine, ": ", reason);
  std::exchange(onLoadHandler_, {})(*this, false);
}

void VirtualItem::playSound() {
  const Ref<SoundManager> sounds = SoundManager::instance();
  const Text& url = item_->soundURL;
  if (sounds->isMuteSfxs() || url.empty()) return;
  sounds->loadSoundSfx(url, url);
  sounds->playSoundSfx(url);
}

void VirtualItem::remove() {
  if (item_) virtualItemLog->info("removed item, id=", id(), ", isMine=", isMine);
  loader_->close();
  item_ = nullptr;
}

void VirtualItem::removeWithContent() {
  remove();
  removeContent();
}

void VirtualItem::removeContent() {
  const Ref<Clip> clip = std::exchange(content_, nullptr);
  // The board may have taken the clip of dice or a cup into its own container; such a clip is
  // forgotten here but not stopped or detached.
  if (!clip || !contains(clip)) return;
  clip->stop();
  clip->detach();
}

void VirtualItem::clicked() {
  // After remove, a clip can still be in view with no item behind it.
  if (!item_) return;
  StoreContainer::INSTANCE()->openOn(item_->category);
  KontAgent::trackEvent("Click Item", item_->category, item_->name);
}

}  // namespace bg
