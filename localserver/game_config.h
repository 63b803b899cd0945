#pragma once

#include "runtime/data/record.h"

#include <cstdint>
#include <string_view>

namespace bg::local {

/// What the server needs to know of a place to play.
struct Location {
  std::int32_t level_id = 0;
  Text level_name;
  std::int32_t room_id = 0;
  std::int32_t min_bet = 0;
  std::int32_t max_bet = 0;
  std::int32_t min_xp_level = 0;
  bool free_match = false;
  bool invite = false;
};
FIELDS(Location, level_id, level_name, room_id, min_bet, max_bet, min_xp_level, free_match, invite)

/// What is the same for all players: `data/config.json`, with this server's own addresses.
class GameConfig final : public Object {
 public:
  struct Ports {
    std::int32_t http = 8080;
    std::int32_t tcp = 8081;
  };
  explicit GameConfig(const Ports& ports);

  /// The whole file. Read only: `toJson` makes a copy.
  const Value& document() const { return document_; }
  /// A section of its "config": `config["tip_to_dealer"]`.
  const Value& operator[](std::string_view section) const { return document_["config"][section]; }

  const List<Location>& locations() const { return locations_; }
  /// Null when there is none.
  const Location* findLocation(std::int32_t id) const;

  /// The address of a path of this server: `url("/client/store/chest.png")`.
  Text url(std::string_view path) const { return origin_ + std::string(path); }

 private:
  Text origin_;
  Value document_;
  List<Location> locations_;
};

}  // namespace bg::local
