/*
 * Passes popups to the one installed queue and builds them with makers registered by type. Makers
 * are kept apart from the instance, so they can be registered before a queue is installed.
 */
#include "app/popup_queue.h"

#include "runtime/core/per_world.h"

#include <map>

namespace bg {

namespace {

struct InstalledQueue {
  Ref<PopupQueue> instance;
  std::map<std::string, PopupQueue::Maker, std::less<>> makers;
};
const PerWorld<InstalledQueue> popupQueue;

}  // namespace

void PopupQueue::setInstance(const Ref<PopupQueue>& queue) {
  popupQueue->instance = queue;
}

void PopupQueue::addMessage(const PopupData& popup, const QueueOptions& options) {
  // Without an installed queue the popup is dropped, not kept for later.
  if (popupQueue->instance) popupQueue->instance->add(popup, options);
}

void PopupQueue::setMaker(std::string_view type, Maker maker) {
  popupQueue->makers.insert_or_assign(std::string(type), std::move(maker));
}

bool PopupQueue::canOpen(const PopupData& popup) {
  // True does not promise a popup, since the maker may still return null.
  return popup.message || popupQueue->makers.contains(popup.type);
}

Ref<Container> PopupQueue::open(const PopupData& popup) {
  if (popup.message) return popup.message;
  const auto found = popupQueue->makers.find(popup.type);
  return found == popupQueue->makers.end() ? nullptr : found->second(popup);
}

}  // namespace bg
