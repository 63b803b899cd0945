#include "localserver/server_log.h"

#include "runtime/core/error.h"

namespace bg::local {

namespace {

constexpr std::size_t KEPT_VIOLATIONS = 100;

const PerWorld<std::vector<Text>> all{};

/// Clients' texts must not forge lines of the log or steer the terminal.
Text withoutControlCharacters(const Text& text) {
  std::u16string units = toUnits(validText(text));
  for (char16_t& unit : units) {
    if (unit < 0x20 || (unit >= 0x7f && unit <= 0x9f)) unit = u'?';
  }
  return fromUnits(units);
}

}  // namespace

void logEvent(const Text& event) {
  if (*logSink) (*logSink)(withoutControlCharacters(event));
}

void reportViolation(const Text& about) {
  logEvent(about);
  if (all->size() < KEPT_VIOLATIONS) all->push_back(about);
}

std::vector<Text>& violations() {
  return *all;
}

void demand(bool isKept, const Text& rule) {
  if (!isKept) throw Error(rule);
}

}  // namespace bg::local
