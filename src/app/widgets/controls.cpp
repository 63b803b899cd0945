/*
 * Finds children of a view's art by path, wraps them in widgets and records what has to be undone
 * later. Widgets go into parts_, listeners into subscriptions_ and delayed calls into calls_;
 * dispose() empties all three. Art can outlive its widgets and be wired again, so lookups see
 * through a widget to the art inside, and a child is taken out of its old widget before it gets a
 * new one.
 */
#include "app/widgets/controls.h"

#include "app/app.h"
#include "app/helpers/static_gui.h"
#include "app/helpers/utils.h"
#include "app/services/factory.h"
#include "runtime/inject/components.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

/// A child by name, also when a widget has taken its place.
Ref<DisplayObject> childOf(const Container& parent, std::string_view name) {
  for (const Ref<DisplayObject>& child : parent.children()) {
    // A widget bears its automation id as its name, so the name of the art inside is compared
    // first.
    const Ref<SpriteWrapper> widget = child.as<SpriteWrapper>();
    if (widget && widget->wrapped()->name() == name) return widget->wrapped();
    if (child->name() == name) return child;
  }
  return nullptr;
}

}  // namespace

void Controls::setArt(const Ref<Container>& art) {
  disposeParts();
  art_ = art;
}

Ref<DisplayObject> Controls::lookUp(std::string_view path) const {
  // For "score_panel/title_txt" the first round finds score_panel and makes it the parent, and the
  // second returns its child title_txt. A missing step, or one that is not a container, makes the
  // parent null and ends the search.
  for (Ref<Container> parent = art_; parent;) {
    const std::size_t slash = path.find('/');
    const Ref<DisplayObject> child = childOf(*parent, path.substr(0, slash));
    if (slash == path.npos) return child;
    parent = child.as<Container>();
    path.remove_prefix(slash + 1);
  }
  return nullptr;
}

Ref<SpriteWrapper> Controls::widgetOf(const Ref<DisplayObject>& child) {
  const Ref<SpriteWrapper> widget = child ? child->parent().as<SpriteWrapper>() : nullptr;
  // A wrapper can hold other children too, such as a button's hit area; only the wrapped art
  // itself counts.
  return widget && widget->wrapped() == child ? widget : nullptr;
}

void Controls::missing(std::string_view path) const {
  const Ref<Clip> clip = art_.as<Clip>();
  const std::string symbol = clip && !clip->symbolName().empty() ? clip->symbolName() : "The art";
  throw Error(symbol + " has no child " + std::string(path) + " of the expected kind");
}

/// Frees a child from the widget of an earlier showing.
template <class Class>
Ref<Class> Controls::unwrapped(std::string_view path) const {
  const Ref<Class> child = get<Class>(path);
  if (const Ref<SpriteWrapper> widget = widgetOf(child)) widget->unwrap();
  return child;
}

void Controls::show(std::string_view path, bool visible) const {
  const Ref<DisplayObject> child = get<DisplayObject>(path);
  child->setVisible(visible);
  // Either of the two being hidden would hide the art, so both are set.
  if (const Ref<SpriteWrapper> widget = widgetOf(child)) widget->setVisible(visible);
}

Ref<TextField> Controls::text(std::string_view path, const Text& text, double minSize) const {
  const Ref<TextField> field = get<TextField>(path);
  field->setText(text);
  StaticGUI::fitTextSize(field, minSize);
  return field;
}

Ref<TextField> Controls::cutText(std::string_view path, const Text& text) const {
  const Ref<TextField> field = get<TextField>(path);
  StaticGUI::setText(field, text);
  const Text shown = field->text();
  // If the field keeps "Anna Smith w" of "Anna Smith won", the next character is "o", so the cut
  // is inside a word and the text goes back to the space at 10: "Anna Smith".
  const bool isCutInWord = shown.size() < text.size() && text[shown.size()] != ' ';
  const auto space = shown.rfind(' ');
  // Going back must not shorten the first name: with "Anna" as the first name, a space at 4 or
  // later will do. Otherwise the cut stays inside the word.
  const bool isAfterName = space != shown.npos && space >= Utils::firstName(text).size();
  if (isCutInWord && isAfterName) field->setText(shown.substr(0, space));
  return field;
}

Ref<Button> Controls::button(std::string_view path, const Text& id, const Listener& onClick) {
  return button(unwrapped<Clip>(path), id, onClick);
}

Ref<Button> Controls::button(std::string_view path, const Text& id, const Text& label,
                             const Listener& onClick) {
  const Ref<Button> made = button(path, id, onClick);
  made->setLabel(label);
  return made;
}

Ref<Button> Controls::button(const Ref<Clip>& art, const Text& id, const Listener& onClick) {
  const Ref<Button> made = own(make<Button>(art, id));
  on(made, PointerEvent::CLICK, onClick);
  return made;
}

Ref<ToggleButton> Controls::toggle(std::string_view path, const Text& id, bool isOn,
                                   const Listener& onClick) {
  const Ref<ToggleButton> made = own(make<ToggleButton>(unwrapped<Clip>(path), id));
  made->toggle(isOn);
  on(made, PointerEvent::CLICK, onClick);
  return made;
}

Ref<Avatar> Controls::avatar(std::string_view path, double size, const Text& url) {
  return own(make<Avatar>(unwrapped<Container>(path), size, size, url));
}

void Controls::on(const Ref<EventDispatcher>& source, std::string_view type,
                  const Listener& listener) {
  // A listener that the source already has is neither added nor recorded, so wiring twice does not
  // call it twice, and dispose() leaves alone one that was registered elsewhere.
  if (source->hasListener(type, listener)) return;
  // Sources are held weakly, so entries of those that are gone are dropped here to keep the list
  // from growing.
  std::erase_if(subscriptions_, [](const Subscription& old) { return old.source.gone(); });
  source->listen(type, listener);
  subscriptions_.push_back({source, std::string(type), listener});
}

void Controls::onApp(std::string_view type, const Listener& listener) {
  on(App::bus(), type, listener);
}

void Controls::onService(std::string_view type, const Listener& listener) {
  on(service(), type, listener);
}

void Controls::onDispatcher(std::string_view type, const Listener& listener) {
  on(World::current().components().find<EventDispatcher>(), type, listener);
}

Pending Controls::later(double seconds, const Callback<>& call) {
  // Finished calls are dropped at each new one, so a view that keeps scheduling does not pile them
  // up.
  std::erase_if(calls_, [](const Pending& old) { return old.isOver(); });
  return calls_.emplace_back(callLater(seconds, call));
}

AnswerWait& Controls::answer() {
  if (!answer_) answer_ = make<AnswerWait>();
  return *answer_;
}

void Controls::disposeParts() {
  // The list is emptied before the first part is disposed, so a part that leads back here finds
  // nothing left to do, and a part added meanwhile does not disturb the loop.
  for (const Ref<IDisposable>& part : std::exchange(parts_, {})) part->dispose();
}

void Controls::dispose() {
  // Calls are canceled first, so that none is left to run on a view whose widgets are gone.
  for (const Pending& call : std::exchange(calls_, {})) call.cancel();
  if (answer_) answer_->end();
  for (const auto& [source, type, listener] : std::exchange(subscriptions_, {})) {
    // A source may have been destroyed before the view; its listeners went with it.
    if (const Ref<EventDispatcher> alive = source.lock()) alive->unlisten(type, listener);
  }
  disposeParts();
}

}  // namespace bg
