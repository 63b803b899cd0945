#pragma once

#include "runtime/per_world.h"
#include "runtime/text.h"

#include <functional>
#include <vector>

namespace bg {

/// Tells what happens on the local servers, to whom it may concern.
void note(const Text& event);
inline const PerWorld<std::function<void(const Text&)>> noteReader{};

/// The servers hold their clients to the rules. What a client did wrong is told, and kept for
/// tests.
void complain(const Text& about);
std::vector<Text>& complaints();

/// An Error, of which the server's side complains, unless the rule was kept.
void demand(bool isKept, const Text& rule);

}  // namespace bg
