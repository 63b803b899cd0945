/*
 * Gives model tests a loaded configuration and a service that records requests, so that a test can
 * push events, supply answers and inspect what was asked.
 */
#pragma once

#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "tests/support/config_test.h"
#include "tests/support/recording_service.h"
#include "tests/support/recording_shell.h"

#include <gmock/gmock.h>

namespace bg {

/// A test of the models: user 7 with 1000 coins, and a service and a shell that record.
class ModelTest : public ConfigTest {
 protected:
  ModelTest() {
    Environment::init(Environment::MOBILE_PROD);
    // Comes before load(), so that anything asking the factory during loading gets the recording
    // service.
    Factory::create(make<OneService>(service_));
    load(R"({"league_stage_id": "1", "extra_args": {"user_id": 7},
             "user_info": {"params": {"tokens": "1:1000:", "xp_level": 2}}})");
  }

  const Ref<RecordingService> service_ = make<RecordingService>();
  const Ref<RecordingShell> shell_ = RecordingShell::install();

 private:
  struct OneService final : OfflineFactory {
    explicit OneService(Ref<IService> one) : service(std::move(one)) {}
    // Returns the same object at each call, the one tests hold as service_.
    Ref<IService> getService() override { return service; }
    Ref<IService> service;
  };
};

}  // namespace bg
