/*
 * Collects error texts in a panel that is built on first use and then kept. Closing merely hides
 * it, and addText uses that hidden state to decide whether to clear the old text or append to it.
 * The send button opens a mail draft through the device with excerpts of what the text area holds.
 */
#include "framework/errors/rt3_error_message.h"

#include "framework/t.h"
#include "runtime/device/device.h"
#include "runtime/display/drawing.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg {

void RT3_ErrorMessage::addText(const Text& text) {
  if (!area_) build();
  // Visibility must be tested before the next line changes it, or old text would never be cleared.
  if (!visible()) area_->setText("");
  setVisible(true);
  area_->append(text);
}

// Positions and sizes are fractions of the stage as it is at the first addText; they are not
// recalculated later.
void RT3_ErrorMessage::build() {
  const Stage& stage = World::current().stage();
  const double width = stage.stageWidth();
  const double height = stage.stageHeight();
  drawing()->fill(0x2B1A10).rect({0, 0, width, height});

  const TextFormat format{.size = height / 28, .colour = 0xF4E9D2, .align = TextAlign::Center};
  const auto explanation = make<TextField>(
      "An error occurred while loading the game. please press the button below to send an error "
      "report",
      format);
  explanation->setWordWrap(true);
  explanation->moveTo(width * 0.05, height * 0.04);
  explanation->setWidth(width * 0.9);
  add(explanation);

  const double margin = height / 64;
  area_ = make<TextField>(
      "",
      TextFormat{
          .size = height / 32, .colour = 0x2B1A10, .leftMargin = margin, .rightMargin = margin});
  area_->setBackground(0xF4E9D2);
  area_->setBorder(0xB08D4F);
  area_->setWordWrap(true);
  area_->moveTo(width * 0.05, height * 0.2);
  area_->setWidth(width * 0.9);
  area_->setHeight(height * 0.6);
  add(area_);

  // Each button is 0.35 of the stage wide, so they cover 0.1 to 0.45 and 0.55 to 0.9, which leaves
  // equal margins. Vertically they start at 0.84, below the text area that ends at 0.8.
  addButton("Send Message", width * 0.1, {this, &RT3_ErrorMessage::sendMessage});
  addButton("Close", width * 0.55, {this, &RT3_ErrorMessage::close});
}

void RT3_ErrorMessage::addButton(const Text& label, double x, const Callback<>& action) {
  const Stage& stage = World::current().stage();
  const double width = stage.stageWidth() * 0.35;
  const double height = stage.stageHeight() * 0.12;
  const auto button = make<Container>();
  button->drawing()->fill(0xB08D4F).roundRect({0, 0, width, height}, height / 2);
  const auto text = make<TextField>(
      label, TextFormat{.size = height * 0.4, .colour = 0x2B1A10, .align = TextAlign::Center});
  text->setMiddle(true);
  text->setWidth(width);
  text->setHeight(height);
  button->add(text);
  // Keeps the label from taking pointer events, so that a click anywhere on the button counts as
  // the button's own.
  button->setChildrenEnabled(false);
  button->moveTo(x, stage.stageHeight() * 0.84);
  button->listen(PointerEvent::CLICK, {this, [action] { action(); }});
  add(button);
}

void RT3_ErrorMessage::sendMessage() {
  constexpr std::size_t QUOTED = 2500;
  const std::u16string report = toUnits(area_->text());
  // Start of the closing excerpt, in UTF-16 units. For 6000 units it is 3500, so the middle 1000
  // are left out; for 1000 units the min makes it 0 instead of letting the unsigned subtraction
  // wrap, and both excerpts hold the whole text.
  const std::size_t last = report.size() - std::min(report.size(), QUOTED);
  const Text body = fromUnits(report.substr(0, QUOTED)) + "\n\n\n...................\n\n\n" +
                    fromUnits(report.substr(last));
  const auto address = T::custom("support_address", "support@localhost").as<Text>();
  World::current().device().open("mailto:" + address +
                                 "?subject=" + encodeUrlPart("An Error in the distribution file") +
                                 "&body=" + encodeUrlPart(body));
}

}  // namespace bg
