/*
 * Drives the local server's messenger over HTTP: each request carries a JSON body with the token
 * given to one user at set-up, and the answer is parsed back to a value or fetched as a file. The
 * tests compare status codes, the messages that were stored and a contact's photo.
 */
#include "tests/localserver/backend_test.h"

namespace bg::local {
namespace {

class MessengerTest : public BackendTest {
 protected:
  Value rest(const Text& method, const Value& body) {
    const Text url = server->config->url("/mirvoapi/1/" + method);
    return parseJson(await({.url = url, .body = HttpBody::json(body)}).text());
  }

  const Text token_ = server->messenger->authorize("ann");
};

TEST_F(MessengerTest, AnswersAWrongMessageWithItsStatus) {
  const std::pair<Dict, std::int32_t> cases[] = {
      {Dict::make(), 0},
      {{{"token", "guessed"}}, 5},
      {{{"dest", "99"}}, 6},
      {{{"message", Dict{{"#txt", "see http://a.b"}, {"#img", "http://a.b/c.png"}}}}, 7},
      {{{"type", 3}}, 8},
      {{{"type", 2}, {"dest", "102"}}, 9},
      {{{"type", 2}}, 11}};
  // Each case overrides fields of one valid message, so the first, which changes nothing, is the
  // only one accepted and stored.
  for (const auto& [change, status] : cases) {
    Dict body{{"token", token_},
              {"type", 1},
              {"dest", "101"},
              {"message", Dict{{"#txt", "Hello"}, {"#img", "http://a.b/c.png"}}}};
    for (const auto& [key, value] : change) body.set(key, value);
    EXPECT_EQ(rest("send_message", body)["status"], status);
  }
  EXPECT_EQ(server->messenger->messages().size(), 1u);
}

TEST_F(MessengerTest, ServesThePhotoOfAContact) {
  const Value contact = rest("get_contacts", Dict{{"token", token_}})["AppAddressBook"]["101"];
  const HttpAnswer photo =
      get("/1/photo_download?object_id=" + contact["Photo"].as<Text>() + "&filetype=JPG");
  EXPECT_EQ(photo.status, 200);
  EXPECT_EQ(photo.body.items(), get(madeUpPlayers()[0].picture).body.items());
}

}  // namespace
}  // namespace bg::local
