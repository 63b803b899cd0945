/*
 * Keeps at most one tip on the tutorial layer and records in the configuration which tips are
 * done. The tryShow variants ask shouldShow() first; show2() turns a control's position into a
 * stage point and hands it to show(), which clears the layer, builds the spotlight and bubble and
 * lets place() position both. Closing goes through closeTutorial(), which hides the tip and has
 * markSeen() switch its record off and tell the server. setLayer() has to come first, because
 * without a live layer no tip is shown.
 */
#include "popups/tutorial/tutorial.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/static_gui.h"
#include "app/services/tracking.h"
#include "config/static_config.h"
#include "model/match/achievements.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <cmath>
#include <utility>

namespace bg {

namespace {

Point wholePixels(Point point) {
  return {std::trunc(point.x), std::trunc(point.y)};
}

/// The configuration's record of a tip; null when it has none.
XML_tutorial* recordOf(const Text& category, const Text& name) {
  const Ref<AppConfig> config = StaticConfig->config;
  if (!config) return nullptr;
  auto& tips = category == Tutorial::GAME ? config->game_tutorials : config->lobby_tutorials;
  if (tips.isNull()) return nullptr;
  for (XML_tutorial& tip : tips.edit()) {
    // Points into the configuration's own list, so that markSeen() changes the very record that
    // isOffered() reads later.
    if (tip.name == name) return &tip;
  }
  return nullptr;
}

bool isOffered(const Text& category, const Text& name) {
  const XML_tutorial* record = recordOf(category, name);
  return record != nullptr && record->show;
}

void markSeen(const Text& category, const Text& name) {
  XML_tutorial* record = recordOf(category, name);
  if (record == nullptr) return;
  record->show = false;
  service()->deleteTutorial(name);
  if (name == Tutorial::ROLL_DICE_BTN) Achievements::publish(Achievements::FIRST_DICE_ROLL);
}

/// Invisible rectangles that take the pointer everywhere in `port` except in `hole`.
Ref<Container> blockerAround(const Rect& hole, const Rect& port) {
  const auto blocker = make<Container>();
  // Top and bottom span the full width, left and right just the hole's height, so the bands do not
  // overlap. For a port of 800 by 600 and a hole of 100 by 100 at (300, 200) they are 800x200,
  // 800x300, 300x100 and 400x100.
  for (const Rect& band : {Rect{0, 0, port.width, hole.y},
                           Rect{0, hole.bottom(), port.width, port.height - hole.bottom()},
                           Rect{0, hole.y, hole.x, hole.height},
                           Rect{hole.right(), hole.y, port.width - hole.right(), hole.height}}) {
    if (!band.empty()) blocker->drawing()->fill(0, 0).rect(band);
  }
  return blocker;
}

}  // namespace

const PerWorld<Tutorial> Tutorial::INSTANCE;

bool Tutorial::isFTUEStep() {
  const Text& step = INSTANCE->newUserCurStep;
  return step == CLICK_TO_ROLL_STEP || step == FIRST_MOVE_STEP || step == OPPONENTS_MOVE_STEP;
}

void Tutorial::setLayer(const Ref<Container>& layer) {
  INSTANCE->layer_ = layer;
}

bool Tutorial::shouldShow(const Text& category, const Text& name) const {
  return !isShowing() && isOffered(category, name);
}

void Tutorial::show2(const Tip& tip, const Ref<DisplayObject>& target, Point delta,
                     TipOptions options) {
  if (!target || !target->parent()) return;
  if (options.isFromJS) isFromJS_ = true;
  // The offset is in the parent's units and localToGlobal() applies the scale again, so it is
  // divided out here: 30 at scale 1.5 becomes 20.
  const Point anchor{delta.x / target->scaleX(), delta.y / target->scaleY()};
  if (options.triangle) {
    options.triangle->corner = wholePixels(target->localToGlobal(options.triangle->corner));
  }
  show(tip, wholePixels(target->localToGlobal(anchor)), options);
  if (options.triangle) return;  // its place depends on the board's scale: the guide shows it anew
  // Has to follow show(), whose hide() clears target_.
  target_ = target;
  onTarget_ = anchor;
  maskRadius_ = options.maskRadius;
  World::current().stage().listen(DisplayEvent::RESIZE, {this, &Tutorial::followTarget});
}

void Tutorial::followTarget() {
  const Ref<DisplayObject> target = target_.lock();
  // hide() leaves the resize listener in place, so a resize can arrive with no bubble or with a
  // target that is gone.
  if (!bubble_ || !target || !target->stage()) return;
  place(wholePixels(target->localToGlobal(onTarget_)), {.maskRadius = maskRadius_});
}

void Tutorial::show(const Tip& tip, Point onStage, const TipOptions& options) {
  // Comes before the layer check, so an earlier tip goes away even if the new one can't be shown.
  hide();
  const Ref<Container> layer = layer_.lock();
  if (!layer) return;
  spotlight_ = make<Container>();
  spotlight_->setPointerEnabled(false);
  bubble_ = make<TutorialBubble>(tip);
  layer->add(spotlight_);
  layer->add(bubble_);
  place(onStage, options);
  KontAgent::trackEvent("Tutorial_" + tip.category, tip.name, "Show");
}

void Tutorial::place(Point onStage, const TipOptions& options) {
  const Point anchor = spotlight_->globalToLocal(onStage);
  bubble_->moveTo(anchor);
  // A web page can be too low for a bubble below its target.
  if (!Environment::isMobile()) StaticGUI::moveToScreen(bubble_, bubble_->stage());
  // place() runs again after a resize, and the old darkness would otherwise stay under the new.
  spotlight_->removeAll();
  if (options.maskRadius > 0) fillSpotlight(anchor, options);
}

void Tutorial::tryShow2(const Tip& tip, const Ref<DisplayObject>& target, Point delta,
                        const TipOptions& options) {
  if (shouldShow(tip.category, tip.name)) show2(tip, target, delta, options);
}

void Tutorial::tryShow(const Tip& tip, Point onStage, const TipOptions& options) {
  if (shouldShow(tip.category, tip.name)) show(tip, onStage, options);
}

void Tutorial::fillSpotlight(Point anchor, const TipOptions& options) {
  const Rect port = DisplayPort::instance()->portBox();
  const Point origin{port.x, port.y};
  // The overlay is drawn from its own (0, 0) and moved to the port's corner later, so the port's
  // origin is taken off: with the port at x -100, an anchor at 250 lies at 350.
  const Point centre = wholePixels(anchor - origin);
  const double radius = options.maskRadius;

  const Ref<Bitmap> overlay =
      StaticGUI::createCircleMaskLayer(port.width, port.height, centre, radius);
  if (const auto& triangle = options.triangle) {
    // The corner already includes half the port, so it needs no shift into the overlay.
    const Point corner = spotlight_->globalToLocal(triangle->corner);
    const double width = std::trunc(TRIANGLE_MASK_WIDTH * triangle->scale.x);
    const double height = std::trunc(TRIANGLE_MASK_HEIGHT * triangle->scale.y);
    // The triangle's apex is its origin and the base lies below. At scale 1.5 it is 63 wide and
    // 307 high, so the base runs from -31.5 to 31.5.
    StaticGUI::createTriangleMaskLayer(overlay, {{0, 0}, {width / 2, height}, {-width / 2, height}},
                                       {corner.x, corner.y, width, height});
  }
  const auto darkness = make<Container>();
  darkness->setPointerEnabled(false);
  darkness->add(overlay);

  // The pointer's hole is the square around the circle, so its corners are dark yet let taps
  // through; the triangle opens nothing for the pointer.
  const Rect hole{centre.x - radius, centre.y - radius, 2 * radius, 2 * radius};
  for (const Ref<Container>& part : {blockerAround(hole, port), darkness}) {
    part->moveTo(origin);
    spotlight_->add(part);
  }
}

void Tutorial::showTournamentTooltip(const Ref<DisplayObject>& tooltip) {
  if (const Ref<Container> layer = layer_.lock()) layer->add(tooltip);
}

bool Tutorial::isTutorialShowing(const Text& category, const Text& name) const {
  return bubble_ && bubble_->category == category && bubble_->t_name == name;
}

void Tutorial::hide() {
  target_ = nullptr;
  if (const Ref<TutorialBubble> bubble = std::exchange(bubble_, nullptr)) {
    // The bubble may be on the layer of an earlier screen, with its spotlight.
    if (const Ref<Container> itsLayer = bubble->parent()) itsLayer->removeAll();
    bubble->dispose();
  }
  if (const Ref<Container> layer = layer_.lock()) layer->removeAll();
}

void Tutorial::closeTutorial(const Text& category, const Text& name,
                             const CloseTipOptions& options) {
  const bool wasFromJS = std::exchange(isFromJS_, false);
  // A tip that is no longer offered is neither hidden nor reported again.
  if (!wasFromJS && !options.isFTUE && !isOffered(category, name)) return;
  if (isTutorialShowing(category, name)) hide();
  markSeen(category, name);
}

void Tutorial::closeCurrentTutorial(const Text& category, const Text& name,
                                    const CloseTipOptions& options) {
  // This reference keeps the bubble alive: closeTutorial() takes its category and name by
  // reference, and still needs them after hide() has let go of bubble_.
  const Ref<TutorialBubble> bubble = bubble_;
  if (!bubble) return;
  if (!category.isNull() && category != bubble->category) return;
  if (!name.isNull() && name != bubble->t_name) return;
  // With the flag cleared, closeTutorial() goes by the configuration and isFTUE alone.
  isFromJS_ = false;
  closeTutorial(bubble->category, bubble->t_name, options);
}

TipOptions Tutorial::pieceSpotlight(const DisplayObject& game) {
  const Point corner(getTMaskPosX(game), getTMaskPosY(game));
  return {.maskRadius = static_cast<double>(getPieceMaskRadius(game)),
          .triangle = TipOptions::Triangle{corner, {game.scaleX(), game.scaleY()}}};
}

std::int32_t Tutorial::getPieceMaskRadius(const DisplayObject& game) {
  return static_cast<std::int32_t>(PIECE_MASK_RADIUS * game.scaleX());
}

std::int32_t Tutorial::getTMaskPosX(const DisplayObject& game) {
  const double half = DisplayPort::instance()->portHalfWidth();
  // A half width of 400 at scale 2 is 200 board units, and less 57 that gives 143.
  return static_cast<std::int32_t>(half / game.scaleX() - TRIANGLE_MASK_SHIFT_X);
}

std::int32_t Tutorial::getTMaskPosY(const DisplayObject& game) {
  const double half = DisplayPort::instance()->portHalfHeight();
  return static_cast<std::int32_t>(half / game.scaleY() + TRIANGLE_MASK_SHIFT_Y);
}

}  // namespace bg
