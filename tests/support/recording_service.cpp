/*
 * Records outgoing requests with their callbacks, so that a test can settle them by method name.
 * `send` appends to one list, and `answer` and `fail` pick the oldest open entry there through
 * `take`, then run one callback. Settled entries stay in the list, so `count` and `last` still
 * find them.
 */
#include "tests/support/recording_service.h"

#include "runtime/formats/json.h"

#include <algorithm>
#include <ranges>

namespace bg {

void RecordingService::answer(std::string_view method, std::string_view json) {
  take(method).onSuccess(parseJson(json));
}

void RecordingService::fail(std::string_view method) {
  take(method).onFail("the test lets it fail");
}

void RecordingService::push(std::string_view events) {
  handleEvents(Dict{{"events", parseJson(events)}});
}

std::size_t RecordingService::count(std::string_view method) const {
  return static_cast<std::size_t>(std::ranges::count_if(
      requests_, [&](const Request& request) { return request.method == method; }));
}

Dict RecordingService::last(std::string_view method) const {
  for (const Request& request : requests_ | std::views::reverse) {
    if (request.method == method) return request.body;
  }
  throw Error("No request " + std::string(method) + " was sent");
}

/// The body goes through its JSON text, as on the wire.
void RecordingService::send(const Dict& body, Arrival /*arrival*/,
                            const BGLoader::OnSuccess& onSuccess, const BGLoader::OnFail& onFail) {
  const auto method = body["method"].as<Text>();
  requests_.push_back({method, parseJson(jsonText(body)).as<Dict>(), onSuccess, onFail});
  calls.push_back(method);
  if (method == "bgEvent")
    calls.back() += " " + body["evt"].as<Text>() + "/" + body["t"].as<Text>();
}

RecordingService::Request RecordingService::take(std::string_view method) {
  for (Request& request : requests_) {
    // The flag is set only on a matching request, and before its callback runs. The caller gets a
    // copy, so a callback that sends again may grow the vector.
    if (request.method == method && !std::exchange(request.isAnswered, true)) return request;
  }
  throw Error("No request " + std::string(method) + " waits for an answer");
}

}  // namespace bg
