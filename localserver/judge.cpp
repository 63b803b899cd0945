/*
 * Passes events to the world's reader, keeps complaints per world and turns a broken rule into an
 * Error.
 */
#include "localserver/judge.h"

#include "runtime/error.h"

namespace bg {

namespace {
const PerWorld<std::vector<Text>> all{};
}

void note(const Text& event) {
  // Calling an empty std::function would throw.
  if (*noteReader) (*noteReader)(event);
}

void complain(const Text& about) {
  note(about);
  all->push_back(about);
}

std::vector<Text>& complaints() {
  return *all;
}

void demand(bool isKept, const Text& rule) {
  if (!isKept) throw Error(rule);
}

}  // namespace bg
