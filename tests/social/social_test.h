/*
 * Stands in for a social network and installs it in the fixture that the social tests share.
 * Requests from the game end in answer(), which settles their promise as mode says, while lookups,
 * invitations, gifts and shares leave a line in calls. A test fills friends or sets mode before
 * the game asks, then compares calls, whose order is that of arrival.
 */
#pragma once

#include "app/services/factory.h"
#include "tests/support/view_test.h"

#include <string>
#include <vector>

namespace bg {

/// A social network whose friends the test sets. It answers at once, or not at all.
class ScriptedSocial final : public ISocial {
 public:
  enum class Mode { ANSWER, FAIL, SILENCE };

  Mode mode = Mode::ANSWER;
  List<Friend> friends = List<Friend>::make();
  const char* permission = "granted";
  std::vector<std::string> calls;

  void add(const Text& id, const Text& name, bool hasApp = true) {
    friends.add({id, name, "", hasApp});
  }

 private:
  // SILENCE matches neither branch, so the promise stays unsettled.
  void answer(const Ref<Promise>& promise, const Value& data) const {
    if (mode == Mode::ANSWER) promise->success(SocialEvent(SocialEvent::RESPONSE, data));
    if (mode == Mode::FAIL) promise->error(SocialEvent(SocialEvent::RESPONSE_FAILED));
  }
  void getRightsToFriendsPresence(const Ref<Promise>& promise) override {
    answer(promise, List<Value>{Dict{{"permission", "user_friends"}, {"status", permission}}});
  }
  void getFriends(bool, bool, const Ref<Promise>& promise) override { answer(promise, friends); }
  void getUsersInfo(const List<Text>& ids, std::int32_t, std::int32_t,
                    const Ref<Promise>& promise) override {
    // Recorded whatever the mode. The answer holds the whole friends list, not just the ids asked
    // for.
    for (const Text& id : ids) calls.push_back("look up " + id);
    answer(promise, friends);
  }
  void inviteToPlay(const Text& id, const Text&, const Text& matchString, const Text&,
                    bool) override {
    calls.push_back("invite " + id + " " + matchString);
  }
  void sendGift(const Text& id) override { calls.push_back("gift " + id); }
  void shareWin(std::int32_t, const Text& winType) override { calls.push_back("win " + winType); }
  void shareWinFriend(std::int32_t, std::int32_t id) override {
    calls.push_back("win over " + std::to_string(id));
  }
  void shareLevelUp(std::int32_t level) override {
    calls.push_back("level " + std::to_string(level));
  }
};

class SocialTest : public ViewTest {
 protected:
  SocialTest() {
    // Set before loadSession(), so that the session starts with this network in place. social_
    // exists by now, as member initialisers run before the constructor's body.
    factory_->social = social_;
    loadSession();
  }

  const Ref<ScriptedSocial> social_ = make<ScriptedSocial>();
};

}  // namespace bg
