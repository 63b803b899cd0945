/*
 * Checks that coins, their ledger and saved states stay consistent through reservations, a sudden
 * end and damaged files. An Accounts object made by open keeps its data in a file that a later one
 * can read again. A new account starts with 5000 coins, and the sum of the ledger has to equal the
 * wallet.
 */
#include "localserver/accounts/accounts.h"

#include "runtime/data/bytes.h"
#include "runtime/storage/folder.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

#include <csignal>
#include <limits>

namespace bg::local {
namespace {

struct Streak {
  std::int32_t days = 1;
  List<Text> prizes;
};
FIELDS(Streak, days, prizes)

class AccountsTest : public WorldTest {
 protected:
  Ref<Accounts> open() { return make<Accounts>(config_, folder_.path / "accounts.db"); }
  static Value ledgerSum(Accounts& accounts) {
    return accounts.database().value("SELECT sum(amount) FROM ledger");
  }

  const TempFolder folder_;
  const Ref<GameConfig> config_ = make<GameConfig>(GameConfig::Ports{});
};

TEST_F(AccountsTest, ReservedCoinsCannotBeSpentTwice) {
  const auto accounts = make<Accounts>(config_);
  const Account ann = accounts->create("ann");
  EXPECT_TRUE(ann.reserve("one", 3000));
  // 5000 less the 3000 held leaves 2000, one too few.
  EXPECT_FALSE(ann.reserve("two", 2001));
  EXPECT_THROW(ann.debit(2001, "item"), Declined);
  EXPECT_THROW(ann.debit(-1, "item"), Error);
  EXPECT_TRUE(ann.reserve("one", 4000)) << "in place of the 3000";
  EXPECT_TRUE(ann.reserve("two", 1000));

  // The loss of 2500 is cut to 1000, because the other 4000 stay held for "one".
  EXPECT_EQ(ann.settle("two", -2500, "match"), -1000) << "the other stake is not touched";
  EXPECT_EQ(Value(ann.coins()), Value(Coins{4000, 4000}));
  ann.release("one");
  EXPECT_EQ(ann.coins().spendable(), 4000);

  constexpr std::int32_t MOST = std::numeric_limits<std::int32_t>::max();
  // The wallet stops at the maximum instead of overflowing, and the ledger records just the part
  // that was added.
  ann.credit(MOST, "prize");
  EXPECT_EQ(ann.coins().wallet, MOST);
  EXPECT_EQ(ledgerSum(*accounts), MOST);
}

TEST_F(AccountsTest, AKilledServerKeepsWhatWasFinishedAndNothingElse) {
  const auto work = [&] {
    const auto accounts = open();
    const Account ann = accounts->create("ann");
    ann.debit(1000, "item");
    ann.save(Streak{3, {"cup"}});
    ann.reserve("match", 500);
    // Killed before the transaction ends, so neither the 77 coins nor the second streak may be
    // found. The 500 reserved before it are free again after the restart, hence Coins{4000, 0}.
    accounts->transaction([&] {
      ann.credit(77, "prize");
      ann.save(Streak{4});
      std::raise(SIGKILL);
    });
  };
  // Runs in a child process, so the kill spares the test, which then opens the file the child
  // left.
  EXPECT_EXIT(work(), testing::KilledBySignal(SIGKILL), "");

  const auto accounts = open();
  const Account ann = accounts->findByIdentity("ann").value();
  EXPECT_EQ(Value(ann.coins()), Value(Coins{4000, 0}));
  EXPECT_EQ(ledgerSum(*accounts), 4000);
  EXPECT_EQ(Value(ann.load<Streak>()), Value(Streak{3, {"cup"}}));
}

TEST_F(AccountsTest, ADamagedFileIsRefusedAndLeftAsItIs) {
  open()->create("ann");
  DiskFolder disk(folder_.path);
  const std::string whole(charsOf(disk.read("accounts.db")));
  const std::string damaged[] = {
      "x",
      "These are somebody's notes.",
      whole.substr(0, whole.size() / 2),
      std::string(whole).replace(4096, 100, 100, '\xff'),  // the first table
      std::string(whole).replace(68, 4, "else"),           // the application id
  };
  for (const std::string& content : damaged) {
    disk.write("accounts.db", bytesOf(content));
    EXPECT_THAT([&] { open(); },
                testing::ThrowsMessage<DatabaseError>(testing::HasSubstr("accounts.db")));
    EXPECT_TRUE(charsOf(disk.read("accounts.db")) == content) << content.size();
  }
}

TEST_F(AccountsTest, TwoServersCannotShareAFile) {
  // This one lets go of the file at the end of the statement, so the next open succeeds; the one
  // kept in first blocks the third.
  open();
  const auto first = open();
  EXPECT_THROW(open(), DatabaseError);
}

}  // namespace
}  // namespace bg::local
