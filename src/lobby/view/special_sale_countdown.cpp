/*
 * Asks the sale for its remaining time at each tick and passes it on as text, until none is left
 * and the sale is ended.
 */
#include "lobby/view/special_sale_countdown.h"

#include "app/helpers/time_format.h"
#include "store/sales/sale.h"

namespace bg {

SpecialSaleCountdown::SpecialSaleCountdown(Options options) : options_(std::move(options)) {
  timer_->listen(Timer::TICK, {this, &SpecialSaleCountdown::update});
}

void SpecialSaleCountdown::start() {
  timer_->reset();
  timer_->start();
  // Comes last, so that a sale already over can stop the timer just started.
  update();
}

void SpecialSaleCountdown::update() {
  const Ref<Sale> sale = Sale::getInstance();
  if (!sale->isSpecialSaleActive()) return;
  const auto left = static_cast<double>(sale->getSpecialSalePackage()->getTimeLeft());
  if (left > 0) return options_.showTime(TimeFormat::formatTime(left / 1000));
  stop();
  options_.onExpired();
  sale->deactivateSpecialSale();
}

}  // namespace bg
