/*
 * Gathers the list of friends in steps and then shows the strip. The constructor asks for the
 * friends; `gotFriends` splits them by whether they have the game and requests the players'
 * details; `gotDetails` joins both into entries and raises LEADERBOARD_LOADED on the service;
 * `gotList` reads the entries back and builds the strip. Until then `strip_` is null, which makes
 * `init` start over with a new bar.
 */
#include "social/friends_bar/leaderboard.h"

#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "framework/errors/my_error_handler.h"
#include "framework/records/from_json.h"
#include "social/friend_details.h"
#include "social/friends_bar/controller.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

using FriendsBar::Controller;

/// How many friends without the game join a strip that is full without them.
constexpr std::size_t INVITATIONS_IN_FULL_STRIP = 3;

const PerWorld<Ref<Leaderboard>> bar;
const PerWorld<Logger> leaderboardLog{"Leaderboard", 10};

// The keys must match those that `LbUser::create` reads. Default details make the entry of a
// friend without the game: id 0, level 0, no coins.
Dict entryOf(const Friend& person, const FriendDetails& details) {
  return {{"user_id", details.id},
          {"fb_user_id", person.id},
          {"name", person.name},
          {"tokens", details.tokens},
          {"app_installed", person.installedApp},
          {"level", details.level},
          {"avatar", person.picture}};
}

// Balances of 500, 500, 500 are reported, but not 500, 500, 0, so one friend without the game is
// enough to prevent a report.
void checkCoins(const std::vector<LbUser>& users) {
  const auto isLikeFirst = [&](const LbUser& user) { return user.tokens == users.front().tokens; };
  if (users.size() > 1 && users.front().tokens > 0 && std::ranges::all_of(users, isLikeFirst)) {
    MyErrorHandler::sendReport("Leaderboard: all friends have same amount of tokens!");
  }
}

}  // namespace

void Leaderboard::init() {
  if (*bar && (*bar)->strip_) return;
  dispose();
  *bar = make<Leaderboard>();
}

Ref<Leaderboard> Leaderboard::getInstance() {
  return *bar;
}

void Leaderboard::dispose() {
  // The shared pointer is cleared first, while `old` keeps the bar alive until it is detached.
  const Ref<Leaderboard> old = std::exchange(*bar, nullptr);
  if (!old) return;
  old->detach();
  if (old->strip_) old->strip_->dispose();
}

Leaderboard::Leaderboard() {
  service()->listen(BGLoaderEvent::LEADERBOARD_LOADED, {this, &Leaderboard::gotList});
  service()->loadLeaderboard({this, &Leaderboard::gotFriends});
}

Leaderboard::~Leaderboard() = default;

void Leaderboard::updateLevel(std::int32_t level) {
  if (strip_) strip_->updateLevel(level);
}

void Leaderboard::setBalance(std::int32_t coins) {
  if (strip_) strip_->updateTokens(coins);
}

void Leaderboard::gotFriends(const SocialEvent& answer) {
  auto ids = List<Text>::make();
  for (const Friend& person : answer.data.as<List<Friend>>()) {
    (person.installedApp ? players_ : others_).push_back(person);
    if (person.installedApp) ids.add(person.id);
  }
  service()->getFriendsDetails(ids, {this, &Leaderboard::gotDetails});
}

void Leaderboard::gotDetails(const Value& reply) {
  auto users = List<Value>::make();
  for (const FriendDetails& details : fromJson<List<FriendDetails>>(reply)) {
    // Details with an unknown social id are skipped, and a player without details gets no card.
    const auto player = std::ranges::find(players_, details.fbid, &Friend::id);
    if (player != players_.end()) users.add(entryOf(*player, details));
  }
  // Counts the players even if their details are missing: 4 allow 6 invitations, 9 allow 1, and 10
  // or more allow 3, limited by the friends at hand.
  const std::size_t invitations = players_.size() < Controller::MIN_CARDS
                                      ? Controller::MIN_CARDS - players_.size()
                                      : INVITATIONS_IN_FULL_STRIP;
  for (std::size_t i = 0; i < std::min(invitations, others_.size()); ++i)
    users.add(entryOf(others_[i], {}));
  service()->dispatch(BGLoaderEvent(BGLoaderEvent::LEADERBOARD_LOADED, Dict{{"users", users}}));
}

void Leaderboard::gotList(const BGLoaderEvent& loaded) {
  // A further event would otherwise add a second strip.
  service()->unlisten(BGLoaderEvent::LEADERBOARD_LOADED, {this, &Leaderboard::gotList});
  std::vector<LbUser> users;
  for (const Value& entry : fromJson<List<Value>>(loaded.data["users"]))
    users.push_back(LbUser::create(entry));
  leaderboardLog->info("Entries: ", std::ssize(users));
  checkCoins(users);

  strip_ = make<Controller>();
  add(strip_);
  strip_->init(std::move(users));
  if (Environment::isMobile()) dispatch(Event(COMPLETE));
}

}  // namespace bg
