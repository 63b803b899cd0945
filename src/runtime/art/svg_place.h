#pragma once

#include "runtime/art/svg_file.h"
#include "runtime/display/geometry.h"
#include "runtime/display/picture_source.h"

#include <vector>

namespace bg {

/// The groups around a piece of a drawing, as far as they matter to the display object that it
/// becomes, or is a part of.
class SvgPlace {
 public:
  /// Within a group that is only a layer of the same object.
  SvgPlace inLayer(pugi::xml_node layer) const;
  /// Within a group that is an object of its own. That has its place and opacity; the colours that
  /// the groups around it give still hold.
  SvgPlace inObject(pugi::xml_node group) const;

  /// Where the layers put what is in them.
  const Matrix& matrix() const { return matrix_; }
  double alpha() const { return alpha_; }
  /// Whether nothing around it changes how it is drawn.
  bool plain() const;

 private:
  friend class SvgSheet;
  struct Group {
    pugi::xml_node node;
    bool moves;
    bool cuts;
  };
  static bool passesOn(const Group& group, std::string_view attribute);

  std::vector<Group> groups_;
  Matrix matrix_;
  double alpha_ = 1;
};

/// Collects neighbouring pieces of a drawing for one picture.
class SvgSheet {
 public:
  explicit SvgSheet(const SvgFile& file) : file_(file) {}

  bool empty() const { return !svg_.first_child(); }
  void add(pugi::xml_node piece, const SvgPlace& place);
  /// Adds it as it stands without a place of its own.
  void addUnmoved(pugi::xml_node piece, const SvgPlace& place);
  /// What was collected. The sheet is empty again.
  Ref<PictureSource> take(const Rect& view);

 private:
  void addDefinitions(pugi::xml_node user);

  const SvgFile& file_;
  pugi::xml_document svg_;
};

}  // namespace bg
