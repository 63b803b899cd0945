#pragma once

#include "framework/errors/my_error_handler.h"
#include "tests/support/world_test.h"

#include <string>
#include <vector>

namespace bg {

/// A test that fails when a report is sent or the popup for a fatal error shows, unless it said
/// that it expects it.
class ReportTest : public WorldTest {
 protected:
  explicit ReportTest(const TestDevice& device = PHONE) : WorldTest(device) {
    MyErrorHandler::shared->reporter = reporter_;
  }

  void TearDown() override {
    for (const std::string& report : reporter_->reports) ADD_FAILURE() << "Reported: " << report;
    WorldTest::TearDown();
  }

  /// Takes the oldest report, "[Throw] " before a fatal one; the empty text when there is none.
  std::string expectReport() {
    std::vector<std::string>& reports = reporter_->reports;
    if (reports.empty()) return {};
    std::string report = reports.front();
    reports.erase(reports.begin());
    return report;
  }

 private:
  class Reporter final : public MyErrorHandler {
   public:
    std::vector<std::string> reports;

   protected:
    std::int32_t report(const Text& message, const Text&, bool) override {
      reports.push_back(message);
      return 1;
    }
    void fatal(const Text& message, bool, bool) override {
      reports.push_back("[Throw] " + message);
    }
    void uncaught(const Error& error, const Text&) override { reports.push_back(error.message()); }
  };

  Ref<Reporter> reporter_ = make<Reporter>();
};

}  // namespace bg
