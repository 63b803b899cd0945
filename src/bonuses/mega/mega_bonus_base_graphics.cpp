/*
 * Wires up the art of one panel: clicks on its two buttons go to the parent as events, and the
 * hint follows the pointer and the countdown. A new panel stays hidden, with no button, timer or
 * hint, until its owner shows them. The two derived panels differ in their symbol and in what they
 * set up after it.
 */
#include "bonuses/mega/mega_bonus_base_graphics.h"

#include "app/helpers/i18n.h"
#include "bonuses/mega/mega_bonus_event.h"
#include "runtime/art/art.h"

namespace bg {

MegaBonusBaseGraphics::MegaBonusBaseGraphics(std::string_view symbol) : ui(Art::create(symbol)) {
  add(ui.art());
  ui.button(COLLECT, "megaBonus.btnCollect", I18n::getVar("Collect bonus"),
            {this, [this] { clicked(COLLECT, MegaBonusEvent::COLLECT_CLICK); }});
  ui.button(MEGA_COLLECT, "megaBonus.btnMegaCollect", I18n::getVar("Collect mega bonus"),
            {this, [this] { clicked(MEGA_COLLECT, MegaBonusEvent::MEGA_COLLECT_CLICK); }});
  const Controls::Listener hideHint{this, [this] { showHint(false); }};
  ui.on(ui.art(), PointerEvent::OVER, {this, [this] { showHint(ui.get("mc_timer")->visible()); }});
  ui.on(ui.art(), PointerEvent::OUT, hideHint);
  ui.on(ui.get("mc_hint"), PointerEvent::CLICK, hideHint);
  show(false);
  showButton(COLLECT, false);
  showButton(MEGA_COLLECT, false);
  showTimer(false);
}

void MegaBonusBaseGraphics::clicked(const char* name, const char* event) {
  // The event carries the button, so that the view can place the coins by it.
  if (parent()) parent()->dispatch(MegaBonusEvent(event, ui.get<Button>(name)));
}

void MegaBonusBaseGraphics::showTimer(bool value) {
  ui.show("mc_timer", value);
  // The title is optional: without it the timer is just shown or hidden.
  if (const auto title = ui.find<Clip>("mc_timer/mc_title_anim")) {
    value ? title->playFrom(1) : title->stop();
  }
  // The countdown can end while the pointer rests on the panel, when no OUT comes to close the
  // hint.
  if (!value) showHint(false);
}

void MegaBonusBaseGraphics::dispose() {
  // Goes first, as it still works on the controls in ui.
  showTimer(false);
  ui.dispose();
  detach();
}

MegaBonusSmallGraphics::MegaBonusSmallGraphics() : MegaBonusBaseGraphics("mega_bonus_small") {
  ui.text("mc_hint/txt_collect",
          I18n::getVar("Collect four Special Bonuses. The fifth bonus will be the"));
  ui.text("mc_hint/txt_mega_bonus", I18n::getVar("Mega Bonus"));
}

MegaBonusBigGraphics::MegaBonusBigGraphics() : MegaBonusBaseGraphics("mega_bonus_big") {
  ui.art()->moveTo(100, 100);
}

}  // namespace bg
