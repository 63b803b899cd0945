/*
 * Builds one page of live widgets on a large panel, and a page number above 2 leaves the panel
 * empty. The constructor first registers the reworded texts with I18n, then calls the builder of
 * the chosen page. The builders mostly create art with `put`, which also adds it to the page, and
 * wrap a widget around the returned clip. Widgets that a click must reach later are kept in
 * `tabs_`, `counter_` and `dice_`; their handlers are attached only on the page that fills them.
 */
#include "gallery/showroom.h"

#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/widgets/avatar.h"
#include "app/widgets/button.h"
#include "app/widgets/h_scroller.h"
#include "app/widgets/image.h"
#include "app/widgets/scroller.h"
#include "app/widgets/switch_button.h"
#include "app/widgets/toggle_button.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "popups/game_score_panel.h"
#include "runtime/art/art.h"
#include "runtime/display/drawing.h"
#include "runtime/formats/json.h"

namespace bg {

namespace {

Text faceUrl(int number) {
  return AppSettings->ROOT_URL + "/players/" + std::to_string(number) + ".vxf";
}

/// Places a symbol at a position and size.
Ref<Clip> put(Container& where, std::string_view symbol, Point point, double scale = 1.5) {
  const Ref<Clip> art = Art::create(symbol);
  art->setScale(scale);
  art->moveTo(point);
  where.add(art);
  return art;
}

Ref<Avatar> player(const Ref<Clip>& frame, double size, int number) {
  return make<Avatar>(frame, size, size, faceUrl(number));
}

/// The art of a list: a viewport of that size, with its track beside or below it.
Ref<Container> window(Container& where, const Rect& box, bool isRow) {
  const auto art = make<Container>();
  art->moveTo(box.x, box.y);
  // The background reaches 8 beyond the viewport on each side, while the mask has exactly the size
  // of the box.
  art->drawing()->fill(0x5A2C04, 0.25).roundRect({-8, -8, box.width + 16, box.height + 16}, 24);
  const auto mask = make<Container>();
  mask->setName("_mask");
  mask->setArea(Rect{0, 0, box.width, box.height});
  art->add(mask);
  const auto part = [&](const char* name, const char* symbol) {
    const Ref<Clip> piece = Art::create(symbol);
    piece->setName(name);
    // Track and bar start at the same corner, 14 beyond the box: for a column 345 wide that is x
    // 359, y 0. The bar is added second, so it lies over the track.
    piece->moveTo(isRow ? 0 : box.width + 14, isRow ? box.height + 14 : 0);
    art->add(piece);
    return piece;
  };
  const Ref<Clip> track = part("track", isRow ? "scroll_track_wide" : "scroll_track");
  // Only the track is stretched to the length of the viewport; the bar keeps the size of its art
  // here.
  isRow ? track->setWidth(box.width) : track->setHeight(box.height);
  part("bar", isRow ? "scroll_bar_wide" : "scroll_bar");
  where.add(art);
  return art;
}

}  // namespace

Showroom::Showroom(std::size_t page, Wording wording) : wording_(wording) {
  // The English text is the key and the reworded one the value. This runs before any widget is
  // made, so a widget that looks up its text already finds the sample.
  for (const char* text : {"on", "off", "Game score", "vs.", "Bonus $$bonus$ coins"}) {
    I18n::addVar(text, reword(text, wording));
  }
  add(Art::create("panel_large"));
  if (page == 0) showButtons();
  if (page == 1) showLists();
  if (page == 2) showSmallViews();
}

void Showroom::showButtons() {
  // Returns the button, so that a call can go on to disable it or listen to it. The name stays as
  // given; only the label is reworded.
  const auto button = [&](const char* symbol, Point point, const char* name, const char* label) {
    auto made = make<Button>(put(*this, symbol, point), name);
    made->setLabel(reword(label, wording_));
    return made;
  };
  button("yellow_button", {-400, -230}, "play", "Play");
  button("red_button", {-200, -230}, "resign", "Resign");
  button("blue_button", {0, -230}, "share", "Share score");
  button("green_button", {200, -230}, "accept", "OK");
  button("yellow_button_wide", {-400, -150}, "rematch", "Play a rematch");
  button("green_button_wide", {-100, -150}, "offline", "Play again")->setEnabled(false);

  button("plus_btn", {200, -150}, "count", "")
      ->listen(PointerEvent::CLICK, {this, &Showroom::count});
  // `count` uses this pointer without a check, so it must be set before the first click. Each
  // click triples the number and adds one, which soon tests wider numbers: from 0 it would go 1,
  // 4, 13, 40, 121.
  counter_ = make<Counter>(put(*this, "badge", {246, -160}, 2.6));
  button("close_btn", {300, -150}, "close", "")->setEnabled(false);

  make<ToggleButton>(put(*this, "sfx_btn", {-400, -62}), "sound");
  make<ToggleButton>(put(*this, "soundtrack_btn", {-320, -62}), "music")->toggle(false);
  const auto toggle = make<ToggleButton>(put(*this, "toggle_button", {-230, -62}), "vibration");
  toggle->setLabel(reword("Vibration", wording_));
  const auto locked = make<ToggleButton>(put(*this, "toggle_button", {-30, -62}), "locked");
  locked->setLabel(reword("Push", wording_));
  locked->setEnabled(false);

  put(*this, "well_wide", {-408, 100}, 1.43);
  for (const char* name : {"earns", "richest", "winners"}) {
    // The number of tabs made so far gives the place: x is -400, -160 and 80. It must be worked
    // out before the new tab is pushed.
    const Point point{-400 + 240.0 * static_cast<double>(tabs_.size()), 30};
    tabs_.push_back(make<TabButton>(put(*this, "tab_button", point), name));
    tabs_.back()->setLabel(reword(name, wording_));
    tabs_.back()->listen(PointerEvent::CLICK, {this, &Showroom::tabClicked});
  }
  // One tab starts as current and the last is disabled, so the row shows three states at once.
  tabs_[0]->setCurrent(true);
  tabs_[2]->setEnabled(false);

  make<SwitchButton>(put(*this, "switch_button", {-380, 124}), Callback<bool>(), "login");
  // The second switch is flipped at once, so that both positions can be seen. Neither switch has a
  // callback to run.
  make<SwitchButton>(put(*this, "switch_button", {-150, 124}), Callback<bool>(), "guest")
      ->changeState();
}

void Showroom::tabClicked(const Event& event) {
  const auto clicked = event.current().as<TabButton>();
  // A click on a disabled tab leaves the choice as it was.
  if (!clicked->enabled()) return;
  // Every tab is set, not just the clicked one, so exactly one stays current, also when the
  // current tab is clicked again.
  for (const Ref<TabButton>& tab : tabs_) tab->setCurrent(tab == clicked);
}

void Showroom::showLists() {
  // Fills a list with twelve rows. The faces repeat after six: row 7 has i = 6 and shows face 1
  // again.
  const auto fill = [&](const Ref<Scroller>& list) {
    for (int i = 0; i < 12; ++i) {
      const auto row = make<Container>();
      put(*row, "row", {}, 0.55);
      player(put(*row, "avatar_43", {34, 25}, 0.8), 43, i % 6 + 1);
      const auto name =
          make<TextField>(reword("Player " + std::to_string(i + 1), wording_),
                          TextFormat{.font = "Rubik", .size = 22, .colour = 0x5B3A1E});
      // The width comes before the fitting, which needs a limit to fit a long name to.
      name->setWidth(250);
      name->moveTo(72, 12);
      StaticGUI::fitTextSize(name);
      row->add(name);
      list->addItem(row);
    }
  };
  fill(make<Scroller>(window(*this, {-400, -230, 345, 250}, false), Scroller::Options{.space = 6}));

  const Text state = Environment::getState();
  Environment::init(Environment::MOBILE_PROD);  // so that lists are dragged
  fill(make<Scroller>(window(*this, {20, -230, 345, 250}, false), Scroller::Options{.space = 6}));
  // The mobile state lasts only while the second list is made. The first list and everything after
  // this line are made in the state the program was in, so the two columns can be compared.
  Environment::init(state);

  const auto friends = make<HScroller>(window(*this, {-400, 66, 500, 90}, true));
  for (int i = 0; i < 12; ++i) {
    const auto friendView = make<Container>();
    player(put(*friendView, "avatar_64", {45, 45}, 1), 64, i % 6 + 1);
    // The area gives each view a fixed 90 by 90 box with the avatar's origin in the middle. Twelve
    // of them need at least 1080 side by side, more than the 500 of the viewport, so the row has
    // something to scroll.
    friendView->setArea(Rect{0, 0, 90, 90});
    friends->addElement(friendView);
  }
  make<Avatar>(put(*this, "avatar_64", {180, 110}, 1), 64, 64);
  player(put(*this, "avatar_64", {270, 110}, 1), 64, 0);  // a picture that does not exist
  const auto icon =
      make<Image>(faceUrl(3), Image::Options{.center = true, .width = 48, .height = 48});
  icon->moveTo(350, 110);
  add(icon);
}

void Showroom::showSmallViews() {
  // The offline factory is put in place before any widget of this page is made.
  Factory::create(make<OfflineFactory>());
  // A configuration that is already there is kept. Otherwise an empty JSON object supplies one,
  // and it is assigned before `loaded` is called.
  if (!StaticConfig->config) {
    StaticConfig->config = fromJson<Ref<AppConfig>>(parseJson("{}"));
    StaticConfig->loaded();
  }
  put(*this, "panel_small_felt", {-150, -60}, 1);
  const auto button = [&](Point point, const char* label) {
    // The English label is also the button's name, so the name does not change with the wording.
    auto made = make<Button>(put(*this, "yellow_button", point), label);
    made->setLabel(reword(label, wording_));
    return made;
  };
  dice_ = make<Dice>(put(*this, "red_dice", {-390, -40}, 1));
  button({-400, 150}, "Roll")->listen(PointerEvent::CLICK, {this, &Showroom::roll});
  button({-190, 150}, "Level up")->listen(PointerEvent::CLICK, {this, &Showroom::levelUp});

  // Only the score panel is shown; the popup it is taken from is never added to the page.
  const Ref<Container> scores = Art::create("end_game_popup")->child<Container>("score_panel");
  scores->moveTo(-150, -180);
  add(scores);
  // One score has a single digit and the other three, to show both widths.
  make<GameScorePanel>(scores, 2, List<std::int32_t>{9, 123});
}

}  // namespace bg
