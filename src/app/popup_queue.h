#pragma once

#include "runtime/data/value.h"
#include "runtime/display/container.h"

#include <functional>
#include <string_view>

namespace bg {

/// A popup that is to be shown: one of these types, or a ready one.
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
  Ref<Container> message;  ///< the ready popup; the type is then WRAPPER
  bool callback = false;   ///< the server has still to say whether it may show
  Value anouncment;
  Value anouncmentTexts;  ///< the labels that all announcements share
};

struct QueueOptions {
  bool purge = false;           ///< shows it at once, and drops all others
  bool isHighPriority = false;  ///< shows it next
};

/// Popups by type, for whoever cannot include the module that one lives in. The popup framework
/// puts itself in here when it starts; until then nothing shows.
class PopupQueue {
 public:
  virtual ~PopupQueue() = default;
  static void setInstance(const Ref<PopupQueue>& queue);

  /// Shows the popup when its turn comes.
  static void addMessage(const PopupData& popup, const QueueOptions& options = {});

  /// Each feature brings the makers of its popups. What they return may be null: not now.
  using Maker = std::function<Ref<Container>(const PopupData&)>;
  static void setMaker(std::string_view type, Maker maker);
  static bool canOpen(const PopupData& popup);
  /// Null when nobody makes that type.
  static Ref<Container> open(const PopupData& popup);

 protected:
  virtual void add(const PopupData& popup, const QueueOptions& options) = 0;
};

}  // namespace bg
