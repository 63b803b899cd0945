/*
 * Decides which popups greet the player and in what order. inits() fills the queue from the
 * validators, and shiftMessageData() hands out the entries from the front. saveQueue() and
 * loadQueue() carry the remaining entries across an interruption in a second list, saved_. Since
 * the free-gifts answer can arrive at any point, freeGiftsAnswered() and drop() work on both
 * lists.
 */
#include "popups/entry/popups_model.h"

#include "app/debug/test_unit.h"
#include "app/edition/environment.h"
#include "app/services/purchase_source.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "popups/entry/validator_event.h"

#include <algorithm>
#include <utility>

namespace bg {

Ref<PopupsModel> PopupsModel::getInstance() {
  static const PerWorld<PopupsModel> model;
  return &*model;
}

PopupsModel::PopupsModel() {
  // One handler serves both events, as it tells a failure by the missing data.
  validator_->listen(ValidatorEvent::FREE_GIFTS_LOADED, {this, &PopupsModel::freeGiftsAnswered});
  validator_->listen(ValidatorEvent::FREE_GIFTS_FAILED, {this, &PopupsModel::freeGiftsAnswered});
}

// The order of the calls below is the order in which the popups are shown. With popups disabled,
// both lists still end up empty.
void PopupsModel::inits() {
  clearQueue();
  saved_.clear();
  if (TestUnit::isActive(TestUnitsEnum::DISABLE_POPUPS)) return;
  const auto addIf = [this](bool isValid, const PopupData& popup) {
    if (isValid) queue_.push_back(popup);
  };
  addIf(Validator::welcomeValid(), {PopupData::WELLCOME_BONUS});
  if (Environment::isWebOrLocal()) addAnnouncements();
  addIf(Validator::premiumValid(), {PopupData::PREMIUM});
  // The premium offer takes precedence: when both are valid, only the premium popup is queued.
  addIf(Validator::storeValid() && !Validator::premiumValid(),
        {PopupData::COINS_STORE, Dict{{"purchaseSource", PurchaseSource::COINS_STORE_AUTO_POPUP}}});
  addIf(Validator::specialSaleValid(), {PopupData::SPECIAL_SALE});
  addIf(Validator::collectGiftsValid(), {PopupData::COLLECT_GIFTS});
  // `callback` marks an entry that still waits for the server; freeGiftsAnswered() clears the mark
  // or removes the entry.
  addIf(validator_->sendGiftsValid(), {.type = PopupData::FREE_GIFTS, .callback = true});
  addIf(Validator::likeValid(), {PopupData::LIKE});
  addIf(Validator::promoteEmailValid(), {PopupData::EMAIL});
  addIf(Validator::slotmachineValid(), {PopupData::SLOT_MACHINE});
  addIf(Validator::vipValid(), {PopupData::VIP_REGISTER});
  addIf(Validator::couponsValid(), {PopupData::COUPON});
}

void PopupsModel::addAnnouncements() {
  const Value& all = StaticConfig->config->announcements;
  for (const Value& entry : fromJson<List<Value>>(all["announcments"])) {
    queue_.push_back(
        {.type = PopupData::ANNOUNCMENT, .anouncment = entry, .anouncmentTexts = all["texts"]});
  }
}

/// The answer is a flag or an object, which shows the popup unless its "show" is false. A failure
/// has no data. The entry may have been saved meanwhile.
void PopupsModel::freeGiftsAnswered(const ValidatorEvent& event) {
  const bool isObject = event.data.isDict();
  const Value show = isObject ? event.data["show"] : event.data;
  // An object without "show" counts as a yes: {} and {"show": true} keep the popup, {"show":
  // false} removes it.
  const bool isKept = fromJson<bool>(show) || (isObject && show.isNull());
  // saveQueue() copies the queue without emptying it, so the same waiting entry can be in both
  // lists.
  for (std::vector<PopupData>* entries : {&queue_, &saved_}) {
    const auto pending = std::ranges::find_if(*entries, [](const PopupData& popup) {
      return popup.type == PopupData::FREE_GIFTS && popup.callback;
    });
    if (pending == entries->end()) continue;
    if (isKept) {
      pending->callback = false;
    } else {
      entries->erase(pending);
    }
  }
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
  // This must be a copy, since erasing the entry would leave a reference to it invalid.
  const PopupData first = queue_.front();
  queue_.erase(queue_.begin());
  return first;
}

void PopupsModel::drop(const PopupData& popup) {
  for (std::vector<PopupData>* entries : {&queue_, &saved_}) {
    std::erase_if(*entries, [&](const PopupData& entry) {
      return entry.type == popup.type && entry.message == popup.message;
    });
  }
}

void PopupsModel::saveQueue(const std::optional<PopupData>& current) {
  std::vector<PopupData> popups = queue_;
  // A popup taken by shiftMessageData() is no longer in the queue, so it goes back to the front:
  // with LIKE showing and EMAIL waiting, LIKE then EMAIL is saved. An announcement that was
  // showing is not repeated.
  if (current && current->type != PopupData::ANNOUNCMENT) popups.insert(popups.begin(), *current);
  // With nothing to save, an earlier saved list stays as it is.
  if (!popups.empty()) saved_ = std::move(popups);
}

void PopupsModel::loadQueue() {
  // The saved list replaces the queue instead of joining it, and saved_ is emptied so that the
  // same entries are not restored twice.
  if (savedQueueEnabled()) queue_ = std::exchange(saved_, {});
}

}  // namespace bg
