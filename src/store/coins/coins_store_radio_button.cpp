/*
 * Fills the art of one package button with its amount, price and pictures. The constructor sets
 * the texts at once and starts the picture loads, which finish later through listeners held in ui.
 * In a legacy store the texts and plus signs are hidden and no picture is loaded, because the
 * showcase picture already shows the amounts and prices.
 */
#include "store/coins/coins_store_radio_button.h"

#include "app/helpers/static_gui.h"
#include "app/loaders/x_loader.h"
#include "framework/records/from_json.h"

#include <algorithm>
#include <cstdio>

namespace bg {

namespace {

constexpr std::size_t PLUS_COUNT = 2;
constexpr double BONUS_ICON_SIZE = 72;
// How far the field of the whole part reaches over that of the fraction.
constexpr double PRICE_OVERLAP = 3;

const PerWorld<Logger> coinsStoreRadioButtonLog{"CoinsStoreRadioButton", 100};

std::string withTwoDecimals(double price) {
  char digits[32];
  // Rounds to two places, so 4.999 becomes "5.00". Output too long for the buffer is cut, but
  // still terminated.
  std::snprintf(digits, sizeof digits, "%.2f", price);
  return digits;
}

}  // namespace

CoinsStoreRadioButton::CoinsStoreRadioButton(const Ref<Clip>& asset, const Text& group,
                                             const Value& value, const CoinsStoreItemVO& item,
                                             const CoinsStoreData& store)
    : RadioButton(asset, group, value), ui(asset) {
  ui.text(AMOUNT_NAME, StaticGUI::commaNum(item.amount))
      ->setFormat({.colour = store.coinsAmountColor});
  showPrice(item.price, store.priceColor);
  for (const char* name : {AMOUNT_NAME, COMPLEX_PRICE_NAME}) ui.show(name, !store.isLegacy);

  // Icons beyond the second are ignored. The loop below visits both plus signs, so with one icon
  // it shows plus_0 and hides plus_1.
  const std::size_t icons = store.isLegacy ? 0 : std::min(item.bonusIcons.size(), PLUS_COUNT);
  for (std::size_t i = 0; i < PLUS_COUNT; ++i) {
    setPlusVisibility(i, i < icons, store.coinsAmountColor);
  }
  if (store.isLegacy) return;
  loadPicture(PLACE_HOLDER_NAME, item.chip);
  for (std::size_t i = 0; i < icons; ++i) {
    loadPicture(PLACEHOLDER_PREFIX + std::to_string(i), fromJson<Text>(item.bonusIcons[i]),
                BONUS_ICON_SIZE);
  }
}

void CoinsStoreRadioButton::setPlusVisibility(std::size_t index, bool visible,
                                              std::uint32_t colour) {
  const auto plus = ui.get<TextField>(PLUS_PREFIX + std::to_string(index));
  plus->setFormat({.colour = colour});
  plus->setVisible(visible);
}

/// The three texts are laid out from right to left, beginning at their container's origin. Their
/// margins keep the overlap from hiding the decimal point.
void CoinsStoreRadioButton::showPrice(double price, std::uint32_t colour) {
  // Puts the field's right edge at the given x and returns its left edge, from which the next
  // field to the left is placed.
  const auto endingAt = [&](double right, const char* name, const Text& text) {
    const auto field = ui.get<TextField>(std::string(COMPLEX_PRICE_NAME) + "/" + name);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    field->setFormat({.colour = colour, .rightMargin = PRICE_OVERLAP + 1});
    // The width counts only after the text and margin are set, since the field sizes itself to
    // them.
    field->setX(right - field->width());
    return field->x();
  };
  const std::string digits = withTwoDecimals(price);
  // For "4.99" the point is at 1, which gives "4" and ".99". Without a point, as with a locale
  // that writes a decimal comma, find() returns npos; min() turns that into the length, so the
  // whole text goes left and the fraction stays empty.
  const std::size_t point = std::min(digits.find('.'), digits.size());
  // The currency text is empty, but its field is still laid out, and the fraction ends at its left
  // edge.
  const double currencyX = endingAt(0, PRICE_CURRENCY_NAME, "");
  const double fractionX = endingAt(currencyX, PRICE_FRACTION_NAME, digits.substr(point));
  // If the fraction starts at x = -30, the whole part ends at -27, which draws the two together.
  endingAt(fractionX + PRICE_OVERLAP, PRICE_WHOLE_NAME, digits.substr(0, point));
}

void CoinsStoreRadioButton::loadPicture(const Text& holder, const Text& url,
                                        std::optional<double> size) {
  // A missing address leaves the holder empty, without an error in the log.
  if (url.empty()) return;
  // Runs after loadPicture() has returned, so the holder's name and the size are captured by
  // value.
  const auto loaded = [this, holder, size](const Event& event) {
    const Ref<DisplayObject> picture = event.target().as<XLoader>()->content();
    // Resizing comes before centring, which uses the final size: a bonus icon of 72 by 72 is
    // placed at -36, -36.
    if (size) {
      picture->setWidth(*size);
      picture->setHeight(*size);
    }
    picture->moveTo(-picture->width() / 2, -picture->height() / 2);
    ui.get(holder)->add(picture);
  };
  const auto loader = make<XLoader>();
  ui.on(loader, XLoader::COMPLETE, {this, loaded});
  ui.on(loader, XLoader::ERROR,
        {this, [url] { coinsStoreRadioButtonLog->error("Failed to load image! ", url); }});
  loader->load(url);
}

void CoinsStoreRadioButton::dispose() {
  // Drops the picture listeners along with the other bindings, so a load that ends later does not
  // touch the button; the base class then takes it out of its group.
  ui.dispose();
  RadioButton::dispose();
}

}  // namespace bg
