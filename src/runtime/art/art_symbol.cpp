/*
 * Turns parsed drawings into clips: each instance gets new children, in the order of the parts,
 * while all instances share one timeline.
 */
#include "runtime/art/art_symbol.h"

#include "runtime/art/symbol_reader.h"

namespace bg {

Ref<ArtSymbol> ArtSymbol::read(const Bytes& file, std::string_view name) {
  return readSymbol(file, name, [](std::string_view) -> Ref<ArtSymbol> {
    throw Error("refers to something outside of itself");
  });
}

Ref<Clip> ArtSymbol::create() const {
  std::vector<Ref<DisplayObject>> children;
  children.reserve(parts_.children.size());
  for (const Parts::Child& child : parts_.children) {
    children.push_back(child.create());
    children.back()->setName(child.name);
    children.back()->setVisible(child.visible);
  }
  // As the timeline is shared, setName on the symbol also reaches clips created before.
  auto clip = make<Clip>(parts_.timeline, std::move(children));
  clip->setArea(parts_.area);
  if (parts_.plays) clip->play();
  return clip;
}

}  // namespace bg
