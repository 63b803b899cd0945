#pragma once

#include "runtime/core/text.h"

#include <map>

namespace bg {

class DisplayObject;
template <class>
class Ref;

/// The ten emoticon codes, such as ":-)", and the names of their pictures.
class EmoticonsMap final {
 public:
  using Map = std::map<Text, Text>;
  static constexpr int COUNT = 10;
  static constexpr std::size_t CODE_LENGTH = 3;

  /// Loads the pictures and fills both maps. Called once at start-up.
  static void init();
  /// Gives the picture name of each code.
  static const Map& getMap();
  /// Gives the code of each picture name.
  static const Map& getReveresedMap();

  /// The name of the picture with that number, from 1.
  static Text pictureName(int number);
  /// A new picture, centred on its point 0,0.
  static Ref<DisplayObject> newPicture(const Text& name);
};

}  // namespace bg
