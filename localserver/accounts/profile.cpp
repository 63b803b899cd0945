#include "localserver/accounts/profile.h"

#include "localserver/game_config.h"
#include "runtime/network/url.h"

#include <algorithm>

namespace bg::local {

namespace {

constexpr std::int32_t FIRST_MADE_UP_ID = 101;

struct Person {
  const char* name;
  bool isMale;
};
constexpr Person PEOPLE[] = {
    {"Sofia", false},  {"Daniel", true},  {"Leyla", false},     {"Marco", true},
    {"Nikos", true},   {"Hannah", false}, {"Emre", true},       {"Camila", false},
    {"Noa", false},    {"Oliver", true},  {"Yasmin", false},    {"Tomás", true},
    {"Dimitri", true}, {"Ingrid", false}, {"Karim", true},      {"Elena", false},
    {"Priya", false},  {"Avi", true},     {"Chloé", false},     {"Henrik", true},
    {"Rafael", true},  {"Mei", false},    {"Georgios", true},   {"Amara", false},
    {"Zeynep", false}, {"Samuel", true},  {"Isabella", false},  {"Kenji", true},
    {"Darius", true},  {"Miriam", false}, {"Alessandro", true}, {"Nadia", false},
    {"Greta", false},  {"Mustafa", true}, {"Valentina", false}, {"Arthur", true},
};

/// Half of them are beginners, and the best are beyond the last location.
Profile madeUp(std::int32_t index, const Person& person) {
  constexpr const char* MONTHS[] = {"January", "March", "April", "June", "August", "October"};
  const std::int32_t level = 1 + index / 4 + index * index / 60;
  const std::int32_t matches = 2 + level * level / 2 + index % 5;
  const std::int32_t wins = matches * (45 + index * 7 % 15) / 100;
  return {.id = FIRST_MADE_UP_ID + index,
          .name = person.name,
          .isMale = person.isMale,
          .picture = facePicture(index / 2, person.isMale),
          .level = level,
          .coins = 3000 + 60 * level * level * level + index * 373 % 40 * 50,
          .wins = wins,
          .losses = matches - wins,
          .since = MONTHS[index * 5 % 6] + (" " + std::to_string(2026 - level / 8))};
}

std::vector<Profile> usualPlayers() {
  std::vector<Profile> all;
  for (const Person& person : PEOPLE) {
    all.push_back(madeUp(static_cast<std::int32_t>(all.size()), person));
  }
  return all;
}

std::vector<Profile> extremePlayers() {
  constexpr const char* NAMES[] = {"אביגיל בן־שושן", "Maximiliana Wolfenbüttel", "נועה לוי",
                                   "יהונתן אברמוביץ הלוי", "Alexandros Papadimitriou"};
  std::vector<Profile> all = usualPlayers();
  for (std::size_t i = 0; i < all.size(); ++i) {
    all[i].name = NAMES[i % std::size(NAMES)];
    all[i].coins += 80'000'000;
  }
  return all;
}

}  // namespace

std::int32_t Profile::rating() const {
  return std::clamp(1500 + 8 * (wins - losses), 800, 2400);
}

Dict Profile::params(const GameConfig& config) const {
  const auto league = config["league_stage_id"].as<Text>();
  return {{"is_male", isMale},
          {"name", encodeUrlPart(name)},
          {"avatar_url", config.url(picture)},
          {"tokens", league + ":" + std::to_string(coins) + ":"},
          {"game_rating", rating()},
          {"playingSince", since},
          {"stats", std::to_string(wins) + "," + std::to_string(losses)},
          {"channelId", 0},
          {"xp_level", level}};
}

const std::vector<Profile>& madeUpPlayers() {
  static const std::vector<Profile> usual = usualPlayers();
  static const std::vector<Profile> extreme = extremePlayers();
  return *hasExtremePlayers ? extreme : usual;
}

Text facePicture(std::int32_t number, bool isMale) {
  return "/client/faces/" + std::string(isMale ? "m" : "f") + std::to_string(number) + ".png";
}

}  // namespace bg::local
