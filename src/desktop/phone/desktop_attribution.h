#pragma once

#include "messenger/extensions/extensions.h"

#include <vector>

namespace bg {

/// Stands in for the install-attribution service and records its calls, without the developer key.
/// The driver delivers its notifications: `attribution data JSON`, `attribution fail`.
class DesktopAttribution final : public AttributionExtension {
 public:
  DesktopAttribution();

  void setDeveloperKey(const Text&, const Text& appStoreId) override {
    calls.emplace_back("setDeveloperKey " + appStoreId);
  }
  void setAppUserId(const Text& userId) override { calls.emplace_back("setAppUserId " + userId); }
  void sendTracking() override { calls.emplace_back("sendTracking"); }
  void getConversionData() override { calls.emplace_back("getConversionData"); }
  void setCurrency(const Text& currency) override { calls.emplace_back("setCurrency " + currency); }

  std::vector<Text> calls;

 private:
  void deliver(const Text& kind, const Text& content);
};

}  // namespace bg
