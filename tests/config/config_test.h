#pragma once

#include "config/static_config.h"
#include "framework/from_json.h"
#include "runtime/json.h"
#include "tests/report_test.h"

#include <string_view>

namespace bg {

/// A test after the configuration has come.
class ConfigTest : public ReportTest {
 protected:
  static void load(std::string_view config) {
    StaticConfig->config = fromJson<Ref<AppConfig>>(parseJson(config));
    StaticConfig->loaded();
  }
};

}  // namespace bg
