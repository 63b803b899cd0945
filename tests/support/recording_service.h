#pragma once

#include "app/services/i_service.h"

#include <string>
#include <vector>

namespace bg {

/// A game-server API that records its requests and sends none.
class RecordingService final : public IService {
 public:
  std::vector<std::string> calls;

 protected:
  void callService(Dict body, const ReplyOptions&) override {
    std::string call = body["method"].as<Text>();
    if (call == "bgEvent") call += " " + body["evt"].as<Text>() + "/" + body["t"].as<Text>();
    calls.push_back(call);
  }
};

}  // namespace bg
