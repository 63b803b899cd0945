#pragma once

#include "app/popup_queue.h"
#include "popups/entry/popups_model.h"
#include "popups/popup_manager.h"

#include <optional>

namespace bg {

class BGLoaderEvent;
class PointerEvent;

/// Shows the popups of the PopupsModel one after another: when one closes, the next one opens.
/// Earlier modules ask for popups through PopupQueue.
class PopupController final : public Object, public PopupQueue {
 public:
  /// Creates the app's single instance, which plays on `manager`. Others may use that manager too.
  static void create(const Ref<PopupManager>& manager);
  /// Null before create().
  static const Ref<PopupController>& getInstance();

  /// Lets the session's first answer about invitations postpone the queue, since its popups would
  /// cover the notice. It goes on once the player declines, or at the next lobby entry.
  void yieldToInvitation();

  /// Shows the next popup, unless one is showing.
  void playQueue();
  /// No popup follows the current one; the entries stay queued.
  void stopQueue();
  void purgeAllQueue();
  bool queueEnabled() const { return model_->queueEnabled(); }

  /// Keep the queue while the player is in a match, and restore it afterwards. It includes the
  /// popup that the queue is showing, unless the player has already used that.
  void saveQueue();
  void loadQueue();
  /// Saves the queue, and closes what shows.
  void postponeQueue();

  explicit PopupController(const Ref<PopupManager>& manager);

 protected:
  void add(const PopupData& popup, const QueueOptions& options) override;

 private:
  void listenToPage();
  void inviteFriends();
  void giveGifts();
  void interrupt(const Text& type);
  void gotCoupon();
  void gotInvitation(const BGLoaderEvent& result);
  void showAtOnce(const PopupData& popup);
  void requeueUnused();
  void goOnWhenClosed();
  std::optional<PopupData> unusedPopup() const;
  std::optional<PopupData> takeNext();
  bool play(const PopupData& entry);
  void popupPressed(const PointerEvent& press);
  void show(const PopupData& entry);
  Ref<Popup> makePopup(const PopupData& data);

  const Ref<PopupManager> manager_;
  const Ref<PopupsModel> model_ = PopupsModel::getInstance();
  Text shownCoupon_;
  /// What the queue has opened last, until the player presses one of its buttons.
  struct {
    Weak<Popup> popup;
    PopupData entry;
  } unused_;
};

}  // namespace bg
