/*
 * Reads one provider's app id and splits its parameter text into a map, leaving both empty when
 * the id is missing.
 */
#include "config/ad_provider_vo.h"

#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "framework/texts.h"

namespace bg {

AdProviderVO::AdProviderVO(const Text& id, const Value& provider) {
  static const PerWorld<Logger> log{"AdProviderVO", 100};
  if (provider["appid"].isNull()) {
    log->error("AdProviderVO provider is misconfigured" + id + " there is no appid!");
    return;
  }
  appId_ = fromJson<Text>(provider["appid"]);
  const auto parameters = fromJson<Text>(provider["params"]);
  if (parameters.empty()) return;
  for (const Text& parameter : StaticFunctions::split(parameters, ',')) {
    const List<Text> parts = StaticFunctions::split(parameter, ':');
    // "a:1,b" yields a = "1" and b = ""; a repeated key keeps its last value.
    parameters_[parts[0]] = parts.size() > 1 ? parts[1] : "";
  }
}

}  // namespace bg
