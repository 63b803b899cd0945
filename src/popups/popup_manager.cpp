/*
 * Keeps at most one popup on a layer and takes it through opening and closing, although listeners
 * may show or close popups on the way. showPopup() empties the layer through makeRoom(), then
 * put() makes the new popup current and brings it up. Both clear() and a replacement end in
 * close(), whose progress lives in closingStep_, so that nested calls share it. A popup is current
 * from before it is announced until all its closing steps are done, and put() compares against
 * current_ to notice that it has been overtaken.
 */
#include "popups/popup_manager.h"

#include "app/app.h"
#include "app/display/display_port.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "popups/popup_event.h"
#include "popups/tap_shield.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"

#include <utility>

namespace bg {

namespace {

const PerWorld<Logger> popupManagerLog{"PopupManager", 20};

/// Sets a flag until the end of the scope, also when a listener throws.
struct ScopedFlag {
  explicit ScopedFlag(bool& raised) : flag(raised), before(std::exchange(raised, true)) {}
  // Restores the former value rather than false, since scopes nest: a showPopup() made by a
  // listener during a replacement must leave isReplacing_ raised for the outer one.
  ~ScopedFlag() { flag = before; }
  ScopedFlag(const ScopedFlag&) = delete;
  ScopedFlag& operator=(const ScopedFlag&) = delete;
  bool& flag;
  const bool before;
};

std::string nameOf(const Popup& popup) {
  const std::string name = classNameOf(typeid(popup));
  return popup.type.empty() ? name : name + "[" + popup.type + "]";
}

// The id is the popup's class, not its tag; put() applies the tag from its options later than
// this.
void announce(const char* event, const Popup& popup) {
  App::dispatchEvent(event, Dict{{"id", classNameOf(typeid(popup))}});
}

}  // namespace

PopupManager::PopupManager(const Ref<Container>& container)
    : container_(container), background_(make<Container>()) {
  const Ref<Stage> stage = container->stage();
  if (!stage) throw Error("container must be on stage");
  stage->listen(DisplayEvent::RESIZE, {this, &PopupManager::fit});
  background_->listen(PointerEvent::CLICK, {this, &PopupManager::backgroundClicked});
}

void PopupManager::showPopup(Ref<Popup> popup, const ShowOptions& options) {
  const Ref<PopupManager> self = this;  // the popup may dispose the screen that owns this manager
  // Leaving before makeRoom() keeps the current popup open when null or that same popup is passed.
  if (!popup || popup == current_ || isSettling_) return;
  makeRoom();
  put(popup, options);
}

Ref<GeneralPopup> PopupManager::showGeneralPopup(const GeneralPopupOptions& popupOptions,
                                                 const ShowOptions& showOptions) {
  const auto art = assets()->newGeneralPopup();
  auto popup = make<GeneralPopup>(art, popupOptions);
  showPopup(popup, showOptions);
  return popup;
}

void PopupManager::clear() {
  const Ref<Popup> popup = current_;
  // Must be read before close(), which takes the background off its parent.
  const bool tookTaps = popup && background_->parent() && popup->isArtVisible();
  close();
  if (tookTaps) TapShield::current().popupClosed(popup);
}

/// Listeners may show other popups while the old one closes. Those are closed too, and further ones
/// refused; otherwise they would stay on the layer forever.
void PopupManager::makeRoom() {
  const ScopedFlag replacing(isReplacing_);
  close();
  const ScopedFlag settling(isSettling_);
  // A popup that a listener showed during the first close() is current by now. It was put up with
  // isPassing_ set, so it goes without ON_CLOSED.
  close();
}

/// Every call made here may close the popup or show another one.
void PopupManager::put(const Ref<Popup>& popup, const ShowOptions& options) {
  const Ref<Container> container = container_.lock();
  if (!container) return;
  current_ = popup;
  // Without this reset, close() would go on from the last step of the previous popup, and neither
  // detach nor dispose this one.
  closingStep_ = 0;
  isPassing_ = isReplacing_;
  announce(AppEvent::POPUP_OPENED, *popup);
  // A listener may have closed the popup or shown another. Going on would add a popup to the layer
  // that close() no longer knows.
  if (current_ != popup) return;

  closeOnClickBackground_ = options.closeOnClickBackground;
  if (options.background) {
    cover();
    container->add(background_);
  }
  popup->moveTo(0, 0);
  popup->setManager(this);
  TapShield::current().popupOpened(popup);
  container->add(popup);
  if (current_ == popup) popup->init();
  if (current_ != popup) return;
  if (popup->isArtVisible()) TapShield::current().popupShows();

  options.tween ? popup->popIn() : popup->fit();
  Input::current().cameUp(*container);
  // Comes last, so init() and the POPUP_OPENED listeners still see the popup's own type. A null
  // type keeps that one, such as the type set by PopupController::makePopup().
  if (!options.type.isNull()) popup->type = options.type;
  popupManagerLog->debug("Show popup, ", nameOf(*popup));
}

/// Re-entrant: a nested call continues with the next step, so each step runs once and in order.
void PopupManager::close() {
  const Ref<PopupManager> self = this;
  const Ref<Popup> popup = current_;
  while (popup && popup == current_) {
    // The step is counted before it runs. If a POPUP_CLOSED listener calls clear() in step 1, the
    // nested close() does step 2 and the final one; the outer loop then ends, as current_ has
    // changed.
    switch (closingStep_++) {
      case 0:
        popupManagerLog->debug("Close popup, ", nameOf(*popup));
        background_->detach();
        popup->detach();
        break;
      case 1:
        announce(AppEvent::POPUP_CLOSED, *popup);
        break;
      case 2:
        popup->dispose();
        break;
      default:
        // Cleared before the event, so that a listener such as PopupController::playQueue() finds
        // nothing showing and can open the next popup.
        current_ = nullptr;
        if (!isPassing_) dispatch(PopupEvent(PopupEvent::ON_CLOSED));
        return;
    }
  }
}

bool PopupManager::visible() const {
  return container_.lock()->visible();
}

void PopupManager::setVisible(bool visible) {
  container_.lock()->setVisible(visible);
}

void PopupManager::dispose() {
  World::current().stage().unlisten(DisplayEvent::RESIZE, {this, &PopupManager::fit});
  // Dropped before close(): if a listener shows a popup meanwhile, put() finds no layer and
  // returns.
  container_ = nullptr;
  close();
}

void PopupManager::cover() {
  const DisplayPort& port = *DisplayPort::instance();
  // The background is kept from one popup to the next, and drawn again only when the page's box
  // has changed.
  if (background_->area() == port.portBox()) return;
  background_->setArea(port.portBox());
  StaticGUI::drawRect(background_->drawing(), port.shadeBox(), 0, 0.5);
}

void PopupManager::fit() {
  if (!current_) return;
  current_->fit();
  cover();
}

void PopupManager::backgroundClicked() {
  const Ref<Popup> popup = current_;
  if (popup && closeOnClickBackground_) popup->onClickBackground();
}

}  // namespace bg
