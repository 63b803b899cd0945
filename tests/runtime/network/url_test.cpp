/*
 * Checks how addresses are taken apart, encoded, extended and shortened for logs. Most tests
 * compare whole strings, so a part that slips into its neighbour shows up at once. Encoding and
 * decoding are also run against each other, for single parts and for whole forms.
 */
#include "runtime/network/url.h"

#include "runtime/data/value.h"

#include <gtest/gtest.h>

namespace bg {
namespace {

TEST(Url, IsSplitIntoItsParts) {
  struct Case {
    const char* url;
    const char* parts;
  };
  // The parts are scheme, host, port, path and query; user, password and fragment are dropped. A
  // missing port comes from the scheme, a missing path becomes "/". A bare path, a port above
  // 65535 or an unclosed bracket leaves each part empty and the port 0.
  for (const auto& [url, parts] : {
           Case{"HTTP://me:pw@Host/a%2Fb?c=d?e#f", "http|Host|80|/a%2Fb|c=d?e"},
           Case{"https://host?x=/", "https|host|443|/|x=/"},
           Case{"tcp://10.0.0.1:4000", "tcp|10.0.0.1|4000|/|"},
           Case{"ws://[::1]:99/", "ws|::1|99|/|"},
           Case{"/only/a/path", "||0||"},
           Case{"http://host:99999/", "||0||"},
           Case{"http://[::1", "||0||"},
       }) {
    const Url split = splitUrl(url);
    EXPECT_EQ(split.scheme + "|" + split.host + "|" + std::to_string(split.port) + "|" +
                  split.path + "|" + split.query,
              parts)
        << url;
  }
}

TEST(Url, EncodesPartsAndForms) {
  const Text all = "aZ0-_.!~*'() &=+%é🎲";
  EXPECT_EQ(encodeUrlPart(all), "aZ0-_.!~*'()%20%26%3D%2B%25%C3%A9%F0%9F%8E%B2");
  EXPECT_EQ(decodeUrlPart(encodeUrlPart(all)), all);
  // Incomplete escapes stay as they are, and a plus is a space in forms but not here.
  EXPECT_EQ(decodeUrlPart("100%+%4"), "100%+%4");

  const Dict fields{{"a b", all}, {"n", 0.5}, {"f", true}};
  EXPECT_EQ(Value(parseForm(formText(fields))),
            Value(Dict{{"a b", all}, {"n", "0.5"}, {"f", "true"}}));
  EXPECT_EQ(parseForm("a=1+2&b=&")["a"].as<Text>(), "1 2");
  EXPECT_TRUE(parseForm("no form").isNull());
  // Existing escapes such as %20 must not be encoded a second time.
  EXPECT_EQ(validUrl("http://host/ü b%20?c=%7B{&[1]#d"),
            "http://host/%C3%BC%20b%20?c=%7B%7B&[1]#d");
  EXPECT_EQ(withQuery("http://host/?a=1", {{"b", 2}}), "http://host/?a=1&b=2");
}

TEST(Url, GoesIntoLogsWithoutSecrets) {
  EXPECT_EQ(urlForLog("http://me:pw@host/a?id=7&Access_Token=abc&sig=1"),
            "http://host/a?id=7&Access_Token=***&sig=***");
  // An @ in the path does not mark a user name.
  EXPECT_EQ(urlForLog("http://host/me@home"), "http://host/me@home");
  EXPECT_EQ(urlForLog("/a@b?x"), "/a@b?x");
}

}  // namespace
}  // namespace bg
