#pragma once

#include "popups/popup.h"
#include "runtime/inject/inject.h"

namespace bg {

class TournamentsController;

/// The base of the tournament popups. Their art is drawn at double size. Those with a mediator make
/// their buttons in `postConstruct`, which runs before the mediator gets them.
class TournamentPopup : public Popup, public Injected {
 public:
  static constexpr double ART_SCALE = 0.5;

 protected:
  explicit TournamentPopup(const Ref<Container>& art) : Popup(art) {
    if (art) art->setScale(ART_SCALE);
  }

  /// A button whose taps are left to the mediator.
  void addButton(std::string_view name, const Text& id) {
    ui.own(make<Button>(ui.get<Clip>(name), id));
  }

  Inject<TournamentsController> tournaments;
};

/// Serves each popup of one class while it is on the display, wherever it is shown.
template <class Served>
class TournamentPopupMediator : public Object, public Injected {
 public:
  void postConstruct() override {
    using Self = TournamentPopupMediator;
    World::current().components().mediate(this, &Self::added, &Self::removed);
  }

 protected:
  virtual void bind() = 0;
  void onTap(const Ref<Button>& button, const Controls::Listener& listener) {
    bindings.on(button, PointerEvent::CLICK, listener);
  }

  Ref<Served> popup;  ///< the one that was added last
  Controls bindings;  ///< undone when it is removed

 private:
  void added(Served& view) {
    bindings.dispose();
    popup = &view;
    bind();
  }
  void removed(Served& view) {
    if (popup != &view) return;
    bindings.dispose();
    popup = nullptr;
  }
};

}  // namespace bg
