#pragma once

#include "minigames/slots/slots_data.h"
#include "minigames/slots/symbol.h"

#include <vector>

/// The paytable page.
namespace bg::Slots::InfoTable {

/// Fills the page, once. `symbols` are in the order of their ids.
void setInfo(const Ref<Container>& paytable, const SlotsConfig& config,
             const std::vector<Symbol>& symbols);

}  // namespace bg::Slots::InfoTable
