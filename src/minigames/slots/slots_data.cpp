/*
 * Fills records from JSON and brings them into the ranges of the slot tables, so that the symbol
 * ids of a matrix stay within 1 to 8 and line numbers within 1 to 9.
 */
#include "minigames/slots/slots_data.h"

#include "framework/records/from_json.h"

#include <algorithm>

namespace bg::Slots {

namespace {

bool isSymbolId(std::int32_t id) {
  return id >= 1 && id <= SlotsConst::NUM_SYMBOLS;
}

}  // namespace

SlotsConfig SlotsConfig::from(const Value& json) {
  SlotsConfig config;
  readFields(config, json);
  config.lines = std::clamp(config.lines, 1, SlotsConst::NUM_LINES);
  config.freeSpins = std::max(config.freeSpins, 0);
  // An absent list becomes an empty one before it is edited below.
  if (!config.slots) config.slots = List<SymbolRecord>::make();
  std::erase_if(config.slots.edit(), [](const SymbolRecord& slot) { return !isSymbolId(slot.id); });
  std::ranges::stable_sort(config.slots.edit(), {}, &SymbolRecord::id);
  return config;
}

// An error outranks the rest of the reply: its text is kept and the matrix stays unset. One
// unknown id rejects a whole reply, while a line numbered 0 or 10 is merely dropped.
std::optional<SpinResultVO> SpinResultVO::from(const Value& json) {
  SpinResultVO result;
  readFields(result, json);
  if (!result.error.empty()) {
    return SpinResultVO{.lines = List<WinningLine>::make(), .error = result.error};
  }
  if (!result.matrix || result.matrix.size() != 9) return {};
  if (!std::ranges::all_of(result.matrix, isSymbolId)) return {};
  if (!result.lines) result.lines = List<WinningLine>::make();
  std::erase_if(result.lines.edit(), [](const WinningLine& line) {
    return line.index < 1 || line.index > SlotsConst::NUM_LINES;
  });
  return result;
}

}  // namespace bg::Slots
