/*
 * Fetches a set of JSON files in parallel and tells its listeners when the last has ended. Each
 * answer passes got once and ends in finished, directly or by way of failed, and finished counts
 * pending_ down. A failed file is just left out of files_, where has and getData notice it.
 */
#include "model/api/multiple_loader.h"

#include "app/loaders/http_status.h"
#include "framework/logs/logger.h"
#include "framework/records/from_json.h"
#include "model/api/bg_loader.h"
#include "runtime/formats/json.h"
#include "runtime/network/url.h"

namespace bg {

namespace {

/// Shorter than the loading screen's wait, so that it goes on without an optional file.
constexpr std::int64_t SILENCE_MILLISECONDS = 10'000;

const PerWorld<Logger> multipleLoaderLog{"MultipleLoader", 20};

}  // namespace

void MultipleLoader::load() {
  // Set before the first request goes out, so that an early answer cannot bring the count to 0
  // while others are still to be sent.
  pending_ = urls_.size();
  for (const auto& [name, url] : urls_) {
    HttpRequest{.url = fromJson<Text>(url), .timeout = SILENCE_MILLISECONDS}.send(
        {this, [this, key = name](const HttpAnswer& answer) { got(key, answer); }});
  }
}

void MultipleLoader::got(const Text& key, const HttpAnswer& answer) {
  const std::int32_t status = answer.status;
  if (!answer.failure.isNull()) return failed(key, status, answer.failure);
  if (status != 0 && HttpStatus::isFail(status)) {
    // Capturing by reference works because failStatus calls the handler before it returns.
    return BGLoader::failStatus(status, {this, [&](const Text& why) { failed(key, status, why); }});
  }
  try {
    files_.set(key, parseJson(answer.text()));
  } catch (const Error& error) {
    return failed(key, status, error.message());
  }
  finished(key, status, nullptr);
}

void MultipleLoader::failed(const Text& key, std::int32_t status, const Text& reason) {
  const Text url = urlForLog(fromJson<Text>(urls_[key]));
  finished(key, status, "failed to load url= " + url + ", e=" + reason);
}

void MultipleLoader::finished(const Text& key, std::int32_t status, const Text& errorMsg) {
  multipleLoaderLog->info("inc loaded, httpStatus=", status,
                          ", url=", urlForLog(fromJson<Text>(urls_[key])), ", errorMsg=", errorMsg);
  if (--pending_ == 0) dispatch(Event(COMPLETE));
}

}  // namespace bg
