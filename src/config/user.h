#pragma once

#include "config/document/xml_params.h"
#include "framework/collections/id_equality.h"

namespace bg {

/// A player as this client knows them. There is one object per id, so all holders see every change.
class User final : public Object, public IdEqualityI {
 public:
  /// The user of that id; a new one gets the configuration's template profile. Id -1 is the bot,
  /// and gives a new object each time.
  static Ref<User> staticGet(std::int32_t userId);

  explicit User(std::int32_t userId = -1) : id(userId) {}

  const std::int32_t id;
  XML_params params;
  bool isBot = false;
  bool isUnknownUserTemplate = true;
  bool didPassToGame = false;  ///< the user has been passed to the game

  /// Applies a full or partial profile, and marks the user as known.
  void updateParams(const XML_params& profile);
  void updateFromPairs(const List<StringEntry>& pairs);
  List<StringEntry> asPairs() const { return params.asPairs(); }
  List<InfoEntry> asInfoEntries() const { return List<InfoEntry>::make(); }
  /// Logs a line if the user is still unknown.
  void assertHasParams() const;

  std::int32_t getId() const override { return id; }
  bool isMe() const;
  const Text& name() const { return params.name; }
  const Text& avatarUrl() const { return params.avatar_url; }
  std::int32_t rating() const { return params.game_rating; }
  std::int32_t xp_level() const { return params.xp_level; }

  const Stake& tokens() const { return params.tokens; }
  /// The user's coins.
  std::int32_t tokensInLeague() const { return params.tokens.tokensInLeague(); }
  void setTokensInLeague(std::int32_t tokens);

  std::int32_t totalMatches() const;
  bool isFirstMatch() const { return totalMatches() == 0; }
  void addWin() { count(0); }
  void addLose() { count(1); }

  /// Whether toString() gives the whole record.
  static inline const PerWorld<bool> SERIALIZE_USER_FIELDS{false};
  /// Only the id, unless SERIALIZE_USER_FIELDS is set.
  Text toString() const;

 private:
  void count(std::size_t result);
};
FIELDS(User, params, isBot, isUnknownUserTemplate)

}  // namespace bg
