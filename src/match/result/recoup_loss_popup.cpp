/*
 * Presents the lost amount with the reduced price beside the old one, then waits for a button.
 * Both ways out end in `close`, which runs the callback before the popup removes itself. Buying
 * first starts the purchase for the match id given at construction, so the callback does not wait
 * for its outcome.
 */
#include "match/result/recoup_loss_popup.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "runtime/art/art.h"
#include "runtime/data/number.h"

namespace bg {

RecoupLossPopup::RecoupLossPopup(Text matchId, const DONData& donData, Callback<> onClose)
    : Popup(Art::create("recoup_loss_popup")),
      matchId_(std::move(matchId)),
      donData_(donData),
      onClose_(std::move(onClose)) {}

void RecoupLossPopup::init() {
  constexpr double MIN_SIZE = 12;
  ui.text("qua_txt", "$" + StaticGUI::commaNum(donData_.bet), MIN_SIZE);
  ui.text("arrow_txt", I18n::getVar("One time offer!"), MIN_SIZE);
  ui.text("offer_txt", I18n::getVar("Now") + " $" + numberText(donData_.newPrice), MIN_SIZE);
  showOldPrice();
  ui.button("recoup_btn", "recoupLossPopup.recoupBtn", I18n::getVar("Recoup Coins"),
            {this, &RecoupLossPopup::recoup});
  ui.button("close_btn", "recoupLossPopup.closeBtn", {this, &RecoupLossPopup::close});
  trackBoth("Recoup loss", "display");
}

/// "Was" and the struck-through price end where the new price ends, which is centred in its field.
void RecoupLossPopup::showOldPrice() {
  constexpr double SPACE = 8;
  // Auto-size makes the field as wide as its text, which the placing below relies on when it reads
  // `width()`.
  const auto sizedText = [this](const char* path, const Text& text) {
    const auto field = ui.get<TextField>(path);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    return field;
  };
  const auto offer = ui.get<TextField>("offer_txt");
  const auto price = sizedText("old_price", "$" + numberText(donData_.oldPrice));
  const auto was = sizedText("was_txt", I18n::getVar("Was"));
  // With the offer field at x 100, 200 wide and its text 80 wide, the text ends at 100 + 280 / 2 =
  // 240. An old price 50 wide then starts at 190, and a "Was" 30 wide at 190 - 8 - 30 = 152.
  price->setX(offer->x() + (offer->width() + offer->textWidth()) / 2 - price->width());
  was->setX(price->x() - SPACE - was->width());

  // Taken only after the price has been moved, or the line would be drawn at its old place.
  const Rect box = price->bounds();
  ui.get("strike")
      ->drawing()
      ->clear()
      .line(2, 0xF06000)
      .moveTo({box.right(), box.y})
      .lineTo({box.x, box.bottom()});
}

void RecoupLossPopup::recoup() {
  Globals->purchaseSource = PurchaseSource::RECOUP;
  service()->recoupCoins(matchId_);
  trackBoth("Recoup loss", "Click");
  close();
}

void RecoupLossPopup::close() {
  onClose_();
  removeMyself();
}

}  // namespace bg
