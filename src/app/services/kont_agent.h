#pragma once

#include "runtime/core/object.h"
#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// The analytics service that a platform brings. On a desk it only writes down what it is told.
class AnalyticsClient : public Object {
 public:
  /// Forgets what was before.
  virtual void start(const Text& apiKey, bool useHttps, bool validateParams);
  virtual void trackEvent(std::int32_t userId, const Text& name, const Dict& parameters);
  virtual void trackInviteSent(std::int32_t userId, const Text& recipientId, const Text& tag,
                               const Dict& parameters);
};

/// Tells the analytics service what players do.
class KontAgent final {
 public:
  static constexpr bool VALIDATE_PARAMS = false;

  /// Nothing is sent before.
  static void setUp(const Text& key, bool isSSL, std::int32_t userId);
  /// The last text that is not empty names the event, those before it are its kinds. What a new
  /// player does for the first time is sent once.
  static void trackEvent(const Text& type, const Text& subType = "", const Text& subsubType = "",
                         double value = 0);
  /// The guid ties the invitation to what comes of it.
  static void trackInviteSent(const Text& type, const Text& subType, const Text& recipientId,
                              const Text& guid);
  /// Tells the hosting page how far a new player has come.
  static void trackAppLoading(const Text& event);

  struct Shared {
    bool DISABLE_KONTAGENT = false;  ///< nothing is sent any more
    Ref<AnalyticsClient> client = make<AnalyticsClient>();
  };
  static inline const PerWorld<Shared> shared{};
};

}  // namespace bg
