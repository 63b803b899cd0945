/*
 * Reads a prize from JSON and provides its picture, which is a placeholder until load ends.
 * Success and failure both lead to finished, which tells them apart by the loader's content. The
 * caller is told last, when bitmapData already holds the final picture.
 */
#include "bonuses/daily/prize.h"

#include "app/loaders/x_loader.h"
#include "framework/records/from_json.h"
#include "runtime/display/picture.h"
#include "runtime/display/pixels.h"
#include "runtime/display/text/text_field.h"

namespace bg {

namespace {

constexpr std::int32_t PLACEHOLDER_SIZE = 70;
constexpr std::uint32_t PLACEHOLDER_COLOUR = 0x55000000;

}  // namespace

Prize::Prize(const Value& json)
    : id(fromJson<std::int32_t>(json["id"])),
      name(fromJson<Text>(json["name"])),
      amount(fromJson<std::int32_t>(json["amount"])),
      prizeType(fromJson<Text>(json["type"])),
      url_(fromJson<Text>(json["image"])),
      bitmapData_(make<Pixels>(PLACEHOLDER_SIZE, PLACEHOLDER_SIZE, PLACEHOLDER_COLOUR)) {}

Prize::~Prize() = default;

Text Prize::toString() const {
  return "(" + std::to_string(id) + ", " + name + ")";
}

void Prize::load(const Callback<>& onFinished) {
  onFinished_ = onFinished;
  loader_ = make<XLoader>();
  loader_->listen(XLoader::COMPLETE, {this, &Prize::finished});
  loader_->listen(XLoader::ERROR, {this, &Prize::finished});
  loader_->load(url_);
}

void Prize::finished() {
  if (const Ref<Bitmap> picture = loader_->content().as<Bitmap>()) {
    bitmapData_ = picture->pixels();
  } else {
    drawName();
  }
  onFinished_();
}

void Prize::drawName() {
  const auto field = make<TextField>(
      name, TextFormat{.size = 14, .bold = true, .colour = 0xFFFFFF, .align = TextAlign::Center});
  // The height depends on the wrapping, so the width is set before it is measured. A text 40 high
  // is drawn at (70 - 40) / 2 = 15; one higher than 70 starts above the edge.
  field->setWordWrap(true);
  field->setWidth(PLACEHOLDER_SIZE);
  bitmapData_->draw(*field, Matrix::of({0, (PLACEHOLDER_SIZE - field->height()) / 2}));
}

}  // namespace bg
