#pragma once

#include "runtime/data/value.h"

#include <map>

namespace bg {

/// An advertising provider. Without an app id it is inactive.
class AdProviderVO {
 public:
  AdProviderVO(const Text& id, const Value& provider);

  const Text& appID() const { return appId_; }
  const std::map<Text, Text>& parameters() const { return parameters_; }

 private:
  Text appId_;
  std::map<Text, Text> parameters_;
};

}  // namespace bg
