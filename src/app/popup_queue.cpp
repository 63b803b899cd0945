#include "app/popup_queue.h"

#include "runtime/core/per_world.h"

#include <map>

namespace bg {

namespace {

struct Shared {
  Ref<PopupQueue> instance;
  std::map<std::string, PopupQueue::Maker, std::less<>> makers;
};
const PerWorld<Shared> shared;

}  // namespace

void PopupQueue::setInstance(const Ref<PopupQueue>& queue) {
  shared->instance = queue;
}

void PopupQueue::addMessage(const PopupData& popup, const QueueOptions& options) {
  if (shared->instance) shared->instance->add(popup, options);
}

void PopupQueue::setMaker(std::string_view type, Maker maker) {
  shared->makers.insert_or_assign(std::string(type), std::move(maker));
}

bool PopupQueue::canOpen(const PopupData& popup) {
  return popup.message || shared->makers.contains(popup.type);
}

Ref<Container> PopupQueue::open(const PopupData& popup) {
  if (popup.message) return popup.message;
  const auto found = shared->makers.find(popup.type);
  return found == shared->makers.end() ? nullptr : found->second(popup);
}

}  // namespace bg
