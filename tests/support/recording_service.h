#pragma once

#include "model/api/web_service.h"

#include <string>
#include <string_view>
#include <vector>

namespace bg {

/// The real service without its network: it builds and signs requests and handles replies, but the
/// test answers. Requests are named by their wire method.
///
///     EXPECT_EQ(service_->last("getRoom")["locationId"], 3);
///     service_->answer("getRoom", R"({"room": {}})");
///     service_->push(R"({"upd_coins": {"wallet": 500, "reserved": 0}})");
class RecordingService final : public WebService {
 public:
  /// Answers the oldest unanswered request of that method with a JSON text. Throws when none waits.
  void answer(std::string_view method, std::string_view json = "{}");
  /// Lets it fail, as a lost connection does.
  void fail(std::string_view method);
  /// Delivers the "events" object of a reply, as JSON text.
  void push(std::string_view events);

  /// How many requests of that method were sent.
  std::size_t count(std::string_view method) const;
  /// The body of the latest one. Throws when there is none.
  Dict last(std::string_view method) const;

  /// The methods in the order of sending; analytics as "bgEvent type/subType". A test may clear it.
  std::vector<std::string> calls;

 protected:
  void send(const Dict& body, Arrival arrival, const BGLoader::OnSuccess& onSuccess,
            const BGLoader::OnFail& onFail) override;

 private:
  struct Request {
    Text method;
    Dict body;
    BGLoader::OnSuccess onSuccess;
    BGLoader::OnFail onFail;
    bool isAnswered = false;
  };
  Request take(std::string_view method);

  std::vector<Request> requests_;
};

}  // namespace bg
