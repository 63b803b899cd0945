/*
 * Shows a version text and, on request, a frame-rate counter, and keeps the two placed together.
 * Showing, hiding and resizing end in layOut(), which works out the positions afresh from the
 * display port, the edge of the open button and what is visible. The constructor does not place
 * the label, so it needs one of these calls first.
 */
#include "devtools/panel/version_label.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "devtools/panel/fps_counter.h"
#include "devtools/panel/tool_text.h"

namespace bg {

namespace {

constexpr double GAP = 2;

Text versionText() {
  // layOut() relies on these two lines when it halves the label's height to get the height of the
  // counter.
  if (Environment::isMobile()) return Environment::getState() + "\n" + Environment::getVersion();
  return Environment::isWeb() ? Environment::getVersion() : Environment::getState();
}

}  // namespace

VersionLabel::VersionLabel(const Ref<Container>& container)
    : container_(container), label_(makeToolText(versionText())) {
  label_->setName("versionLabel");
  label_->setPointerEnabled(false);
  container->add(label_);
}

VersionLabel::~VersionLabel() = default;

void VersionLabel::showVersionNumber() {
  label_->setVisible(true);
  layOut();
}

void VersionLabel::hideVersionNumber() {
  label_->setVisible(false);
  layOut();
}

void VersionLabel::showFPSCounter() {
  if (counter_) return;
  counter_ = make<FPSCounter>(label_);
  container_.lock()->add(counter_);
  layOut();
}

void VersionLabel::hideFPSCounter() {
  if (!counter_) return;
  std::exchange(counter_, nullptr)->detach();
  layOut();
}

void VersionLabel::onResize(const Ref<Button>& openBtn) {
  besideButton_ = openBtn->x() + openBtn->width() + GAP;
  layOut();
}

void VersionLabel::layOut() {
  const Rect port = DisplayPort::instance()->portBox();
  const double height = label_->height();
  if (Environment::isPhone()) {
    label_->moveTo(port.x + GAP, port.y + GAP);
  } else {
    // The counter has one line, the mobile edition's label two.
    const double counterRoom = !counter_ ? 0 : Environment::isMobile() ? height / 2 : height;
    // With the port's bottom at 600, a one-line label 20 high and a counter, y is 600 - 2 - 20 -
    // 20 = 558, and the counter goes to 578.
    label_->moveTo(besideButton_, port.bottom() - GAP - height - counterRoom);
  }
  if (!counter_) return;
  const bool takesLabelsPlace = Environment::isPhone() && !label_->visible();
  counter_->moveTo(label_->x(), label_->y() + (takesLabelsPlace ? GAP : height));
}

}  // namespace bg
