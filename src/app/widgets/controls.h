#pragma once

#include "app/services/answer_wait.h"
#include "app/widgets/avatar.h"
#include "app/widgets/button.h"
#include "app/widgets/toggle_button.h"
#include "runtime/tween/delayed_call.h"

#include <string_view>
#include <vector>

namespace bg {

/// Wires the art of one view: its texts, widgets, listeners and delayed calls. `dispose()` undoes
/// all of it, so a view needs neither members for these nor a `dispose` of its own.
///
///     ui.text("title", I18n::getVar("Low on coins"));
///     ui.button("close_btn", "lowOnCoinsPopup.closeBtn", {this, &Popup::removeMyself});
///
/// Children are addressed by name, or by a path such as "score_panel/title_txt". A required child
/// that the art lacks is an Error that names the symbol and the child.
class Controls final {
 public:
  using Listener = EventDispatcher::Listener;

  explicit Controls(Ref<Container> art = nullptr) : art_(std::move(art)) {}
  Controls(const Controls&) = delete;
  Controls& operator=(const Controls&) = delete;

  const Ref<Container>& art() const { return art_; }
  /// Disposes the widgets of the previous art. Listeners and delayed calls stay.
  void setArt(const Ref<Container>& art);

  // Children. A child that was wired is also found as its widget: `ui.get<Button>("play_btn")`.

  template <class Class = Container>
  Ref<Class> get(std::string_view path) const {
    const Ref<Class> child = find<Class>(path);
    if (!child) missing(path);
    return child;
  }
  /// Null when the art has no such child.
  template <class Class = Container>
  Ref<Class> find(std::string_view path) const {
    const Ref<DisplayObject> child = lookUp(path);
    const Ref<Class> found = child.as<Class>();
    return found ? found : widgetOf(child).as<Class>();
  }
  bool has(std::string_view path) const { return lookUp(path) != nullptr; }
  /// Shows or hides a child, with its widget if it has one.
  void show(std::string_view path, bool visible = true) const;
  void hide(std::string_view path) const { show(path, false); }

  // Texts.

  /// Sets a text, and shrinks it until it fits or has reached `minSize`.
  Ref<TextField> text(std::string_view path, const Text& text, double minSize = 8) const;
  /// Sets a text, and cuts it from its end until it fits, if possible after a word.
  Ref<TextField> cutText(std::string_view path, const Text& text) const;

  // Widgets. `id` is the automation id, by which tests and the driver tap.

  Ref<Button> button(std::string_view path, const Text& id, const Listener& onClick);
  Ref<Button> button(std::string_view path, const Text& id, const Text& label,
                     const Listener& onClick);
  /// For art that is not a child of this view's symbol, such as `assets()->newResignBtn()`.
  Ref<Button> button(const Ref<Clip>& art, const Text& id, const Listener& onClick);
  Ref<ToggleButton> toggle(std::string_view path, const Text& id, bool isOn,
                           const Listener& onClick);
  /// `size` is the width and height of the picture.
  Ref<Avatar> avatar(std::string_view path, double size, const Text& url = "");
  /// Takes over any other disposable part of the view, such as a scroller or a panel.
  template <class Part>
  Ref<Part> own(Ref<Part> part) {
    parts_.push_back(part);
    return part;
  }

  // Listeners.

  void on(const Ref<EventDispatcher>& source, std::string_view type, const Listener& listener);
  /// On the app bus.
  void onApp(std::string_view type, const Listener& listener);
  /// On the game-server API.
  void onService(std::string_view type, const Listener& listener);
  /// On the dispatcher that the components share.
  void onDispatcher(std::string_view type, const Listener& listener);

  // Time.

  Pending later(double seconds, const Callback<>& call);
  /// The way out of a view that is locked until the server answers.
  AnswerWait& answer();

  /// Undoes all wiring. The art stays, and can be wired again.
  void dispose();

 private:
  struct Subscription {
    Weak<EventDispatcher> source;
    std::string type;
    Listener listener;
  };

  Ref<DisplayObject> lookUp(std::string_view path) const;
  static Ref<SpriteWrapper> widgetOf(const Ref<DisplayObject>& child);
  [[noreturn]] void missing(std::string_view path) const;
  template <class Class>
  Ref<Class> unwrapped(std::string_view path) const;
  void disposeParts();

  Ref<Container> art_;
  std::vector<Ref<IDisposable>> parts_;
  std::vector<Subscription> subscriptions_;
  std::vector<Pending> calls_;
  Ref<AnswerWait> answer_;  // made at its first use
};

}  // namespace bg
