#pragma once

#include "runtime/core/object.h"
#include "runtime/core/per_world.h"
#include "runtime/data/value.h"

#include <cstdint>

namespace bg {

/// The platform's analytics SDK. On a desktop it only logs.
class AnalyticsClient : public Object {
 public:
  /// Starts a new analytics session.
  virtual void start(const Text& apiKey, bool useHttps, bool validateParams);
  virtual void trackEvent(std::int32_t userId, const Text& name, const Dict& parameters);
  virtual void trackInviteSent(std::int32_t userId, const Text& recipientId, const Text& tag,
                               const Dict& parameters);
};

/// Sends analytics events.
class KontAgent final {
 public:
  static constexpr bool VALIDATE_PARAMS = false;

  /// No event is sent before this call.
  static void setUp(const Text& key, bool isSSL, std::int32_t userId);
  /// The last non-empty text names the event; those before it are its categories. A new player's
  /// first-start events are sent once.
  static void trackEvent(const Text& type, const Text& subType = "", const Text& subsubType = "",
                         double value = 0);
  /// The guid links the invitation to its outcome.
  static void trackInviteSent(const Text& type, const Text& subType, const Text& recipientId,
                              const Text& guid);
  /// Reports a new player's loading step to the hosting page.
  static void trackAppLoading(const Text& event);

  struct Shared {
    bool DISABLE_KONTAGENT = false;  ///< suppresses all events
    Ref<AnalyticsClient> client = make<AnalyticsClient>();
  };
  static inline const PerWorld<Shared> shared{};
};

}  // namespace bg
