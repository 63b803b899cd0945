#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class PopupEvent;
class RateUsFlow;
class StateLobby;

/// What one showing of the lobby opens by itself: the popup queue, whose action buttons it answers,
/// the VIP sign-up, the follow-up notices and the items store.
class LobbyPromotions final : public Object, public IDisposable {
 public:
  explicit LobbyPromotions(const Ref<StateLobby>& lobby);
  ~LobbyPromotions() override;

  void dispose() override { ui.dispose(); }

 private:
  void offerEmailRegistration();
  void askForDeservedCoins();
  void openStoreIfPageWants();
  /// The coins promotion or the request for a rating, where one is due.
  void showFollowUp();
  bool isLobbyBusy() const;
  void slotClosed();

  void actionClicked(const PopupEvent& event);

  Controls ui;
  const Weak<StateLobby> lobby_;
  Ref<RateUsFlow> rateUs_;
  bool isRatingWanted_ = false;
  bool isSlotShowing_ = false;
};

}  // namespace bg
