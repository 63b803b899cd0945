/*
 * Holds two lists, what waits now and what was saved for later, and moves entries between them.
 * Saving copies the queue without emptying it; a caller that wants it empty clears it afterwards,
 * as PopupController::postponeQueue() does.
 */
#include "popups/popups_model.h"

#include "runtime/core/per_world.h"

#include <algorithm>
#include <utility>

namespace bg {

Ref<PopupsModel> PopupsModel::getInstance() {
  static const PerWorld<PopupsModel> model;
  return &*model;
}

bool PopupsModel::hasData(std::string_view type) const {
  return std::any_of(queue_.begin(), queue_.end(),
                     [&](const PopupData& popup) { return popup.type == type; });
}

void PopupsModel::add(const PopupData& popup, bool isFirst) {
  queue_.insert(isFirst ? queue_.begin() : queue_.end(), popup);
}

std::optional<PopupData> PopupsModel::shiftMessageData() {
  if (queue_.empty()) return std::nullopt;
  const PopupData first = queue_.front();
  queue_.erase(queue_.begin());
  return first;
}

void PopupsModel::saveQueue(const Text& curMessageType) {
  if (queue_.empty()) return;
  saved_ = queue_;
  if (curMessageType.isNull() || curMessageType == PopupData::ANNOUNCMENT) return;
  saved_.insert(saved_.begin(), PopupData{curMessageType});
}

void PopupsModel::loadQueue() {
  // The exchange empties saved_, so a second call without a new save leaves queue_ alone.
  if (savedQueueEnabled()) queue_ = std::exchange(saved_, {});
}

}  // namespace bg
