/*
 * Writes the countdown's remaining time on the button itself; when it runs out the button only
 * logs this, since the countdown stops its own timer and ends the sale.
 */
#include "lobby/view/special_sale_button.h"

#include "runtime/art/art.h"

namespace bg {

namespace {

const PerWorld<Logger> specialSaleButtonLog{"SpecialSaleButton", 10};

}  // namespace

SpecialSaleButton::SpecialSaleButton()
    : Button(Art::create("special_sale_button")),
      countdown_(make<SpecialSaleCountdown>(SpecialSaleCountdown::Options{
          .showTime = {this, [this](const Text& time) { setLabel(time); }},
          .onExpired = {
              this, [] { specialSaleButtonLog->info("deactivateSpecialSale (from Button)"); }}})) {}

void SpecialSaleButton::dispose() {
  Button::dispose();
  stop();
}

}  // namespace bg
