#pragma once

#include "runtime/data/value.h"

namespace bg {

namespace RT3_vs_RT2 {

/// Parses a URL-encoded text; null gives no fields. Throws when it is malformed.
Dict createURLVariables(const Text& text = {});

}  // namespace RT3_vs_RT2

namespace General {

/// The fields of a record or object as name=value pairs joined by "&", and back.
Text object2url(const Value& message);
Dict url2object(const Text& text);

}  // namespace General

}  // namespace bg
