/*
 * Handles what buttons have in common: pointer events, the label, the hit area and sounds. Pointer
 * events arrive in heard(), which hands them to the subclass's pointed() until the button is
 * disposed. The subclass picks a frame with show(), which also writes the kept label into that
 * frame.
 */
#include "app/widgets/art_button.h"

#include "app/helpers/static_gui.h"
#include "app/sounds/sound_manager.h"

namespace bg {

namespace {

constexpr const char* HEARD[] = {PointerEvent::OVER, PointerEvent::DOWN, PointerEvent::UP,
                                 PointerEvent::OUT, PointerEvent::CLICK};

}  // namespace

ArtButton::ArtButton(const Ref<Clip>& asset, const Text& name)
    : SpriteWrapper(asset), asset_(asset) {
  setName(name);
  setHandCursor(true);
  setChildrenEnabled(false);
  // Listening from the constructor puts the button ahead of its users' listeners, so that it can
  // stop a click before they get it.
  for (const char* type : HEARD) listen(type, {this, &ArtButton::heard});
}

void ArtButton::dispose() {
  isDisposed_ = true;
}

void ArtButton::heard(PointerEvent& event) {
  if (!isDisposed_) return pointed(event);
  if (!enabled_ && event.type() == PointerEvent::CLICK) event.stopAtOnce();
}

Text ArtButton::label() const {
  const Ref<TextField> field = getTextField();
  return field ? field->text() : nullptr;
}

void ArtButton::setLabel(const Text& label) {
  if (label.isNull()) return;
  // Kept before the field is looked up, so a frame without a label field does not lose it.
  labelStr_ = label;
  const Ref<TextField> field = getTextField();
  if (!field) return;
  field->setText(label);
  StaticGUI::fitLabel(field);
}

void ArtButton::setFontSize(double size) {
  const Ref<TextField> field = getTextField();
  if (!field) return;
  StaticGUI::setTextFormat(field, {.size = size});
  StaticGUI::fitLabel(field);
}

void ArtButton::growHitArea(double left, double right, double along) {
  const Rect box = contentBounds();
  // An earlier hit area is reused. For art of 100 by 40 at 0,0, growing by 10, 20 and 5 gives an
  // area at -10,-5 of 130 by 50.
  const Ref<Container> area = hitArea() ? hitArea().as<Container>() : make<Container>();
  area->setArea(
      Rect{box.x - left, box.y - along, left + box.width + right, box.height + 2 * along});
  add(area);
  // Pins the button's own area to the old box, which the added child would otherwise enlarge.
  setArea(box);
  setHitArea(area);
}

bool ArtButton::takesClick(PointerEvent& click, Logger& log, const Text& label) {
  log.log("name=", name(), ", label=", label);
  if (!enabled_) click.stopAtOnce();
  return enabled_;
}

void ArtButton::show(std::string_view frame) {
  asset_->stopAt(frame);
  setLabel(labelStr_);  // this frame may have its own label field
}

void ArtButton::playSound(const char* sound) {
  SoundManager::instance()->playSoundSfx(sound);
}

}  // namespace bg
