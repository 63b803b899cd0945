#pragma once

#include "runtime/data/list.h"
#include "runtime/data/value.h"

#include <cstdint>
#include <optional>

namespace bg {

class BackGammonBoard;

/// Tries whole turns on the engine. A turn is a list of columns in (source, target) pairs. Each
/// function leaves the engine's turn freshly opened.
namespace TurnTrial {

/// Whether the engine allows every choice, and the turn is complete after the last.
bool isLegal(BackGammonBoard& logic, const List<std::int32_t>& columns);
/// The turn in a "move" entry; nothing unless it is a legal one.
std::optional<List<std::int32_t>> legalTurnIn(BackGammonBoard& logic, const Value& entry);
/// Makes random choices until the turn is complete.
List<std::int32_t> randomTurn(BackGammonBoard& logic);

}  // namespace TurnTrial

}  // namespace bg
