/*
 * Shows the art's symbols page by page on the stage, or the pages of a Showroom with live widgets.
 * A click, a key, a resize or a changed art file alters some state and calls draw(), which
 * rebuilds the whole page from that state. For symbols, draw() starts at the last entry of pages_
 * and lets drawFrame() place exhibits until the page is full; next_ then marks where the following
 * page starts. The bar of buttons is redrawn last, since it shows the current state.
 */
#include "gallery/gallery.h"

#include "gallery/preview.h"
#include "gallery/showroom.h"
#include "runtime/art/art.h"
#include "runtime/display/drawing.h"
#include "runtime/display/key_event.h"
#include "runtime/display/pointer_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/world/timer.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

namespace bg {

namespace {

constexpr double gap = 14;
constexpr double caption = 18;
constexpr double bar = 40;

Ref<TextField> write(const Text& text, std::uint32_t colour, double size = 14) {
  return make<TextField>(text, TextFormat{.font = "Rubik", .size = size, .colour = colour});
}

/// The frames to show: all labelled ones, or a sample of many.
std::vector<std::int32_t> framesOf(const Clip& clip) {
  constexpr std::int32_t some = 3;
  std::vector<std::int32_t> frames;
  for (const Timeline::Label& label : clip.labels()) frames.push_back(label.frame);
  if (!frames.empty()) return frames;
  const std::int32_t count = std::min(clip.frameCount(), some);
  for (std::int32_t i = 0; i < count; ++i) {
    // Spreads the sample from the first frame to the last: 10 frames give 1, 5 and 10. The max
    // avoids a division by zero for a single frame.
    frames.push_back(1 + i * (clip.frameCount() - 1) / std::max(count - 1, 1));
  }
  return frames;
}

/// The part of a drawing that the device shows; full-screen drawings extend beyond it.
Rect onScreen(Rect view, const Rect& screen) {
  // Trims a direction only if the drawing sticks out on both sides. With a screen from -480 to
  // 480, a view from -1000 to 1000 is cut to the screen, but one from 0 to 600 stays whole.
  if (view.x < screen.x && view.right() > screen.right()) {
    view.x = screen.x;
    view.width = screen.width;
  }
  if (view.y < screen.y && view.bottom() > screen.bottom()) {
    view.y = screen.y;
    view.height = screen.height;
  }
  return view;
}

/// Outlines and labels all named children of a symbol.
void nameChildren(const Container& symbol, const Container& page, Container& notes) {
  for (const Ref<DisplayObject>& child : symbol.children()) {
    if (!child->name().empty()) {
      // Measured in the page's coordinates at every depth of the recursion, because all outlines
      // are drawn into the one notes container.
      const Rect box = child->boundsIn(page);
      notes.drawing()->noFill().line(1, 0xFF2D95).rect(box);
      const Ref<TextField> name = write(child->name(), 0xFFFFFF, 11);
      name->setBackground(0xB0005A);
      name->moveTo(box.x, box.y);
      notes.add(name);
    }
    if (const auto container = child.as<Container>()) nameChildren(*container, page, notes);
  }
}

class Gallery : public Object {
 public:
  void show() {
    constexpr double handful = 6;  // inches
    Stage& stage = World::current().stage();
    // A stage 1280 wide at 160 dpi is 8 inches and counts as a tablet; 800 wide is 5 inches, a
    // phone.
    tablet_ = stage.stageWidth() / stage.dpi() > handful;
    stage.add(page_);
    stage.add(controls_);
    stage.listen(DisplayEvent::RESIZE, {this, &Gallery::draw});
    stage.listen(KeyEvent::DOWN, {this, &Gallery::keyPressed});
    watch_->listen(Timer::TICK, {this, &Gallery::lookAtFiles});
    watch_->start();
    draw();
  }

 private:
  /// One frame of one symbol.
  struct Place {
    std::size_t symbol = 0;
    // An index into the result of framesOf, not a frame number.
    std::size_t frame = 0;
  };

  void draw() {
    const Stage& stage = World::current().stage();
    Art::setDevice(tablet_ ? "tablet" : "phone");
    names_ = Art::names();
    room_ = {stage.stageWidth(), stage.stageHeight() - bar};
    pen_ = {gap, gap};
    rowHeight_ = 0;
    page_->removeAll();
    page_->drawing()->clear().fill(0x5D7480).rect({0, 0, room_.x, room_.y + bar});
    if (live_) return showWidgets();
    // Only the start of a page is stored, so after a resize the page begins with the same frame
    // but may hold more or fewer.
    next_ = pages_.back();
    while (next_.symbol < names_.size() && drawFrame()) {
    }
    drawControls();
  }

  void showWidgets() {
    const auto room = make<Showroom>(*live_, wording_);
    room->setScale(std::min(room_.x / Showroom::WIDTH, room_.y / Showroom::HEIGHT));
    room->moveTo(room_.x / 2, room_.y / 2);
    page_->add(room);
    drawControls();
  }

  /// Adds the next frame to the page; false when the page is full.
  bool drawFrame() {
    const Text& name = names_[next_.symbol];
    // If the symbol cannot be loaded, this single entry stays, so the error message takes one
    // place and the next symbol follows.
    std::vector<std::int32_t> frames{1};
    Ref<Container> exhibit;
    try {
      const Ref<ArtSymbol> symbol = Art::symbol(name);
      const Ref<Clip> clip = symbol->create();
      frames = framesOf(*clip);
      // The index is limited because a stored place may outlast a change of the file that leaves
      // the symbol with fewer frames.
      if (frames.size() > 1) clip->stopAt(frames[std::min(next_.frame, frames.size() - 1)]);
      // The name is written at a symbol's first frame and repeated at the top of a page that
      // continues it.
      exhibit = frame(clip, symbol->view(), next_.frame == 0 || page_->size() == 0 ? name : "");
    } catch (const Error& error) {  // shown to the designer
      exhibit = make<Container>();
      exhibit->add(write(error.message(), 0xFFD0C0));
    }
    // next_ has not advanced yet, so the frame that did not fit opens the next page.
    if (!put(exhibit)) return false;
    // Captures a copy of next_, which moves on in the next line.
    exhibit->listen(PointerEvent::CLICK, {this, [this, place = next_] { zoom(place); }});
    if (++next_.frame >= frames.size()) next_ = {next_.symbol + 1};
    // A zoomed page holds one frame only.
    return !zoomed_;
  }

  /// A symbol at the device's size, captioned with its name and frame.
  Ref<Container> frame(const Ref<Clip>& clip, const Rect& view, const Text& name) {
    const Rect screen = tablet_ ? Rect{-700, -525, 1400, 1050} : Rect{-480, -320, 960, 640};
    const Rect seen = onScreen(view, screen);
    const Point most{room_.x - 2 * gap, room_.y - 2 * gap - caption};
    const double fitting = std::min(most.x / seen.width, most.y / seen.height);
    // The second limit gives all symbols of an overview the same scale unless they would not fit,
    // so their sizes compare as on the device. In a room 480 wide, a phone's 960 units give at
    // most 0.5.
    const double scale = zoomed_ ? fitting : std::min(fitting, room_.x / screen.width);

    preview(*clip, wording_);  // at the size at which the game writes in it
    auto exhibit = make<Container>();
    auto window = make<Container>();
    window->setArea(Rect{0, 0, seen.width * scale, seen.height * scale});
    exhibit->add(window);
    exhibit->add(clip);
    // The mask hides what lies outside the seen part, and the move below brings that part's corner
    // to the exhibit's origin: with seen.x = -480 and a scale of 0.5, the clip moves right by 240.
    clip->setMask(window);
    clip->setScale(scale);
    clip->moveTo(-seen.x * scale, -seen.y * scale);
    const Text label = clip->label();
    const Ref<TextField> title =
        write(name + (name.empty() || label.empty() ? "" : ": ") + label, 0xFFFFFF);
    title->setY(seen.height * scale);
    exhibit->add(title);
    if (named_) {
      auto notes = make<Container>();
      nameChildren(*clip, *exhibit, *notes);
      exhibit->add(notes);
    }
    // Takes in the caption, which may be wider than a small drawing.
    exhibit->setArea(
        Rect{0, 0, std::max(seen.width * scale, title->width()), seen.height * scale + caption});
    return exhibit;
  }

  // Lays exhibits out like words in lines. In a room 500 wide, a box of 200 at pen 314 would end
  // at 514, so it starts a new row.
  bool put(const Ref<Container>& exhibit) {
    const Rect box = exhibit->contentBounds();
    if (pen_.x > gap && pen_.x + box.width > room_.x) {
      pen_ = {gap, pen_.y + rowHeight_ + gap};
      rowHeight_ = 0;
    }
    // The first exhibit of a page is accepted at any height; otherwise paging could not get past
    // one that is too tall.
    if (page_->size() > 0 && pen_.y + box.height > room_.y) return false;
    exhibit->moveTo(pen_);
    page_->add(exhibit);
    pen_.x += box.width + gap;
    rowHeight_ = std::max(rowHeight_, box.height);
    return true;
  }

  void drawControls() {
    controls_->removeAll();
    controls_->moveTo(0, room_.y);
    controls_->drawing()->clear().fill(0x2B1408).rect({0, 0, room_.x, bar});
    double x = gap;
    const auto button = [&](const Text& name, const Text& text, void (Gallery::*method)()) {
      auto control = make<Container>();
      control->setName(name);
      control->setHandCursor(true);
      control->setChildrenEnabled(false);
      const Ref<TextField> label = write(text, 0xFFE9A8, 16);
      label->moveTo(12, 5);
      control->drawing()->fill(0x7A431B).roundRect({0, 0, label->width() + 24, 30}, 12);
      control->add(label);
      control->listen(PointerEvent::CLICK, {this, method});
      control->moveTo(x, 5);
      controls_->add(control);
      x += control->width() + gap;
    };
    button("previous", "<", &Gallery::previous);
    button("next", ">", &Gallery::next);
    button("device", tablet_ ? "Tablet" : "Phone", &Gallery::changeDevice);
    button("names", named_ ? "Names: on" : "Names: off", &Gallery::changeNames);
    // Indexed by the value of wording_, so the order must match the enumerators of Wording.
    const char* const wordings[] = {"Texts: drawn", "Texts: long", "Texts: Hebrew"};
    button("texts", wordings[static_cast<int>(wording_)], &Gallery::changeTexts);
    button("widgets", live_ ? "Widgets" : "Symbols", &Gallery::changeExhibition);
    // Counted from 1. The limit gives "0 of 0" when there are no symbols.
    const std::size_t first =
        live_ ? *live_ + 1 : std::min(pages_.back().symbol + 1, names_.size());
    const std::size_t all = live_ ? Showroom::PAGES : names_.size();
    const Ref<TextField> place =
        write(std::to_string(first) + " of " + std::to_string(all), 0xFFFFFF, 16);
    place->moveTo(x, 10);
    controls_->add(place);
  }

  void next() {
    if (live_) return showPage(*live_ + 1);
    // On the last page nothing is pushed, and the same page is drawn again.
    if (next_.symbol < names_.size()) pages_.push_back(next_);
    draw();
  }
  void previous() {
    if (live_) return showPage(*live_ - 1);
    // While zoomed, the pages below overview_ + 1 are kept: with 3 pages before the zoom, the
    // fourth entry is the clicked frame, and going back stops there.
    if (pages_.size() > (zoomed_ ? overview_ + 1 : 1)) pages_.pop_back();
    draw();
  }
  /// Shows each frame at the largest size, starting here; or returns to the previous page.
  void zoom(Place place) {
    if (zoomed_) {
      // Drops the entries added while zoomed, which leaves the page that was clicked on top.
      pages_.resize(overview_);
    } else {
      overview_ = pages_.size();
      pages_.push_back(place);
    }
    zoomed_ = !zoomed_;
    draw();
  }
  void changeDevice() {
    tablet_ = !tablet_;
    // The zoom ends too, as overview_ counts pages that the next line discards.
    zoomed_ = false;
    pages_ = {Place()};
    draw();
  }
  void changeExhibition() {
    // pages_ is left alone, so the symbols come back at the page where they were left.
    live_ = live_ ? std::nullopt : std::optional<std::size_t>(0);
    draw();
  }
  void showPage(std::size_t page) {
    // Also catches going back from page 0, where the unsigned subtraction wraps round to a huge
    // number.
    if (page >= Showroom::PAGES) return;
    live_ = page;
    draw();
  }
  void changeNames() {
    named_ = !named_;
    draw();
  }
  void changeTexts() {
    wording_ = wording_ == Wording::Drawn  ? Wording::Long
               : wording_ == Wording::Long ? Wording::Hebrew
                                           : Wording::Drawn;
    draw();
  }

  void keyPressed(const KeyEvent& event) {
    if (event.key.code == KeyEvent::RIGHT || event.key.code == KeyEvent::SPACE) next();
    if (event.key.code == KeyEvent::LEFT) previous();
  }

  void lookAtFiles() {
    // Redraws only on a change, so an idle gallery does not rebuild its page at every tick.
    if (Art::refresh() || Art::names() != names_) draw();
  }

  const Ref<Container> page_ = make<Container>();
  const Ref<Container> controls_ = make<Container>();
  const Ref<Timer> watch_ = make<Timer>(500);
  std::vector<Text> names_;
  // Never empty, as draw() and drawControls() read its last entry.
  std::vector<Place> pages_{Place()};  // the start of each page, up to the current one
  Place next_;                         // the start of the next page
  std::optional<std::size_t> live_;    // the page of widgets shown instead of symbols
  std::size_t overview_ = 0;           // the number of pages before zooming in
  // The size of the space above the bar of buttons.
  Point room_;
  // The top left corner of the next exhibit; draw() resets it for each page.
  Point pen_;
  // The tallest exhibit of the current row, which decides where the next row starts.
  double rowHeight_ = 0;
  bool tablet_ = false;
  bool named_ = false;
  bool zoomed_ = false;
  Wording wording_ = Wording::Drawn;
};

}  // namespace

void showGallery() {
  static const PerWorld<Gallery> gallery;
  gallery->show();
}

}  // namespace bg
