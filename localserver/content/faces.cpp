/*
 * Draws a player's face as a PNG from nothing but its name, so a name gives the same face each
 * time while the drawings stay the same. The first letter chooses the list of portraits; the
 * number chooses the portrait and, by separate remainders, its colours. The colours become a style
 * sheet that is applied as the SVG portrait is drawn.
 */
#include "localserver/content/faces.h"

#include "localserver/content/pictures.h"
#include "localserver/local_server.h"

#include <charconv>
#include <span>

namespace bg::local {

namespace {

constexpr std::string_view FOLDER = "/client/faces/";

// Both lists need the same length, since serveFace takes the index from the size of this one and
// uses it for either.
constexpr const char* MEN[] = {"1", "6", "4"};
constexpr const char* WOMEN[] = {"2", "3", "5"};

/// The light and the dark end of a gradient. The lengths of the lists have no common divisor, so
/// that a face repeats late.
using Shades = std::pair<const char*, const char*>;
// With 3 portraits, 7 backgrounds, 5 clothes and 4 hair colours, a woman's face repeats after 420
// numbers.
constexpr Shades BACKGROUNDS[] = {
    {"#e7b68f", "#a17141"}, {"#99c4b6", "#45816f"}, {"#adb4da", "#5c6e99"}, {"#dac48f", "#928141"},
    {"#d39cad", "#895364"}, {"#8fbad3", "#3a7490"}, {"#b9cf94", "#66843f"}};
constexpr Shades CLOTHES[] = {{"#5486a3", "#23506b"},
                              {"#be5d5d", "#842c2c"},
                              {"#e7b65f", "#aa7c2d"},
                              {"#62926b", "#2f5c38"},
                              {"#8d6aa8", "#553670"}};
constexpr Shades HAIR[] = {
    {"#725446", "#30170c"}, {"#514641", "#150c08"}, {"#c99650", "#7a4f19"}, {"#a85f38", "#5c260d"}};

// The first rule colours all stops light; the second is more specific and turns every stop after
// another one dark.
std::string recolour(const std::string& gradient, std::span<const Shades> all, unsigned number) {
  const auto& [light, dark] = all[number % all.size()];
  return "#" + gradient + " stop { stop-color: " + light + " !important }" +  //
         "#" + gradient + " stop + stop { stop-color: " + dark + " !important }";
}

}  // namespace

void serveFace(const FileServer& files, const Ref<HttpExchange>& exchange,
               const std::string& name) {
  // The number stays 0 when no digits follow the letter, and parsing ends at ".png". "m7.png"
  // gives 7: portrait 7 % 3 = 1, which is "6", background 0, clothes 2 and hair 3.
  unsigned number = 0;
  if (!name.empty()) std::from_chars(name.data() + 1, name.data() + name.size(), number);
  const std::size_t which = number % std::size(MEN);
  const std::string portrait = name.starts_with('m') ? MEN[which] : WOMEN[which];
  const Bytes drawing = files.find("/players/" + portrait + ".vxf");
  if (!drawing) return exchange->answer(HttpBody::text("No such file"), 404);

  // Portrait "4" keeps the hair colours of its drawing.
  const bool isGrey = portrait == "4";
  const std::string colours = recolour("back", BACKGROUNDS, number) +
                              recolour("cloth", CLOTHES, number) +
                              (isGrey ? "" : recolour("hair", HAIR, number));
  exchange->answer({drawPng(drawing, {.styleSheet = colours}), "image/png"});
}

void addFaces(LocalServer& http) {
  http.add(FOLDER, {&http, [&http](const Ref<HttpExchange>& exchange) {
                      serveFace(http.files(), exchange, exchange->path().substr(FOLDER.size()));
                    }});
}

}  // namespace bg::local
