#pragma once

#include "localserver/backend.h"
#include "runtime/formats/json.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg::local {

/// The whole local server, asked over HTTP as a client asks it. A violation fails the test unless
/// it was taken.
///
///     const Player ann = signIn("ann");
///     EXPECT_EQ(call(ann, "getXp")["level"], 1);
class BackendTest : public WorldTest {
 protected:
  struct Player {
    Account account;
    Text guid;
  };

  void TearDown() override {
    WorldTest::TearDown();
    EXPECT_THAT(takeViolations(), testing::IsEmpty());
  }

  Player signIn(const Text& deviceId) {
    const Value reply = parseJson(post({{"method", "mobileLogin"}, {"deviceId", deviceId}}).text());
    return {server->accounts->get(reply["user_id"].as<std::int32_t>()), reply["guid"].as<Text>()};
  }
  /// The reply of an operation that must be answered with status 200.
  Value call(const Player& player, const Text& method, const Dict& fields = Dict::make()) {
    const HttpAnswer answer = ask(player, method, fields);
    EXPECT_EQ(answer.status, 200) << method << ": " << answer.text();
    return parseJson(answer.text());
  }
  HttpAnswer ask(const Player& player, const Text& method, Dict fields = Dict::make()) {
    fields.set("method", method);
    fields.set("guid", player.guid);
    return post(fields);
  }
  HttpAnswer post(const Dict& fields) {
    return await({.url = server->config->url("/Api.ashx"), .body = HttpBody::json(fields)});
  }
  HttpAnswer get(const Text& path) { return await({server->config->url(path)}); }
  /// Waits a minute at most.
  HttpAnswer await(const HttpRequest& request) {
    const auto running = request.send();
    clock().windUntil([&] { return !running->running(); });
    running->cancel();
    return running->answer();
  }
  static std::vector<Text> takeViolations() { return std::exchange(violations(), {}); }

  /// On other ports than those of the configuration file.
  Ref<Backend> server = make<Backend>(BackendOptions{.httpPort = 8081, .tcpPort = 9000});
};

/// Matches a value that equals this JSON text.
MATCHER_P(IsJson, text, text) {
  *result_listener << "which is " << jsonText(arg);
  return arg == parseJson(text);
}

}  // namespace bg::local
