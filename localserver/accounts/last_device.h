#pragma once

#include "runtime/data/record.h"

namespace bg::local {

/// The device of a player's last login, by which pictures are chosen.
struct LastDevice {
  Text name;

  bool isPhone() const { return name.ends_with("Android") || name.ends_with("IPhone"); }
};
FIELDS(LastDevice, name)

}  // namespace bg::local
