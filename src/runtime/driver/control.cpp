/*
 * Finds display objects by a path of names, texts or classes, and works out where a tap would
 * reach them. Search first collects the visible matches from the stage downwards. It then probes
 * points of each match by asking the stage which object lies there, and checks that this target
 * belongs to the match and listens for taps. Failures come back as a message in Control, or as an
 * Error from placeOf(). Matches add up in found_, so each query uses a new Search.
 */
#include "runtime/driver/control.h"

#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>
#include <vector>

namespace bg {

namespace {

using Shown = Ref<DisplayObject>;

// Objects other than text fields give a null text, which list() tells apart from the empty text of
// a field.
Text shownText(const DisplayObject& object) {
  const auto* field = dynamic_cast<const TextField*>(&object);
  return field == nullptr ? Text() : field->text();
}

/// Compares the name, the text and the class. Demangling is slow, so the mangled name goes first.
bool isCalled(const DisplayObject& object, const std::string& name) {
  if (object.name() == name || shownText(object) == name) return true;
  const std::type_info& type = typeid(object);
  return std::string_view(type.name()).find(name) != std::string_view::npos &&
         classNameOf(type) == name;
}

/// The path by which messages name an object.
std::string describe(const Shown& object) {
  std::string path = object->name();
  if (path.empty()) path = shownText(*object);
  if (path.empty()) path = classNameOf(typeid(*object));
  // Unnamed parents are left out. A field showing "Play" in an unnamed container inside "menu"
  // becomes "menu/Play", which collect() can follow, since it lets levels be skipped.
  for (Ref<Container> up = object->parent(); up; up = up->parent()) {
    if (!up->name().empty()) path = up->name() + "/" + path;
  }
  return path;
}

class Search {
 public:
  explicit Search(Stage& stage) : stage_(stage) {}

  bool shows(const Text& path) {
    // The whole path is tried as one name first, so that a text containing a slash can be found.
    // Only if that fails is it split into levels.
    collect(&stage_, {path}, 0);
    if (found_.empty()) collect(&stage_, split(path), 0);
    return !found_.empty();
  }

  Control find(const Text& path) {
    if (path.empty()) return {{}, "a name is missing"};
    if (!shows(path)) return {{}, "nothing that shows is called " + path};
    std::optional<Reached> only;
    for (const Shown& object : found_) {
      const std::optional<Reached> reached = reach(object);
      // Matches that lead to the same target count as one, such as a button and the label inside
      // it. Matches out of reach are passed over, so they do not make a name ambiguous.
      if (!reached || (only && only->target == reached->target)) continue;
      if (only) {
        return {
            {},
            "two are called " + path + ": " + describe(only->object) + " and " + describe(object)};
      }
      only = reached;
    }
    if (only) return {only->place, ""};
    return {{}, describe(found_.front()) + " cannot be tapped: " + obstacle(found_.front())};
  }

  // Takes the first match whose middle is on the screen, even if something covers it or it ignores
  // taps.
  Point firstPlace(const Text& path) {
    shows(path);
    for (const Shown& object : found_) {
      const Point middle = object->boundsIn(stage_).centre();
      if (screen().contains(middle)) return middle;
    }
    throw Error("nothing on the screen is called " + path);
  }

 private:
  /// The point and the target at which a tap reaches an object.
  struct Reached {
    Shown object;
    Shown target;
    Point place;
  };

  static std::vector<std::string> split(const Text& path) {
    std::vector<std::string> names;
    std::istringstream rest(path);
    for (std::string name; std::getline(rest, name, '/');) names.push_back(name);
    return names;
  }

  // Counts in known how many leading names the ancestors have matched. It is passed by value, so a
  // match in one branch does not affect its siblings. Names need not be direct children: "menu/ok"
  // finds an "ok" at any depth below "menu".
  void collect(const Shown& object, const std::vector<std::string>& names, std::size_t known) {
    if (!object->visible()) return;
    const std::string& name = names[known];
    if (isCalled(*object, name)) {
      if (known + 1 == names.size()) {
        // The search goes on below a match with the same last name, so nested objects of that name
        // are found too.
        found_.push_back(object);
      } else {
        ++known;
      }
    }
    const auto container = object.as<Container>();
    if (!container) return;
    for (const Shown& child : container->children()) collect(child, names, known);
  }

  /// Tries the middle first, then other points: a control may be irregular or partly covered.
  std::optional<Reached> reach(const Shown& object) const {
    const Shown receiver = receiverOf(object);
    // Clipping to the screen first makes the points fall on the visible part of an object that is
    // partly outside.
    const Rect box = object->boundsIn(stage_).common(screen());
    if (box.empty()) return std::nullopt;
    // A box of 100 by 40 at 0,0 is probed at 50,20, then 25,20 and 75,20, and so on, with at most
    // 25 points in all.
    for (const double down : {0.5, 0.25, 0.75, 0.1, 0.9}) {
      for (const double along : {0.5, 0.25, 0.75, 0.1, 0.9}) {
        const Point place{box.x + along * box.width, box.y + down * box.height};
        const Shown target = stage_.objectAt(place);
        if (isIn(target, receiver) && takesTaps(target)) return Reached{object, target, place};
      }
    }
    return std::nullopt;
  }

  // Explains a failed reach() by looking at the middle of the whole, unclipped box.
  std::string obstacle(const Shown& object) const {
    const Point middle = object->boundsIn(stage_).centre();
    if (!screen().contains(middle)) return "it is off the screen";
    const Shown target = stage_.objectAt(middle);
    for (Shown up = target; up; up = up->parent()) {
      if (!up->takesTaps()) return describe(up) + " is disabled";
    }
    return describe(target) + " takes the tap";
  }

  Rect screen() const { return {0, 0, stage_.stageWidth(), stage_.stageHeight()}; }

  /// Shapes, and the children of a container with childrenEnabled() off, are tapped through their
  /// container.
  static Shown receiverOf(const Shown& object) {
    const bool itself =
        object.is<Container>() || (object.is<TextField>() && object->pointerEnabled());
    Shown receiver = itself ? object : Shown(object->parent());
    for (Ref<Container> up = object->parent(); up; up = up->parent()) {
      // The loop runs on to the top, so the outermost container with its children disabled wins.
      if (!up->childrenEnabled()) receiver = up;
    }
    return receiver;
  }

  static bool isIn(const Shown& object, const Shown& outer) {
    const auto container = outer.as<Container>();
    return object == outer || (container && container->contains(object));
  }

  bool takesTaps(const Shown& target) const {
    bool isHeard = false;
    // One object that refuses taps rules out the target, while a listener on the target or any
    // parent below the stage is enough. Listeners on the stage itself do not count, or every point
    // would seem tappable.
    for (Shown up = target; up && up != &stage_; up = up->parent()) {
      if (!up->takesTaps()) return false;
      for (const char* type : {PointerEvent::CLICK, PointerEvent::DOWN, PointerEvent::UP}) {
        isHeard = isHeard || up->hasListeners(type);
      }
    }
    return isHeard;
  }

  Stage& stage_;
  std::vector<Shown> found_;
};

void list(const Shown& object, Stage& stage, const std::string& indent, std::ostream& out) {
  // Hidden objects are left out together with all they contain.
  if (!object->visible()) return;
  out << indent << classNameOf(typeid(*object));
  if (!object->name().empty()) out << ' ' << object->name();
  if (const Text text = shownText(*object); !text.isNull()) out << ' ' << std::quoted(text);
  const Rect box = object->boundsIn(stage);
  // Positions are relative to the stage, not the parent. A box at 10.4,19.6 is listed as 10,20.
  out << ' ' << std::round(box.x) << ',' << std::round(box.y) << ' ' << std::round(box.width) << 'x'
      << std::round(box.height) << '\n';
  const auto container = object.as<Container>();
  if (!container) return;
  for (const Shown& child : container->children()) list(child, stage, indent + "  ", out);
}

}  // namespace

Control findControl(Stage& stage, const Text& path) {
  return Search(stage).find(path);
}

Point placeOf(Stage& stage, const Text& path) {
  return Search(stage).firstPlace(path);
}

bool isShown(Stage& stage, const Text& path) {
  return Search(stage).shows(path);
}

std::string listTree(Stage& stage) {
  std::ostringstream out;
  for (const Shown& child : stage.children()) list(child, stage, "", out);
  return out.str();
}

}  // namespace bg
