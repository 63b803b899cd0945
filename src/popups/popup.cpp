/*
 * Gives popups their art, their fit to the display, their way of closing and a guard against
 * hurried taps. A popup closes through its manager, so removeMyself() does nothing while it has
 * none. Disposal drops the manager, and setManager() makes the popup ready for use again. fit()
 * sets the final scale and place, and popIn() starts from these.
 */
#include "popups/popup.h"

#include "app/display/display_port.h"
#include "app/helpers/static_gui.h"
#include "framework/texts.h"
#include "popups/popup_manager.h"
#include "runtime/display/clip.h"
#include "runtime/input/input.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

/// A player who taps on does so at least this often.
constexpr double CALM_SECONDS = 1.5;
/// Nobody reacts sooner to what appears.
constexpr double LEAST_REACTION_SECONDS = 0.25;

/// The box that an object's drawings may fill: each one's area, or else its viewBox.
Rect roomOf(const DisplayObject& object, const Matrix& moved) {
  const auto* clip = dynamic_cast<const Clip*>(&object);
  if (clip != nullptr && !clip->symbolName().empty()) {
    // A named symbol counts with its declared box, and its children are not visited.
    return moved * clip->area().value_or(clip->view());
  }
  const auto* container = dynamic_cast<const Container*>(&object);
  if (container == nullptr) return moved * object.contentBounds();
  Rect room;
  for (const Ref<DisplayObject>& child : container->children()) {
    // Each child's matrix is multiplied in on the way down, so the boxes share one coordinate
    // system before they are joined.
    room = room.joined(roomOf(*child, moved * child->matrix()));
  }
  return room;
}

}  // namespace

Popup::Popup(const Ref<Container>& asset, const Text& withType) : type(withType) {
  setAsset(asset);
}

void Popup::setTime(double seconds) {
  ui.later(seconds, {this, &Popup::removeMyself});
}

void Popup::removeMyself() {
  if (const Ref<PopupManager> manager = msm()) manager->closePopup(Ref<Popup>(this));
}

void Popup::dispose() {
  // A second call returns here, until setManager() resets the flag.
  if (isDisposed_) return;
  isDisposed_ = true;
  ui.dispose();
  msm_ = nullptr;
}

void Popup::setManager(const Ref<PopupManager>& manager) {
  msm_ = manager;
  isDisposed_ = false;
}

double Popup::fittingScale(Point place) const {
  // The popup's own matrix is left out, so its present scale does not affect the result.
  return DisplayPort::instance()->fittingScale(roomOf(*this, Matrix::of(place)));
}

void Popup::fit(Point place) {
  // A pop-in still running would overwrite the new scale.
  popIn_.cancel();
  const double scale = fittingScale(place);
  setScale(scale);
  // The place is given in unscaled units: at scale 0.5, (100, 40) becomes (50, 20).
  moveTo(place.x * scale, place.y * scale);
}

void Popup::popIn() {
  fit();
  // fit() has just set the final scale. From 0.8, the popup starts at 0.4 and grows back to 0.8.
  const double scale = scaleX();
  setScale(scale / 2);
  popIn_ = tween(this, {.scale = scale}, 0.1, {.ease = ease::backOut()});
}

void Popup::showOnceCalm(const std::string& path, const Callback<>& onShown) {
  ui.hide(path);
  const double calm = Input::current().calmSeconds();
  if (calm < CALM_SECONDS) {
    // After 0.4 calm seconds, it looks again in 1.1. A tap in between leads to another wait, so
    // the control stays hidden while the player taps on.
    ui.later(CALM_SECONDS - calm, {this, [=, this] { showOnceCalm(path, onShown); }});
    return;
  }
  ui.show(path);
  const auto button = ui.get<Button>(path);
  // The button is visible but takes no clicks until the reaction time has passed.
  button->setPointerEnabled(false);
  ui.later(LEAST_REACTION_SECONDS, {this, [button] {
                                      button->setPointerEnabled(true);
                                      Input& input = Input::current();
                                      // After a tap in the meantime, a second one may follow.
                                      if (input.calmSeconds() >= LEAST_REACTION_SECONDS) {
                                        input.forgetClick();
                                      }
                                    }});
  // Runs as the button appears, before it can be clicked, and not on the calls that only wait.
  onShown();
}

Ref<TextField> Popup::getField(std::string_view name) const {
  return ui.find<TextField>(name);
}

void Popup::setFontSize(std::string_view name, double size) {
  if (const auto field = getField(name)) StaticGUI::setTextFormat(field, {.size = size});
}

void Popup::setText(const Dict& texts) {
  if (!texts) return;
  for (const auto& [name, text] : texts) {
    // Names without a text field in the art are skipped, so one set of texts can serve different
    // art.
    if (getField(name)) ui.text(name, StaticFunctions::textOf(text));
  }
}

void Popup::setAsset(const Ref<Container>& asset) {
  // Art that has since moved to another parent is left there.
  if (ui.art() && ui.art()->parent() == this) remove(ui.art());
  ui.setArt(asset);
  if (asset) add(asset);
}

}  // namespace bg
