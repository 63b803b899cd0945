/*
 * Feeds server messages straight into a Table and checks two results: the actions it offers to the
 * player, and what it tells its host. The NotedHost writes the host's calls down as words in one
 * line, which heard() returns and clears. Each open() makes a new table but keeps the host, so its
 * notes and hasRoom carry over.
 */
#include "room/channel/table.h"

#include "protocol/requests.h"
#include "tests/room/room_test.h"

#include <string>

namespace bg {
namespace {

/// Records a table's requests and notifications.
class NotedHost final : public Object, public TableHost {
 public:
  std::string heard;
  bool hasRoom = true;

  void send(const Record& message) override { note(message.type().name); }
  void changeMyInvolvedNum(bool isAdd, std::int32_t) override { note(isAdd ? "in" : "out"); }
  bool canOpenOrSit() const override { return hasRoom; }
  void tableChanged(const Ref<Table>&, EnumChangeType type) override { note(type.name()); }

 private:
  // Puts a space between words but none before the first, as in "in ADDED".
  void note(std::string_view what) { heard += std::string(heard.empty() ? "" : " ") += what; }
};

class TableTest : public RoomTest {
 protected:
  void open(const TableInfo& info = {.autoMatch = "Random"}) {
    table = make<Table>(
        Got_opened{.table_id = 3, .max_users = 2, .extra_table_info = info, .play_password = "p"},
        make<XML_room>(), host);
  }
  void sit(std::int32_t userId, bool isWish = false) {
    // Whoever sits without a wish counts as an owner; a wish still has to be accepted.
    table->got_sit({.table_id = 3, .user_id = userId, .is_owner = !isWish, .is_wish = isWish});
  }
  void stand(std::int32_t userId, bool isWish = false) { table->got_stand({3, userId, isWish}); }
  void mark(std::int32_t userId, const Value& info) {
    table->got_stored_table_info({3, userId, userId, info});
  }
  std::string heard() { return std::exchange(host->heard, ""); }
  std::string actions() const {
    std::string names;
    for (const EnumTableAction action : table->getActions())
      names += " " + std::string(action.name());
    return names.empty() ? names : names.substr(1);
  }

  Ref<NotedHost> host = make<NotedHost>();
  Ref<Table> table;
  // The mark of a connected user. It must be a list, as a plain string is refused.
  const Value CONN = List<Value>{"CONN"};
};

TEST_F(TableTest, LivesFromTheFirstSeatToTheEnd) {
  open();
  EXPECT_EQ(heard(), "");
  sit(ME);
  EXPECT_EQ(heard(), "in ADDED");
  EXPECT_EQ(actions(), "STAND");
  sit(6);
  EXPECT_EQ(actions(), "START");
  mark(ME, CONN);
  mark(6, CONN);
  // User 8 has no seat and so counts as a viewer, still a single one after the second mark.
  mark(8, CONN);
  mark(8, List<Value>{"CLICK"});
  EXPECT_EQ(actions(), "");
  EXPECT_TRUE(table->isAllPlayersConnected());
  EXPECT_EQ(table->getViewersNum(), 1);
  EXPECT_EQ(table->getOpponent()->id, 6);
  EXPECT_EQ(table->getFromTableXML()->play_password, "p");
  heard();
  // Empty information takes back the mark of 6, and the table asks for its own closing.
  mark(6, {});
  EXPECT_EQ(heard(), "Do_close");
  table->got_closed();
  EXPECT_EQ(heard(), "out REMOVED");
}

TEST_F(TableTest, ClosesSilentlyIfNeverAnnounced) {
  open();
  table->got_closed();
  // The host is told "out" even though no "in" came before, so it must bear that for a table it
  // never counted.
  EXPECT_EQ(heard(), "out");
}

TEST_F(TableTest, OffersAStrangerWhatIsPossible) {
  // The player has 100 coins: a stake of 101 is too high, and one of exactly 100 is allowed.
  open({.autoMatch = "Random", .minStakes = coins(101)});
  sit(6);
  EXPECT_EQ(actions(), "SIT_NOT_ENOUGH_TOKENS");
  open({.autoMatch = "Random", .minStakes = coins(100)});
  sit(6);
  EXPECT_EQ(actions(), "SIT");
  host->hasRoom = false;
  // Nothing tells the table that hasRoom has changed, so the actions are worked out again by hand.
  table->calcActions();
  EXPECT_EQ(actions(), "SIT_TOO_INVOLVED");
  sit(7, true);
  EXPECT_EQ(actions(), "STAND");
  open({.autoMatch = "friends", .isSentInvitation = true});
  sit(6);
  EXPECT_EQ(actions(), "");
  EXPECT_EQ(table->showTablePriority(), 4);
}

TEST_F(TableTest, RemembersEarlierAttemptsToSit) {
  open();
  sit(6);
  for (int wish = 0; wish < 3; ++wish) {
    EXPECT_EQ(actions(), "SIT");
    table->didAction(EnumTableAction::SIT);
    sit(ME, true);
    // The player withdraws the wish. After three such rounds, SIT gives way to ALREADY_SAT_BEFORE.
    table->didAction(EnumTableAction::STAND);
    stand(ME, true);
  }
  EXPECT_EQ(actions(), "ALREADY_SAT_BEFORE");
  sit(ME, true);
  // No STAND by the player precedes this one, so the table takes it for a rejection by the other
  // side.
  stand(ME, true);
  EXPECT_EQ(actions(), "SIT_WAS_REJECTED");
}

TEST_F(TableTest, LetsItsOwnerChooseWhoSits) {
  open();
  sit(ME);
  sit(6, true);
  sit(7, true);
  EXPECT_EQ(actions(), "ACCEPT REJECT");
  heard();
  table->didAction(EnumTableAction::REJECT);
  table->didAction(EnumTableAction::ACCEPT);
  // Adds no request: the server has not yet answered the other two, so nobody has joined ME at the
  // table.
  table->didAction(EnumTableAction::START);
  EXPECT_EQ(heard(), "Do_stand Do_allow_sit");
}

TEST_F(TableTest, RejectsInconsistentMessages) {
  open();
  sit(6);
  EXPECT_THROW(sit(6), Error);
  EXPECT_THROW(stand(7), Error);
  EXPECT_THROW(mark(6, "CONN"), Error);
}

}  // namespace
}  // namespace bg
