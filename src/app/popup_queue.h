#pragma once

#include "runtime/data/value.h"
#include "runtime/display/container.h"

#include <functional>
#include <string_view>

namespace bg {

/// An entry of the popup queue: a popup type, or a ready-made popup.
struct PopupData {
  static constexpr const char* ANNOUNCMENT = "announcment";
  static constexpr const char* PREMIUM = "premium";
  static constexpr const char* COINS_STORE = "coinsStore";
  static constexpr const char* SPECIAL_SALE = "specialSale";
  static constexpr const char* COLLECT_GIFTS = "collectGifts";
  static constexpr const char* INVITE_FRIENDS = "inviteFriends";
  static constexpr const char* FREE_GIFTS = "freeGifts";
  static constexpr const char* LIKE = "like";
  static constexpr const char* EMAIL = "email";
  static constexpr const char* SLOT_MACHINE = "slotMachine";
  static constexpr const char* VIP_REGISTER = "vipRegister";
  static constexpr const char* COUPON = "coupon";
  static constexpr const char* WELLCOME_BONUS = "wellcomeBonus";
  static constexpr const char* WRAPPER = "wrappper";

  Text type;
  Value data;
  Ref<Container> message;  ///< the ready-made popup; the type is then WRAPPER
  bool callback = false;   ///< still waits for the server to confirm that it may show
  Value anouncment;
  Value anouncmentTexts;  ///< the labels that all announcements share
};

struct QueueOptions {
  bool purge = false;           ///< shows it at once, and drops all others
  bool isHighPriority = false;  ///< shows it next
};

/// Opens popups by type, for modules that cannot include them. PopupController registers itself
/// here at start-up; until then nothing shows.
class PopupQueue {
 public:
  virtual ~PopupQueue() = default;
  static void setInstance(const Ref<PopupQueue>& queue);

  /// Shows the popup when its turn comes.
  static void addMessage(const PopupData& popup, const QueueOptions& options = {});

  /// Each feature registers the makers of its popups. A maker may return null to show nothing.
  using Maker = std::function<Ref<Container>(const PopupData&)>;
  static void setMaker(std::string_view type, Maker maker);
  static bool canOpen(const PopupData& popup);
  /// Null when the type has no maker.
  static Ref<Container> open(const PopupData& popup);

 protected:
  virtual void add(const PopupData& popup, const QueueOptions& options) = 0;
};

}  // namespace bg
