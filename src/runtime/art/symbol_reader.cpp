/*
 * Turns an SVG document into an `ArtSymbol`, a timeline whose children are made by stored
 * functions. `readSymbol` parses the file, weighs it and reads the root with a `GroupReader`;
 * groups that become objects get readers of their own. Elements that need no object gather in
 * `picture_` until a child, a frame range or the end of the group calls `finishPicture`, which
 * keeps the drawing order. Readers share the file, the weighing and the repeated groups through
 * `Shared`.
 */
#include "runtime/art/symbol_reader.h"

#include "runtime/art/frame_tracks.h"
#include "runtime/art/svg_numbers.h"
#include "runtime/art/svg_picture.h"
#include "runtime/art/svg_text.h"
#include "runtime/art/svg_weighing.h"
#include "runtime/core/error.h"
#include "runtime/display/picture.h"
#include "runtime/network/url.h"
#include "runtime/storage/art_folder.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <utility>
#include <vector>

namespace bg {

namespace {

using Child = ArtSymbol::Parts::Child;

// Spans -LIMIT to LIMIT on both axes. Nested groups use it as their view, so that they are not
// cropped to the viewBox of the file.
constexpr Rect everywhere{-SvgNumbers::LIMIT, -SvgNumbers::LIMIT, 2 * SvgNumbers::LIMIT,
                          2 * SvgNumbers::LIMIT};

bool has(pugi::xml_node element, const char* attribute, std::string_view value) {
  return element.attribute(attribute).value() == value;
}

bool isKind(pugi::xml_node element, std::string_view kind) {
  return element.name() == kind;
}

bool isDefinition(pugi::xml_node element) {
  return isKind(element, "defs") || isKind(element, "clipPath") ||
         isKind(element, "linearGradient") || isKind(element, "radialGradient");
}

// Looks at direct children only. A group with frames needs its own timeline, so `readElement` does
// not dissolve it into layers.
bool holdsFrames(pugi::xml_node group) {
  const auto children = group.children();
  return std::any_of(children.begin(), children.end(),
                     [](pugi::xml_node child) { return child.attribute("data-frames"); });
}

/// The sound that starts with a group, or "". Downloaded art can name only the game's own sounds.
Text soundOf(pugi::xml_node group) {
  const Text name = group.attribute("data-sound").value();
  if (name.empty()) return name;
  std::error_code none;
  // With the error code, a failed lookup counts as a missing file. The throwing overload would
  // raise an exception that `readSymbol` does not catch.
  if (name.find('/') != Text::npos || !std::filesystem::exists(soundFile(name), none)) {
    throw Error("names no sound of the game: " + name);
  }
  return name;
}

Rect boxOf(pugi::xml_node element) {
  return {numberOf(element, "x"), numberOf(element, "y"), numberOf(element, "width"),
          numberOf(element, "height")};
}

Matrix matrixOf(pugi::xml_node element) {
  const Matrix matrix = readTransform(element.attribute("transform").value());
  if (!isKind(element, "use")) return matrix;
  // The offset comes after the transform, so it is scaled with it: `x="10"` under `scale(2)` moves
  // by 20.
  return matrix * Matrix::of({numberOf(element, "x"), numberOf(element, "y")});
}

/// Decomposes a matrix into position, scale and the smallest rotation.
Pose poseOf(const Matrix& matrix, double alpha) {
  constexpr double slack = 1e-3;
  const double width = std::hypot(matrix.a, matrix.b);
  const double height = std::hypot(matrix.c, matrix.d);
  // The dot product of the two axes is zero while they are perpendicular. A pose has no skew, so
  // anything else is refused, with a tolerance that grows with the scale.
  if (std::abs(matrix.a * matrix.c + matrix.b * matrix.d) > slack * std::max(1.0, width * height)) {
    throw Error("skews a child: skew what is in it");
  }
  // A negative determinant means that one axis is flipped.
  const bool mirrored = matrix.a * matrix.d < matrix.b * matrix.c;
  double rotation = std::atan2(matrix.b, matrix.a) * 180 / std::numbers::pi;
  if (!mirrored) return {matrix.tx, matrix.ty, width, height, rotation, alpha};
  if (std::abs(rotation) <= 90) return {matrix.tx, matrix.ty, width, -height, rotation, alpha};
  // A flip of y with a large rotation equals a flip of x with a rotation 180 degrees away. For a =
  // -1 and d = 1 the angle is 180, which becomes 0 with a width of -1.
  rotation -= std::copysign(180, rotation);
  return {matrix.tx, matrix.ty, -width, height, rotation, alpha};
}

/// The matrix that fits a drawing's viewBox into a box, as an `image` does.
Matrix fit(const Rect& view, const Rect& box, bool stretch) {
  // Without an area there is no scale to compute, and dividing by a zero size would spoil the
  // matrix. The drawing is only moved.
  if (view.empty() || box.empty()) return Matrix::of(Point{box.x, box.y} - Point{view.x, view.y});
  double scaleX = box.width / view.width;
  double scaleY = box.height / view.height;
  // The smaller scale makes the whole drawing fit, and the rest becomes margin: a view of 100 by
  // 50 in a box of 200 by 200 is doubled to 200 by 100, with 50 free above and below.
  if (!stretch) scaleX = scaleY = std::min(scaleX, scaleY);
  const Point middle{view.centre().x * scaleX, view.centre().y * scaleY};
  return Matrix::of(box.centre() - middle, scaleX, scaleY);
}

/// State shared by all groups of a file.
struct Shared {
  Ref<SvgFile> file;
  // Shared so that outlines measured for the whole file are reused when its pieces are weighed.
  SvgWeighing weighing;
  const OpenBeside& open;
  std::map<pugi::xml_node, Ref<ArtSymbol>> repeated;
};

/// Reads a group that becomes a display object: the whole drawing, or a named group in it.
class GroupReader {
 public:
  GroupReader(Shared& shared, const Rect& view) : shared_(shared) { parts_.view = view; }

  /// A `use` of a `use` is read as a group that holds the inner one.
  Ref<ArtSymbol> read(pugi::xml_node group, const SvgPlace& around) {
    const SvgPlace place = around.inObject(group);
    if (isKind(group, "use")) {
      readElement(shared_.file->usedBy(group), place);
    } else {
      readLayer(group, place);
    }
    // The last picture has to reach the tracks before they are finished.
    finishPicture();
    tracks_.finish(parts_);
    parts_.timeline->view = parts_.view;
    // The presence of `data-play` is enough to set `plays`, whatever its value. The value "once"
    // also clears `loops`.
    parts_.plays = !!group.attribute("data-play");
    parts_.timeline->loops = !has(group, "data-play", "once");
    parts_.timeline->sounds = std::move(sounds_);
    // Moves the parts away, so a reader serves for one `read` only.
    return make<ArtSymbol>(std::move(parts_));
  }

 private:
  void readLayer(pugi::xml_node layer, const SvgPlace& place) {
    for (const pugi::xml_node element : layer.children()) {
      if (isDefinition(element)) continue;
      if (element.attribute("data-frames")) {
        readFrames(element, place);
      } else {
        readElement(element, place);
      }
    }
  }

  void readFrames(pugi::xml_node group, const SvgPlace& place) {
    SvgNumbers numbers(group.attribute("data-frames").value());
    const auto first = static_cast<std::int32_t>(numbers.next());
    // A range is written like "3-7", whose second number parses as -7, hence the sign. A lone "5"
    // means the frame range 5 to 5.
    const auto last = numbers.more() ? static_cast<std::int32_t>(-numbers.next()) : first;
    if (first < 1 || last < first) throw Error("has frames that are none");
    if (const Text sound = soundOf(group); !sound.empty()) sounds_.push_back({first, last, sound});
    // Shapes read so far lie outside the range, so they must become a picture before it begins.
    // Likewise the shapes of the range are finished before it ends.
    finishPicture();
    tracks_.begin(first, last, has(group, "data-tween", "true"),
                  group.attribute("data-label").value());
    if (group.attribute("data-name")) {
      readChild(group, place);
    } else {
      readLayer(group, place.inLayer(group));
    }
    finishPicture();
    tracks_.end();
  }

  void readElement(pugi::xml_node element, const SvgPlace& place) {
    // Comes before the `display` check, so a hidden named child still exists and code can find it.
    if (element.attribute("data-name")) return readChild(element, place);
    if (has(element, "display", "none")) return;
    if (has(element, "data-area", "true")) {
      parts_.area = place.matrix() * matrixOf(element) * boxOf(element);
    } else if (!standsAlone(element)) {
      // Neighbouring plain shapes are collected here and drawn as one picture.
      picture_.push_back({element, place});
    } else if (isKind(element, "g") && holdsChildren(element) && !holdsFrames(element)) {
      // The children become separate objects and the group itself disappears, so nothing would be
      // left to carry its clip path.
      refuseClip(element);
      readLayer(element, place.inLayer(element));
    } else {
      readChild(element, place);
    }
  }

  /// The library draws no texts and instances, and would draw a faded shape on a layer that it cuts
  /// off.
  void refuseUnrepeatable(pugi::xml_node use) const {
    const auto isObject = [](pugi::xml_node node) {
      return isKind(node, "text") || isKind(node, "image");
    };
    // Follows a chain of `use`s to its end. There is one, since `readSymbol` has weighed the file
    // first and a `use` that leads to itself is refused there.
    for (pugi::xml_node used = use; isKind(used, "use");) {
      used = shared_.file->usedBy(used);
      if (isObject(used) || used.find_node(isObject)) {
        throw Error("clones a text or an image: make it a copy");
      }
      if (numberOf(used, "opacity", 1) < 1) {
        throw Error("repeats a shape with an opacity: give the opacity to the use");
      }
    }
  }

  /// Whether an element needs an object of its own, apart from its neighbours' picture.
  bool standsAlone(pugi::xml_node element) const {
    // Calls `holdsChildren`, which calls this again for the content, so one text deep inside makes
    // every group around it stand alone.
    return element.attribute("data-name") || element.attribute("data-frames") ||
           isKind(element, "text") || isKind(element, "image") ||
           has(element, "data-area", "true") || numberOf(element, "opacity", 1) < 1 ||
           holdsChildren(element);
  }

  bool holdsChildren(pugi::xml_node element) const {
    if (isKind(element, "use")) {
      const pugi::xml_node used = shared_.file->usedBy(element);
      return used && standsAlone(used);
    }
    const auto children = element.children();
    return std::any_of(children.begin(), children.end(), [this](pugi::xml_node child) {
      return !isDefinition(child) && standsAlone(child);
    });
  }

  /// Whether it is a `use` of a `use` with children. A clipped one is drawn as a single picture,
  /// since objects cannot be clipped.
  bool holdsClone(pugi::xml_node use) const {
    const pugi::xml_node used = shared_.file->usedBy(use);
    return isKind(used, "use") && holdsChildren(used) && !use.attribute("clip-path");
  }

  /// Texts and instances cannot be clipped, and would show whole.
  static void refuseClip(pugi::xml_node element) {
    if (element.attribute("clip-path")) {
      throw Error("clips a child: clip what is in it, or crop the picture itself");
    }
  }

  void readChild(pugi::xml_node element, const SvgPlace& place) {
    // Shapes read before this child must be added before it, or they would change places in the
    // drawing order.
    finishPicture();
    // `display="none"` makes the child invisible but still creates it. An element with
    // `data-frames` stays visible regardless.
    Child child{.name = element.attribute("data-name").value(),
                .visible = !has(element, "display", "none") || element.attribute("data-frames")};
    FrameTracks::Looks looks;
    Matrix matrix = place.matrix() * matrixOf(element);
    double alpha = place.alpha() * numberOf(element, "opacity", 1);

    if (isKind(element, "text")) {
      refuseClip(element);
      const SvgText text(element);
      // The lambdas hold copies of the text, since they run after this reader is gone.
      child.create = [text] { return text.create(); };
      looks.colours = text.colours();
      looks.dress = [text](DisplayObject& field) { text.colour(dynamic_cast<TextField&>(field)); };
      // Moves the origin from the SVG anchor on the baseline to the upper left corner of the
      // field.
      matrix = matrix * Matrix::of(text.corner());
    } else if (isKind(element, "image")) {
      refuseClip(element);
      const Ref<ArtSymbol> symbol =
          shared_.open(decodeUrlPart(element.attribute("xlink:href").value()));
      matrix =
          matrix * fit(symbol->view(), boxOf(element), has(element, "preserveAspectRatio", "none"));
      child.create = creatorOf(symbol, element);
    } else if (has(element, "data-area", "true")) {
      child.create = [area = boxOf(element)] { return createArea(area); };
    } else if (isKind(element, "g") || holdsClone(element)) {
      // The group's transform and opacity go into the pose below, and `read` leaves them out
      // through `inObject`.
      child.create = creatorOf(GroupReader(shared_, everywhere).read(element, place), element);
    } else if (const pugi::xml_node used = shared_.file->usedBy(element); isKind(used, "g")) {
      refuseClip(element);
      // The shared symbol leaves out the transform and opacity of the used group, so they are
      // added to the pose here. An opacity of 0.5 on both the `use` and the group gives 0.25.
      matrix = matrix * matrixOf(used);
      alpha *= numberOf(used, "opacity", 1);
      child.create = creatorOf(readRepeated(element, used, place), element);
    } else {
      refuseUnrepeatable(element);
      // The `false` keeps the element's own transform out of the picture. The pose already has it,
      // and it would apply twice.
      child.create = creatorOf({{element, place.inObject({}), false}}, everywhere);
    }
    // Computed last, since the branches above extend the matrix and the opacity.
    looks.pose = poseOf(matrix, alpha);
    tracks_.add(std::move(child), std::move(looks));
  }

  /// A group that is used several times is read once, unless a `use` gives it colours.
  Ref<ArtSymbol> readRepeated(pugi::xml_node use, pugi::xml_node group, const SvgPlace& place) {
    const SvgPlace around = place.inObject(use);
    // Remaining groups mean that the content inherits something from around the `use`, so the
    // result cannot be shared.
    if (!around.groups().empty()) return GroupReader(shared_, everywhere).read(group, around);
    Ref<ArtSymbol>& symbol = shared_.repeated[group];
    // Read with an empty place, so the symbol does not depend on which `use` came first. The
    // reference stays valid while nested readers insert more groups, since a `std::map` does not
    // move its entries.
    if (!symbol) symbol = GroupReader(shared_, everywhere).read(group, {});
    return symbol;
  }

  void finishPicture() {
    if (picture_.empty()) return;
    // The exchange empties the list for the next picture. The pieces keep their own places, so the
    // child gets a default pose.
    tracks_.add({.create = creatorOf(std::exchange(picture_, {}), parts_.view)}, {});
  }

  std::function<Ref<DisplayObject>()> creatorOf(std::vector<SvgPiece> pieces, const Rect& view) {
    // Also checks the limits for this picture alone. It must run before `pieces` is moved from in
    // the next line.
    const Rect reach = shared_.weighing.reachOf(pieces).common(view);
    // Made once and shared by all objects that the returned function creates.
    const auto picture = make<SvgPicture>(shared_.file, std::move(pieces), reach);
    return [picture] { return make<Picture>(picture); };
  }

  static std::function<Ref<DisplayObject>()> creatorOf(const Ref<ArtSymbol>& symbol,
                                                       pugi::xml_node instance) {
    const Text text = instance.attribute("data-text").value();
    return [symbol, text] {
      Ref<Clip> clip = symbol->create();
      // The `data-text` of an instance replaces the text of its child named `label`. Without
      // either, the symbol's own text stays.
      const Ref<TextField> label = clip->child<TextField>("label");
      if (label && !text.empty()) label->setText(text);
      return clip;
    };
  }

  static Ref<DisplayObject> createArea(const Rect& area) {
    auto container = make<Container>();
    container->setArea(area);
    return container;
  }

  Shared& shared_;
  ArtSymbol::Parts parts_;
  FrameTracks tracks_;
  std::vector<Timeline::Sound> sounds_;
  std::vector<SvgPiece> picture_;  // adjacent pieces that are drawn as one picture
};

Rect readView(pugi::xml_node root) {
  SvgNumbers numbers(root.attribute("viewBox").value());
  if (!numbers.more()) throw Error("has no viewBox");
  Rect view;
  for (double* each : {&view.x, &view.y, &view.width, &view.height}) *each = numbers.next();
  return view;
}

}  // namespace

Ref<ArtSymbol> readSymbol(const Bytes& bytes, std::string_view name, const OpenBeside& open) {
  try {
    const auto file = make<SvgFile>(bytes);
    // Building the weighing walks the whole file and throws at a limit. It has to precede the
    // reader, whose own recursion has no depth limit.
    Shared shared{file, SvgWeighing(*file), open};
    return GroupReader(shared, readView(file->root())).read(file->root(), {});
  } catch (const Error& error) {
    // An Error from opening an `image` passes here as well, and gets this file's name in front.
    throw Error(std::string(name) + ": " + error.message());
  }
}

}  // namespace bg
