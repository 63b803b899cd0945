/*
 * Puts a level-up plaque on a layer and runs it on a timetable of tweens and delayed calls. It
 * fades in over 2 s while its title, level and bonus spring up at 0.4, 1 and 1.2 s; at 3.5 s a
 * fade-out of 2 s starts. The end of that fade and a tap both lead to remove(), which stops the
 * tweens and empties the shared overlay, so that show() can start afresh.
 */
#include "app/widgets/level_up_animation.h"

#include "app/display/display_port.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "framework/logs/logger.h"
#include "runtime/display/pointer_event.h"
#include "runtime/tween/delayed_call.h"
#include "runtime/tween/tween.h"

namespace bg {

namespace {

const PerWorld<Logger> levelUpAnimationLog{"LevelUpAnimation", 100};

constexpr Point LEVEL_UP_PLACE{0, -50};
constexpr double FADE_DELAY = 3.5;
/// Nobody reacts sooner to the plaque's coming, or to its fading: an earlier tap is meant for what
/// showed before.
constexpr double REACTION_SECONDS = 0.3;

/// The overlay that is showing, if any.
struct Overlay {
  Ref<Container> art;
  Ref<Container> cover;
};
const PerWorld<Overlay> overlay{};

Ref<Container> newCover() {
  auto cover = make<Container>();
  StaticGUI::drawRect(cover->drawing(), DisplayPort::instance()->shadeBox(), 0, 0.5);
  cover->setPointerEnabled(false);
  return cover;
}

void write(const Ref<Container>& part, const Text& text) {
  const auto txt = part->child<TextField>("txt");
  txt->setText(text);
  StaticGUI::fitTextSize(txt);
}

/// Scales a child in after a delay in seconds.
void springUp(const Ref<DisplayObject>& part, const Goal& goal, double delay) {
  // backOut overshoots the goal before it settles there, which makes the part spring.
  tween(part, goal, 0.2, {.delay = delay, .ease = ease::backOut()});
}

}  // namespace

void LevelUpAnimation::show(const Ref<Container>& layer, std::int32_t level, double bonus,
                            bool withCover) {
  levelUpAnimationLog->log("show ", level);
  remove();
  // The cover is added before the plaque, so that it lies beneath.
  if (withCover) layer->add(overlay->cover = newCover());

  const Ref<Clip> art = Factory::getInstance()->getAssets()->newLevelUpAnimation();
  const auto levelPart = art->child<Container>("level");
  const auto bonusPart = art->child<Container>("bonus");
  write(levelPart, std::to_string(level));
  write(bonusPart, I18n::getVar("Bonus $$bonus$ coins", {{"bonus", StaticGUI::commaNum(bonus)}}));
  const Ref<DisplayPort> port = DisplayPort::instance();  // null in the gallery
  // The plaque is measured at its offset from the layer's origin, and the offset is scaled along
  // with it: at a scale of 0.5 the plaque goes to 0,-25.
  const double scale = port ? port->fittingScale(Matrix::of(LEVEL_UP_PLACE) * art->view()) : 1;
  art->setScale(scale);
  art->moveTo(LEVEL_UP_PLACE.x * scale, LEVEL_UP_PLACE.y * scale);
  art->setAlpha(0);
  art->setPointerEnabled(false);
  art->setChildrenEnabled(false);
  art->child("title")->setScale(0);
  levelPart->setScaleY(0);
  bonusPart->setScaleY(0);
  layer->add(overlay->art = art);
  SoundManager::instance()->playSoundSfx("bg_xp_level_up");

  tween(art, {.alpha = 1}, 2);
  springUp(art->child("title"), {.scale = 1}, 0.4);
  springUp(levelPart, {.scaleY = 1}, 1);
  springUp(bonusPart, {.scaleY = 1}, 1.2);
  const auto takeTaps = [art = art.get()](bool takes) {
    return Callback<>(art, [art, takes] { art->setPointerEnabled(takes); });
  };
  art->listen(PointerEvent::CLICK, {art, [] { LevelUpAnimation::remove(); }});
  // Taps count from 0.3 s to 3.8 s. The second call comes 0.3 s into the fade-out, while the
  // plaque remains until 5.5 s.
  callLater(REACTION_SECONDS, takeTaps(true));
  callLater(FADE_DELAY + REACTION_SECONDS, takeTaps(false));
  tween(art, {.alpha = 0}, 2,
        {.delay = FADE_DELAY, .complete = {art, [] { LevelUpAnimation::remove(); }}});
}

void LevelUpAnimation::remove() {
  if (!overlay->art) return;
  cancelTweens(overlay->art);
  // The parts were tweened as targets of their own, so their tweens are cancelled one by one.
  for (const char* part : {"title", "level", "bonus"}) cancelTweens(overlay->art->child(part));
  StaticGUI::safeRemoveChild(overlay->art);
  StaticGUI::safeRemoveChild(overlay->cover);
  *overlay = {};
}

}  // namespace bg
