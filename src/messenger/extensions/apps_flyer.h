#pragma once

#include "messenger/extensions/extensions.h"

#include <cstdint>

namespace bg {

/// Install attribution: tracks the first player who signs in, and turns the install's conversion
/// data into the marketing source.
class AppsFlyer final : public Object {
 public:
  /// Creates the single instance, which starts tracking. Later calls do nothing.
  static void init(std::int32_t userId);
  /// An Error before `init`.
  static Ref<AppsFlyer> getInstance();

  /// The currency code of purchases.
  void setCurrency(const Text& currency);

  explicit AppsFlyer(std::int32_t userId);

 private:
  /// Announces the call that follows.
  AttributionExtension& use(const char* action);
  void onData(const ExtensionEvent& event);
  void onFailed();

  const Ref<AttributionExtension> extension_ = Extensions->attribution;
};

}  // namespace bg
