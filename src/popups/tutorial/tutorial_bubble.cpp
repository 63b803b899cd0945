/*
 * Puts a tip's art on stage as a bubble and passes its close button on to Tutorial. The
 * constructor takes the pointer from everything but that button, fills the texts and, where the
 * button exists, has every frame check whether it is covered.
 */
#include "popups/tutorial/tutorial_bubble.h"

#include "popups/tutorial/tutorial.h"
#include "runtime/display/stage.h"

namespace bg {

TutorialBubble::TutorialBubble(const Tip& tip)
    : category(tip.category), t_name(tip.name), ui(tip.art) {
  add(tip.art);
  setPointerEnabled(false);
  tip.art->setPointerEnabled(false);
  for (const Ref<DisplayObject>& child : tip.art->children()) {
    if (child->name() == "close_btn") continue;
    child->setPointerEnabled(false);
    if (const auto group = child.as<Container>()) group->setChildrenEnabled(false);
  }

  ui.text("title", tip.title);
  if (!tip.body.isNull() && ui.has("body")) ui.text("body", tip.body);
  if (ui.has("close_btn")) {
    ui.button("close_btn", "tutorialBubble.closeBtn", {this, &TutorialBubble::close})
        ->growHitArea(20, 20, 20);
    ui.on(this, DisplayEvent::FRAME, {this, &TutorialBubble::hideWhileCovered});
  }
}

void TutorialBubble::close() {
  Tutorial::INSTANCE->closeTutorial(category, t_name);
  // closeTutorial() leaves the bubble up when the configuration no longer offers the tip, so it is
  // hidden here as well.
  Tutorial::INSTANCE->hide();
}

void TutorialBubble::hideWhileCovered() {
  const Ref<Stage> screen = stage();
  if (!screen) return;
  const auto close = ui.get<Button>("close_btn");
  const Ref<DisplayObject> top = screen->objectAt(close->boundsIn(*screen).centre());
  // The stage itself as the hit means that nothing lies over the button.
  setAlpha(top == screen || close->contains(top) ? 1 : 0);
}

void TutorialBubble::dispose() {
  ui.dispose();
  removeAll();
}

}  // namespace bg
