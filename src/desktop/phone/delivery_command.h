#pragma once

#include "runtime/driver/driver.h"

namespace bg {

/// Adds a driver command of the form `NAME KIND [CONTENT]`.
inline void addDeliveryCommand(const std::string& name,
                               const Callback<const Text&, const Text&>& deliver) {
  Driver::current().add(name, [deliver](const Driver::Command& command) {
    const Text& words = command.words;
    const std::size_t space = words.find(' ');
    deliver(words.substr(0, space), space == Text::npos ? "" : words.substr(space + 1));
    return true;
  });
}

}  // namespace bg
