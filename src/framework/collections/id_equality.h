#pragma once

#include "framework/records/qdrjson.h"
#include "runtime/core/object.h"

#include <cstdint>
#include <string>
#include <typeinfo>

namespace bg {

/// Something that has an id: a user, a table.
class IdEqualityI {
 public:
  virtual ~IdEqualityI() = default;
  virtual std::int32_t getId() const = 0;
};

/// Equal to any object of exactly the same class with the same id.
class IdEquality : public Object, public IdEqualityI, public Printable {
 public:
  explicit IdEquality(std::int32_t id) : id(id) {}
  std::int32_t getId() const override { return id; }
  Text toString() const override { return std::to_string(id); }
  bool isEqual(const Ref<IdEquality>& other) const {
    return other && typeid(*other) == typeid(*this) && other->id == id;
  }

  std::int32_t id;
};

}  // namespace bg
