#pragma once

#include "runtime/core/per_world.h"
#include "runtime/core/text.h"

#include <functional>
#include <vector>

namespace bg::local {

/// Writes a line to the log of the local servers.
void logEvent(const Text& event);
inline const PerWorld<std::function<void(const Text&)>> logSink{};

/// Logs a protocol violation of a client. The first hundred are kept for tests.
void reportViolation(const Text& about);
std::vector<Text>& violations();

/// Throws an Error, which the server reports as a violation, unless the rule was kept.
void demand(bool isKept, const Text& rule);

}  // namespace bg::local
