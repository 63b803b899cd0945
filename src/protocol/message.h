#pragma once

#include "runtime/data/record.h"

/// Describes a message of the catalogue, right after its class: its wire id and its fields in wire
/// order.
///
///     MESSAGE(-38, Do_close, table_id)
#define MESSAGE(id, Class, ...)                        \
  constexpr std::int32_t messageId(::bg::Tag<Class>) { \
    return id;                                         \
  }                                                    \
  FIELDS(Class __VA_OPT__(, ) __VA_ARGS__)
