/*
 * Computes the checksum of a payload and maps enumerations to their numbers on the wire, which are
 * positions in one table, so reordering its entries would change what is sent and understood.
 */
#include "connection/codec/wire.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <numeric>

namespace bg {

namespace {

/// In the order of EnumAllEnums; its last entries have no counterpart here.
const EnumType* const ENUMERATIONS[] = {
    &EnumAllEnums::enumType(),   &EnumPlayType::enumType(),  &EnumOperationAnswer::enumType(),
    &EnumSupervisor::enumType(), &EnumMatchOver::enumType(), &EnumSeverity::enumType(),
    &EnumGameKind::enumType(),   &EnumObjectType::enumType()};

}  // namespace

std::uint8_t checksum(std::span<const std::uint8_t> bytes) {
  // No bytes give 0, and 0x03 with 0x05 gives 0x06.
  return std::accumulate(bytes.begin(), bytes.end(), std::uint8_t{0}, std::bit_xor<>());
}

std::int32_t wireNumber(const EnumType& type) {
  // Types are compared by address, not by their names.
  const auto found = std::find(std::begin(ENUMERATIONS), std::end(ENUMERATIONS), &type);
  return found == std::end(ENUMERATIONS) ? -1 : static_cast<std::int32_t>(found - ENUMERATIONS);
}

const EnumType* enumerationOf(std::int32_t wireNumber) {
  const bool isKnown = wireNumber >= 0 && wireNumber < std::ssize(ENUMERATIONS);
  return isKnown ? ENUMERATIONS[wireNumber] : nullptr;
}

}  // namespace bg
