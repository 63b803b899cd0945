#pragma once

#include "app/services/i_service.h"

#include <string>
#include <vector>

namespace bg {

/// A game-server API that records its requests and sends none.
class RecordingService final : public IService {
 public:
  void trackEvent(const Text& type, const Text& subType, const Text&, std::int32_t,
                  const Value&) override {
    calls.push_back("bgEvent " + type + "/" + subType);
  }
  void getCoins(std::int32_t) override { calls.emplace_back("getCoins"); }

  std::vector<std::string> calls;
};

}  // namespace bg
