/*
 * Ties the visibility of the art to a running countdown: start shows it, and stop hides it,
 * whether the owner calls stop or the sale runs out.
 */
#include "lobby/view/mobile_special_sale_panel.h"

#include "app/helpers/i18n.h"

namespace bg {

MobileSpecialSalePanel::MobileSpecialSalePanel(const Ref<Container>& asset)
    : ui(asset),
      countdown_(make<SpecialSaleCountdown>(SpecialSaleCountdown::Options{
          .showTime = {this, [this](const Text& time) { ui.text("timer_tf", time); }},
          .onExpired = {this, &MobileSpecialSalePanel::stop}})) {
  ui.own(make<Button>(ui.get<Clip>("sale_btn"), "lobbyTopBar.saleBtn"))
      ->setLabel(I18n::getVar("Special Deal"));
  stop();
}

void MobileSpecialSalePanel::start() {
  // Comes before the countdown, whose first update may already find the sale over and call stop.
  ui.art()->setVisible(true);
  countdown_->start();
}

void MobileSpecialSalePanel::stop() {
  ui.art()->setVisible(false);
  countdown_->stop();
}

void MobileSpecialSalePanel::dispose() {
  countdown_->stop();
  ui.dispose();
}

}  // namespace bg
