/*
 * Keeps the registered entries in one list and shows a page of them at a time. Adding an entry or
 * turning a page ends in render(), which rebuilds the shown page from the list and the page index.
 */
#include "devtools/panel/paged_test_panel.h"

#include "app/helpers/static_gui.h"
#include "devtools/panel/test_check_box.h"
#include "runtime/art/art.h"

namespace bg {

namespace {
constexpr int ROWS = 9;
constexpr int PER_PAGE = 2 * ROWS;
constexpr double MARGIN = 20;
constexpr Point CELL{360, 60};
}  // namespace

PagedTestPanel::PagedTestPanel() {
  setName("testPanel");
  add(Art::create("test_panel"));
  add(layer_);
  back_ = addPageButton("<", 10, -1);
  forward_ = addPageButton(">", 670, 1);
  render();
}

Ref<Container> PagedTestPanel::addPageButton(const Text& label, double x, int step) {
  const Ref<Container> button = StaticGUI::createTestButton(label, 40, 40, 0x103A0D, 0x65DF5C);
  button->moveTo(x, 550);
  const auto turnPage = [this, step] {
    page_ += step;
    render();
  };
  button->listen(PointerEvent::CLICK, {this, turnPage});
  add(button);
  return button;
}

void PagedTestPanel::addTest(const Ref<TestInfo>& info) {
  entries_.push_back(make<TestCheckBox>(info));
  render();
}

void PagedTestPanel::addButton(const Ref<Button>& btn) {
  entries_.push_back(btn);
  render();
}

void PagedTestPanel::render() {
  layer_->removeAll();
  const int first = page_ * PER_PAGE;
  const int remaining = static_cast<int>(entries_.size()) - first;
  for (int i = 0; i < std::min(remaining, PER_PAGE); ++i) {
    const Ref<DisplayObject>& entry = entries_[static_cast<std::size_t>(first + i)];
    // The left column fills first: i = 10 gives column 1, row 1, so the entry goes to (380, 80).
    const auto [column, row] = std::div(i, ROWS);
    entry->moveTo(MARGIN + CELL.x * column, MARGIN + CELL.y * row);
    layer_->add(entry);
  }
  // These conditions keep page_ in range, as only the two buttons change it. On the first page 18
  // entries leave the forward button hidden, and a 19th brings it up.
  back_->setVisible(page_ > 0);
  forward_->setVisible(remaining > PER_PAGE);
}

}  // namespace bg
