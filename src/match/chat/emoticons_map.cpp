/*
 * Links each emoticon code to a picture name, and each picture name to its code and its drawing.
 * init() fills these lookups from one numbered list, so it has to run before a code is looked up
 * or a picture is made.
 */
#include "match/chat/emoticons_map.h"

#include "runtime/art/art.h"
#include "runtime/core/per_world.h"

#include <array>

namespace bg {

namespace {

/// The codes, in the order of their pictures' numbers.
constexpr std::array<const char*, EmoticonsMap::COUNT> CODES{":-)", ":-|", ":'(", ":-P", ":-/",
                                                             "B-)", "x-(", ";-)", ":-o", ":-("};

struct Maps {
  EmoticonsMap::Map pictureOfCode;
  EmoticonsMap::Map codeOfPicture;
  EmoticonsMap::Map symbolOfPicture;
};
const PerWorld<Maps> maps;

}  // namespace

void EmoticonsMap::init() {
  int number = 0;
  for (const char* code : CODES) {
    // The first code, ":-)", gets the picture name "Emoticon1FLA" and the drawing "emoticon_1".
    const Text picture = pictureName(++number);
    maps->pictureOfCode[code] = picture;
    maps->codeOfPicture[picture] = code;
    maps->symbolOfPicture[picture] = "emoticon_" + std::to_string(number);
    // Has to follow the line above, since newPicture() looks the drawing up there.
    newPicture(picture);  // reads the drawing now, not in the middle of a match
  }
}

const EmoticonsMap::Map& EmoticonsMap::getMap() {
  return maps->pictureOfCode;
}

const EmoticonsMap::Map& EmoticonsMap::getReveresedMap() {
  return maps->codeOfPicture;
}

Text EmoticonsMap::pictureName(int number) {
  return "Emoticon" + std::to_string(number) + "FLA";
}

Ref<DisplayObject> EmoticonsMap::newPicture(const Text& name) {
  // `at` throws for a name that init() has not entered.
  const Ref<Clip> picture = Art::create(maps->symbolOfPicture.at(name));
  picture->setName(name);
  return picture;
}

}  // namespace bg
