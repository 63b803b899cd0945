#pragma once

#include "runtime/data/record.h"

namespace bg::local {

/// The device of a player's last login. Pictures are chosen by its name.
struct LastDevice {
  Text name;
  Text id;

  bool isPhone() const { return name.ends_with("Android") || name.ends_with("IPhone"); }
};
FIELDS(LastDevice, name, id)

}  // namespace bg::local
