/*
 * Reads typed values out of a server's object for the models that derive from it. The convertTo
 * methods first pass through hasPropery, so a missing key ends in an Error that names the model. A
 * key that is there but holds null gets past that check and is left to the conversion.
 */
#include "model/abstract_model.h"

#include "framework/records/from_json.h"
#include "framework/texts.h"

namespace bg {

Text AbstractModel::toString() const {
  return classNameOf(typeid(*this));
}

void AbstractModel::requireData(const Value& data) const {
  if (data.isNull()) throw Error(toString() + " data cannot be null!");
}

bool AbstractModel::hasPropery(const Value& data, std::string_view key) const {
  if (data.isDict() && data.as<Dict>().has(key)) return true;
  throw Error(toString() + " data has no " + std::string(key));
}

bool AbstractModel::hasString(const Value& data, std::string_view key) {
  return data[key].isText() && !data[key].as<Text>().empty();
}

std::int32_t AbstractModel::convertToInt(const Value& data, std::string_view key) const {
  hasPropery(data, key);
  return fromJson<std::int32_t>(data[key]);
}

std::uint32_t AbstractModel::convertToUint(const Value& data, std::string_view key) const {
  // A negative number wraps around instead of failing: -1 becomes 4294967295.
  return static_cast<std::uint32_t>(convertToInt(data, key));
}

double AbstractModel::convertToNumber(const Value& data, std::string_view key) const {
  hasPropery(data, key);
  // Null reads as 0, while an absent key has already thrown above.
  return data[key].isNull() ? 0 : fromJson<double>(data[key]);
}

Text AbstractModel::convertToString(const Value& data, std::string_view key) const {
  hasPropery(data, key);
  return StaticFunctions::textOf(data[key]);
}

bool AbstractModel::convertToBoolean(const Value& data, std::string_view key) const {
  hasPropery(data, key);
  return fromJson<bool>(data[key]);
}

}  // namespace bg
