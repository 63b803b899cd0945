#include "localserver/server_log.h"

#include "runtime/core/error.h"

namespace bg::local {

namespace {
const PerWorld<std::vector<Text>> all{};
}

void logEvent(const Text& event) {
  if (*logSink) (*logSink)(event);
}

void reportViolation(const Text& about) {
  logEvent(about);
  all->push_back(about);
}

std::vector<Text>& violations() {
  return *all;
}

void demand(bool isKept, const Text& rule) {
  if (!isKept) throw Error(rule);
}

}  // namespace bg::local
