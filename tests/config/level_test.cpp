/*
 * The list of levels is built from a configuration document and then searched by coins,
 * experience, index and id. The list is static, so the fixture fills it before each test, and a
 * later initLevels() takes effect only after the list has been emptied.
 */
#include "config/locations/level.h"

#include "tests/support/config_test.h"
#include "tests/support/scripted_page.h"

namespace bg {
namespace {

class LevelTest : public ConfigTest {
 protected:
  LevelTest() {
    JavaScript::setPage(make<ScriptedPage>());
    load(R"({"room_parameters": {"rooms": [{"room_id": 1}]}, "levels": [
      {"level_id": 10, "room_id": 1, "min_bet": 100, "invite": true},
      {"level_id": 11, "room_id": 1, "min_bet": 100},
      {"level_id": 12, "room_id": 1, "min_bet": 500},
      {"level_id": 13, "room_id": 1, "min_bet": 500, "min_xp_level": 5,
       "effects": [null, {"id": 3, "url": "stars.vxf"}]},
      {"level_id": 14, "room_id": 1, "min_bet": 900}, 
      {"level_id": 15, "room_id": 1, "min_bet": 200, "invite": true}]})");
    Level::initLevels(StaticConfig->config->levels);
  }

  // Gives 0 for no level, so the tables can hold plain numbers.
  static std::int32_t idOf(const Ref<Level>& level) { return level ? level->id : 0; }
};

TEST_F(LevelTest, IsChosenByCoinsAndExperience) {
  // Level 10 is never the first because it is for invitations. With 500 coins the last is 15, by
  // its place in the list, but the highest is 12 or 13, by the minimum bet. Level 13 needs
  // experience 5 and then wins the tie at 500, as the later one.
  const struct {
    std::int32_t coins, xpLevel, first, last, highest;
  } cases[] = {{99, 9, 0, 0, 0},
               {100, 9, 11, 11, 11},
               {500, 4, 11, 15, 12},
               {500, 5, 11, 15, 13},
               {2000, 5, 11, 15, 14}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.coins);
    EXPECT_EQ(idOf(Level::getFirstAvailable(each.coins, each.xpLevel)), each.first);
    EXPECT_EQ(idOf(Level::getLastAvailable(each.coins, each.xpLevel)), each.last);
    EXPECT_EQ(idOf(Level::getHighestAvailable(each.coins, each.xpLevel)), each.highest);
  }
  EXPECT_EQ(idOf(Level::getFirstNotPWF()), 11);
  EXPECT_EQ(idOf(Level::getInviteLevel()), 10);
  // An index beyond the end gives the last level.
  EXPECT_EQ(idOf(Level::getLevelByIndex(99)), 15);
  EXPECT_EQ(Level::getLevel(13)->position(), 3);
  // The null entry becomes an effect without a url, so the ones after it keep their index.
  EXPECT_TRUE(Level::getLevel(13)->effects[0].url.isNull());
  EXPECT_EQ(Level::getLevel(13)->effects[1].url, "stars.vxf");
}

TEST_F(LevelTest, IsUnlockedByThePage) {
  ASSERT_TRUE(Level::getLevel(13)->isLocked(1));
  // The page may send the id as text. The unknown id 99 further down must be ignored.
  JavaScript::callApp("gotLevelUnlockPurchased", "13");
  EXPECT_FALSE(Level::getLevel(13)->isLocked(1));
  JavaScript::callApp("gotLevelUnlockPurchased", 99);
}

TEST_F(LevelTest, ListIsBuiltOnceUntilItIsEmptied) {
  StaticConfig->config->updateLocations(parseJson(
      R"({"r": {"rooms": [{"room_id": 2}]}, "l": [{"level_id": 20, "room_id": 2, "min_bet": 700}]})"));
  Level::initLevels(StaticConfig->config->levels);
  // Level 20 is in the configuration now, but the list was already built and keeps its six.
  EXPECT_EQ(Level::totalLevels(), 6);
  Level::iOS_Reset();
  EXPECT_EQ(Level::getFirst(), nullptr);
  Level::initLevels(StaticConfig->config->levels);
  EXPECT_EQ(Level::locations->currentLevel->room->room_id, 2);
  // The minimum bet outlives the reset, though the level added last asks for 700.
  EXPECT_EQ(Level::locations->MIN_BET, 100) << "the smallest of this run";
}

}  // namespace
}  // namespace bg
