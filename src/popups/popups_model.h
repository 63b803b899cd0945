#pragma once

#include "app/popup_queue.h"
#include "popups/entry/validator.h"

#include <optional>
#include <string_view>
#include <vector>

namespace bg {

class ValidatorEvent;

/// The popups that wait to be shown, and those that wait for the next time in the lobby.
class PopupsModel final : public Object {
 public:
  static Ref<PopupsModel> getInstance();
  PopupsModel();

  /// Builds the list of lobby-entry popups anew from the configuration. A saved list stays.
  void inits();

  const std::vector<PopupData>& queue() const { return queue_; }
  bool queueEnabled() const { return !queue_.empty(); }
  bool hasData(std::string_view type) const;

  void add(const PopupData& popup, bool isFirst);
  /// Takes the first one out; nothing when there is none.
  std::optional<PopupData> shiftMessageData();
  void clearQueue() { queue_.clear(); }

  /// Keeps what waits, behind the popup that shows now, unless that is an announcement.
  void saveQueue(const Text& curMessageType = {});
  /// What was kept takes the place of what waits.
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
