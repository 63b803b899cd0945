/*
 * Turns up to three texts into one named analytics event with category fields and passes it to the
 * shared client, whose base version only writes to the log. setUp has to run first, because it
 * fills the per-world session with the user id and the flag that lets events through.
 * trackAppLoading takes another path: it calls the hosting page and depends neither on setUp nor
 * on DISABLE_KONTAGENT.
 */
#include "app/services/kont_agent.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/services/java_script.h"
#include "framework/texts.h"
#include "runtime/formats/md5.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <vector>

namespace bg {

namespace {

constexpr std::string_view FIRST_START[] = {
    "InstallLoadingStart",      "InstallLoadingStop", "InstallWait",
    "InstallSearchingOpponent", "InstallMatchStart",  "InstallMatchClickRoll",
    "InstallMatchLevelUp",      "InstallMatchEnd",    "InstallLobbyLevelUp"};

struct Session {
  bool isSetUp = false;
  std::int32_t userId = 0;
  std::set<std::string> firstStarts;  // the first-start events already sent
};
const PerWorld<Session> session;
const PerWorld<Logger> kontAgentLog{"KontAgent", 100};

bool isSending() {
  return session->isSetUp && !KontAgent::shared->DISABLE_KONTAGENT;
}

/// The parameters sent with every event.
Dict parameters() {
  Dict all{{"subtype1", "Vexel"}};
  if (Globals->xpLevel) all.set("level", *Globals->xpLevel);
  return all;
}

/// Whether this first-start event of a new player was sent before.
bool isRepeated(const std::string& event) {
  if (!Globals->isNew) return false;
  if (std::find(std::begin(FIRST_START), std::end(FIRST_START), event) == std::end(FIRST_START)) {
    return false;
  }
  // The insertion is also the test: the first call records the name and returns false, and later
  // calls find it and return true.
  return !session->firstStarts.insert(event).second;
}

}  // namespace

void AnalyticsClient::start(const Text&, bool useHttps, bool validateParams) {
  kontAgentLog->info("start useHttps=", useHttps, " validateParams=", validateParams);
}

void AnalyticsClient::trackEvent(std::int32_t userId, const Text& name, const Dict& with) {
  kontAgentLog->info("event ", name, " userId=", userId, " ", with);
}

void AnalyticsClient::trackInviteSent(std::int32_t userId, const Text& recipientId, const Text& tag,
                                      const Dict& with) {
  kontAgentLog->info("invite to ", recipientId, " userId=", userId, " tag=", tag, " ", with);
}

void KontAgent::setUp(const Text& key, bool isSSL, std::int32_t userId) {
  if (shared->DISABLE_KONTAGENT) return;
  // The whole session is replaced after this, which also empties firstStarts, so a second setUp
  // lets the first-start events go out again.
  shared->client->start(key, isSSL, VALIDATE_PARAMS);
  *session = {.isSetUp = true, .userId = userId};
}

void KontAgent::trackEvent(const Text& type, const Text& subType, const Text& subsubType,
                           double value) {
  if (!isSending()) return;
  std::vector<Text> texts{type, subType, subsubType};
  std::erase_if(texts, [](const Text& text) { return text.empty(); });
  // The names are joined before spaces are replaced, so "Install", "Match", "End" is checked as
  // "InstallMatchEnd". Leaving on an empty list keeps texts.back() below valid.
  if (texts.empty() || isRepeated(type + subType + subsubType)) return;
  for (Text& text : texts) text = StaticFunctions::replaceAll(text, " ", "_");

  Dict with = parameters();
  if (value > 0) with.set("value", value);
  // ("a", "b", "c d") sends the event "c_d" with subtype2 "a" and subtype3 "b". ("a", "", "c")
  // sends "c" with subtype2 "a" alone, since empty texts are already gone.
  if (texts.size() > 1) with.set("subtype2", texts[0]);
  if (texts.size() > 2) with.set("subtype3", texts[1]);
  shared->client->trackEvent(session->userId, texts.back(), with);
}

void KontAgent::trackInviteSent(const Text& type, const Text& subType, const Text& recipientId,
                                const Text& guid) {
  if (!isSending()) return;
  Dict with = parameters();
  with.set("subtype2", type);
  with.set("subtype3", subType);
  // The tag is derived from the guid alone, so equal guids give equal tags.
  shared->client->trackInviteSent(session->userId, recipientId, md5(guid).substr(0, 16), with);
}

void KontAgent::trackAppLoading(const Text& event) {
  if (Environment::isLocal() || !Globals->isNew) return;
  JavaScript::call("qdr.bg.user.infoNewUserMessage", event);
}

}  // namespace bg
