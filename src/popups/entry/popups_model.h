#pragma once

#include "app/popup_queue.h"
#include "popups/entry/validator.h"

#include <optional>
#include <string_view>
#include <vector>

namespace bg {

class ValidatorEvent;

/// The queued popups, and those saved for the next visit to the lobby.
class PopupsModel final : public Object {
 public:
  static Ref<PopupsModel> getInstance();
  PopupsModel();

  /// Builds the list of lobby-entry popups anew from the configuration, and drops a saved one,
  /// which may be another player's.
  void inits();

  const std::vector<PopupData>& queue() const { return queue_; }
  bool queueEnabled() const { return !queue_.empty(); }
  bool hasData(std::string_view type) const;

  void add(const PopupData& popup, bool isFirst);
  /// Removes and returns the first entry, if any.
  std::optional<PopupData> shiftMessageData();
  void clearQueue() { queue_.clear(); }
  /// Removes the entry of a popup that is shown without the queue, also from the saved list.
  void drop(const PopupData& popup);

  /// Saves the queue, headed by the current popup unless that is an announcement. When there is
  /// nothing to save, an earlier saved list stays.
  void saveQueue(const std::optional<PopupData>& current);
  /// Replaces the queue with the saved one.
  void loadQueue();
  bool savedQueueEnabled() const { return !saved_.empty(); }

 private:
  void addAnnouncements();
  void freeGiftsAnswered(const ValidatorEvent& event);

  const Ref<Validator> validator_ = make<Validator>();
  std::vector<PopupData> queue_;
  std::vector<PopupData> saved_;
};

}  // namespace bg
