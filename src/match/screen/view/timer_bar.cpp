/*
 * Draws a move clock by choosing a colour frame and scaling the bar's width.
 */
#include "match/screen/view/timer_bar.h"

namespace bg {

TimerBar::TimerBar(const Ref<Container>& art) : bar_(art->child<Clip>("bar")) {
  reset();
}

void TimerBar::reset() {
  show("orange", 1);
}

void TimerBar::setTime(double timeLeft, double totalTime) {
  // With 40000 in total, 25000 left gives half an orange bar and 5000 half a red one.
  if (timeLeft <= LAST_MILLISECONDS) return show("red", timeLeft / LAST_MILLISECONDS);
  show("orange", (timeLeft - LAST_MILLISECONDS) / (totalTime - LAST_MILLISECONDS));
}

void TimerBar::show(const char* frame, double fill) {
  bar_->stopAt(frame);
  bar_->setScaleX(fill);
}

}  // namespace bg
