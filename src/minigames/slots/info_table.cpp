/*
 * Fills the paytable from the slots configuration: each symbol's picture takes the place of a
 * placeholder in the art, and its type decides which texts are set. Regular symbols get their pays
 * for three and for two, while the wild and the scatter get a title and a description. The
 * placeholders are removed on the way, so the page can be filled only once.
 */
#include "minigames/slots/info_table.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/widgets/controls.h"
#include "runtime/data/letter_case.h"

#include <algorithm>
#include <array>
#include <string>

namespace bg::Slots {

namespace {

constexpr std::array PLACES{"symbol_1_pic", "symbol_2_pic", "symbol_3_pic", "symbol_4_pic",
                            "symbol_5_pic", "symbol_6_pic", "wildPic",      "scatterPic"};
// The first six places have fields for pays; the last two are for the wild and the scatter.
constexpr std::size_t REGULAR_PLACES = 6;

void replace(const Ref<DisplayObject>& place, const Ref<DisplayObject>& picture) {
  const Point middle = place->bounds().centre();
  // The picture is centred across, but sits a little low: one 100 high starts 45 above the middle
  // and ends 55 below it.
  picture->moveTo(middle.x - picture->width() / 2, middle.y - 0.45 * picture->height());
  place->parent()->add(picture);
  place->detach();
}

void showPays(const Controls& fields, std::size_t position, const SymbolRecord& symbol) {
  const std::string x3 = "symbol_" + std::to_string(position + 1) + "_x3";
  const std::string x2 = "symbol_" + std::to_string(position + 1) + "_x2";
  for (const char* suffix : {"", "_pays"}) {
    fields.show(x3 + suffix, symbol.x3 > 0);
    fields.show(x2 + suffix, symbol.x2 > 0);
    // A symbol that pays nothing for three has its x3 fields hidden, so its x2 fields move up into
    // their row.
    if (symbol.x3 > 0) continue;
    fields.get<TextField>(x2 + suffix)->setY(fields.get<TextField>(x3 + suffix)->y());
  }
  fields.text(x3 + "_pays", StaticGUI::commaNum(symbol.x3));
  fields.text(x2 + "_pays", StaticGUI::commaNum(symbol.x2));
}

}  // namespace

void InfoTable::setInfo(const Ref<Container>& paytable, const SlotsConfig& config,
                        const std::vector<Symbol>& symbols) {
  const Controls page(paytable);
  const Controls fields(page.get("textFields"));
  // The shorter list sets the end, so symbols beyond the eight places are left out.
  for (std::size_t i = 0; i < std::min(config.slots.size(), PLACES.size()); ++i) {
    const SymbolRecord& symbol = config.slots[i];
    // Ids count from 1 and the vector from 0, so id 3 takes symbols[2]; at() throws for an id
    // outside the list.
    replace(page.get<DisplayObject>(PLACES[i]),
            symbols.at(static_cast<std::size_t>(symbol.id - 1)).mc());
    if (symbol.type == SymbolRecord::REGULAR && i < REGULAR_PLACES) {
      showPays(fields, i, symbol);
    } else if (symbol.type == SymbolRecord::WILD) {
      fields.text("wild_txt", upperCase(I18n::getVar("Wild")));
      fields.text("wildDescr_txt", I18n::getVar("Substitute any regular symbol"));
    } else if (symbol.type == SymbolRecord::SCATTER) {
      fields.text("scatter_txt", upperCase(I18n::getVar("Scatter")));
      fields.text("scatterDescr_txt",
                  I18n::getVar("One scatter on each reel triggers $freeSpins$ free spins",
                               {{"freeSpins", config.scatters}}));
    }
  }
}

}  // namespace bg::Slots
