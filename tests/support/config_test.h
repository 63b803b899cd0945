/*
 * Lets a test replace the app's static configuration with one parsed from JSON text.
 */
#pragma once

#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/formats/json.h"
#include "tests/support/report_test.h"

#include <string_view>

namespace bg {

/// A test after the configuration has come.
class ConfigTest : public ReportTest {
 protected:
  explicit ConfigTest(const TestDevice& device = PHONE) : ReportTest(device) {}

  static void load(std::string_view config) {
    // The record is stored first, so `loaded` runs with the new configuration in place.
    StaticConfig->config = fromJson<Ref<AppConfig>>(parseJson(config));
    StaticConfig->loaded();
  }
};

}  // namespace bg
