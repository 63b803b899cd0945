#pragma once

#include "rules/back_gammon_board.h"

namespace bg {

/// Chooses a cell on the engine if the engine offers it. Otherwise logs the attempt under `tag` and
/// returns false.
bool tryChooseCell(BackGammonBoard& logic, const Ref<Cell>& cell, const char* tag);

}  // namespace bg
