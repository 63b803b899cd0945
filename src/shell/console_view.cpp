/*
 * Keeps the newest console lines in a queue and shows them as one text field over the stage.
 * Printing and clearing both change the queue first and then rebuild the whole text from it.
 */
#include "shell/console_view.h"

#include "framework/texts.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

constexpr std::size_t MOST_LINES = 30;

}  // namespace

ConsoleView::ConsoleView() {
  const Stage& stage = World::current().stage();
  // The lines share the stage's height at 1.5 times the font size: a height of 900 gives 900 / 30
  // / 1.5 = 20.
  const double size = stage.stageHeight() / MOST_LINES / 1.5;
  field_->setFormat({.font = "Rubik", .size = size, .colour = 0xE0FFE0});
  field_->setBackground(0x101010);
  field_->setWidth(stage.stageWidth());
  field_->setPointerEnabled(false);
  field_->setAlpha(0.8);
}

void ConsoleView::print(const Text& text, const Text& type, const Text& tag) {
  const Text entry = type + (tag.empty() ? "" : " " + tag) + ": " + text;
  for (const Text& line : StaticFunctions::split(entry, '\n')) lines_.push_back(line);
  while (lines_.size() > MOST_LINES) lines_.pop_front();
  write();
}

void ConsoleView::show() {
  World::current().stage().add(field_);
}

void ConsoleView::clear() {
  lines_.clear();
  write();
}

void ConsoleView::write() {
  Text all = "";
  for (const Text& line : lines_) all += line + "\n";
  field_->setText(all);
}

}  // namespace bg
