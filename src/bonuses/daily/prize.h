#pragma once

#include "runtime/core/callback.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

class Pixels;
class XLoader;

namespace PrizeType {
inline constexpr const char* COINS = "coins";
inline constexpr const char* ITEM = "item";
}  // namespace PrizeType

/// One prize of the daily bonus.
class Prize final : public Object {
 public:
  explicit Prize(const Value& json);
  ~Prize() override;

  const std::int32_t id;
  const Text name;
  const std::int32_t amount;  ///< in coins
  const Text prizeType;

  bool isItem() const { return prizeType == PrizeType::ITEM; }
  Text toString() const;

  /// Calls back once, whether or not the picture could be loaded.
  void load(const Callback<>& onFinished);
  /// A dark placeholder until the picture has loaded; it shows the name if the load fails.
  const Ref<Pixels>& bitmapData() const { return bitmapData_; }

 private:
  void finished();
  void drawName();

  const Text url_;
  Ref<Pixels> bitmapData_;
  Ref<XLoader> loader_;
  Callback<> onFinished_;
};

}  // namespace bg
