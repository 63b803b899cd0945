/*
 * Loads the gifts sent to the player and shows them as rows, each with its own collect button.
 * Control runs through two events: the service's answer reaches gotGifts(), which hands the data
 * to the shared CollectGiftsConfig, and that config's COMPLETE event then leads to showGifts().
 * The popup's parent is made visible only once there is at least one row.
 */
#include "social/gifts/collect_gifts_popup.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/tracking.h"
#include "social/gifts/collect_gifts_list_item.h"
#include "social/lists/row_list.h"

namespace bg {

CollectGiftsPopup::CollectGiftsPopup() : ListPopup(assets()->newCollectGiftsPopup()) {}

void CollectGiftsPopup::init() {
  setText({{"title", I18n::getVar("COLLECT GIFTS")}});
  ui.button("close_btn", "collectGiftsPopup.closeBtn", {this, &CollectGiftsPopup::close});
  ui.button("send_btn", "collectGiftsPopup.sendBtn", I18n::getVar("Send Gift"),
            {this, &CollectGiftsPopup::sendGifts});
  showLoading();
  ui.onService(BGLoaderEvent::COLLECT_GIFTS_LIST_LOADED, {this, &CollectGiftsPopup::gotGifts});
  service()->getUserGifts();
}

void CollectGiftsPopup::gotGifts(const BGLoaderEvent& result) {
  // One answer is enough. Without this, a later load of the list would fill the config again and
  // add the rows anew.
  service()->unlisten(BGLoaderEvent::COLLECT_GIFTS_LIST_LOADED,
                      {this, &CollectGiftsPopup::gotGifts});
  const Ref<CollectGiftsConfig> gifts = CollectGiftsConfig::instance();
  // Registered before init(), so that COMPLETE is heard even if it is raised inside that call.
  ui.on(gifts, CollectGiftsConfig::COMPLETE, {this, &CollectGiftsPopup::showGifts});
  gifts->init(result.data);
}

void CollectGiftsPopup::showGifts() {
  KontAgent::trackEvent("Collect Gift", "display");
  RowList::Rows rows;
  for (const ReceivedGift& gift : CollectGiftsConfig::instance()->items()) {
    // The size before the append is the row's position, so the rows get 0, 1, 2 and so on.
    rows.push_back(make<CollectGiftsListItem>(gift, rows.size()));
  }
  if (rows.empty()) return removeMyself();

  parent()->setVisible(true);
  const Scroller::Options bar{.barWidth = 6, .barAlpha = 0.5};
  ui.own(make<RowList>(ui.get("scroller"), &IAssets::newCollectGiftsListItem, bar))
      ->setRows(std::move(rows));
  showLoaded();
}

void CollectGiftsPopup::sendGifts() {
  App::sendMultipleGifts();
  KontAgent::trackEvent("Collect Gift", "send_gift_button");
  KontAgent::trackEvent("Collect Gift", "free_gift_panel_display");
  Globals->sendGiftSource = SendGiftSource::POPUP;
}

void CollectGiftsPopup::close() {
  KontAgent::trackEvent("CollectGift", "Ignore");
  removeMyself();
}

}  // namespace bg
