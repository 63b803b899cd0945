/*
 * Checks how a recorded match is cut into moves, extended and rolled back. historyOf turns a short
 * text into timed entries, and textOf and allOf turn messages back into the same notation, so a
 * test compares two strings. A marker opens a move, and what lies before the first marker is move
 * 0.
 */
#include "room/game/match_history.h"

#include "protocol/game_api.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

/// Reads "A1 | B | over7": stores of a key and a value, markers of moves, finished players. Each
/// was recorded 10 ms after the one before.
List<HistoryEntry> historyOf(const std::string& text) {
  List<HistoryEntry> history = List<HistoryEntry>::make();
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    Record message;
    if (word == "|") {
      message = Got_set_move{};
    } else if (word.starts_with("over")) {
      message = Got_match_over_info{
          .finishedPlayers = {ContainerMatchOver{.playerId = std::stoi(word.substr(4))}}};
    } else {
      // A lone letter stores null, which deletes the key: "B" removes what "B1" stored.
      const Value value = word.size() > 1 ? Value(word.substr(1)) : Value();
      message = API_GotStateChanged{.serverEntries = {{.key = word.substr(0, 1), .value = value}}};
    }
    history.add({message, static_cast<std::int32_t>(10 * history.size()) + 5});
  }
  return history;
}

std::string textOf(const List<Record>& messages) {
  std::string text;
  for (const Record& message : messages) {
    if (!text.empty()) text += ' ';
    if (message.is<Got_set_move>()) {
      text += '|';
    } else if (message.is<Got_match_over_info>()) {
      // The player id is dropped, so over7 reads back as over.
      text += "over";
    } else {
      const auto entry = message.as<API_GotStateChanged>().serverEntries[0];
      text += entry.key.as<Text>() + entry.value.as<Text>();
    }
  }
  return text;
}

std::string allOf(const MatchHistory& history) {
  std::string text;
  for (std::int32_t move = 0; move < history.size(); ++move) {
    const std::string part = textOf(history.getMessages(move));
    text += text.empty() || part.empty() ? part : ' ' + part;
  }
  return text;
}

class History : public WorldTest {};

TEST_F(History, IsCutIntoMoves) {
  const auto history = make<MatchHistory>(historyOf("A1 | B1 over7 | A2 B"));
  ASSERT_EQ(history->size(), 3);
  EXPECT_EQ(textOf(history->getMessages(0)), "A1");
  EXPECT_EQ(textOf(history->getMessages(1)), "| B1 over");
  EXPECT_EQ(textOf(history->getMessages(2)), "| A2 B");
  EXPECT_EQ(history->getNextUpdateTime(0), 5);
  // The marker of move 2 lies at 45, right after over7 at 35.
  EXPECT_EQ(history->getNextUpdateTime(2), 10);

  EXPECT_EQ(history->getStateUntilMove(0).size(), 0);
  EXPECT_EQ(history->getStateUntilMove(2).size(), 2);
  // Until move 3 means the whole history: A2 has replaced A1 and the bare B has deleted B1, so one
  // key is left.
  const auto present = history->getStateUntilMove(3).getEntries();
  ASSERT_EQ(present.size(), 1U);
  EXPECT_EQ(present[0].value, Value("2"));
  EXPECT_EQ(history->getFinishedIdsUntilMove(1).size(), 0U);
  EXPECT_EQ(history->getFinishedIdsUntilMove(2).items(), std::vector{7});

  EXPECT_THROW(history->getMessages(3), Error);
  EXPECT_THROW(history->getStateUntilMove(-1), Error);
}

TEST_F(History, TakesEntriesAtAnyPlace) {
  const auto history = make<MatchHistory>(historyOf("A1"));
  const HistoryEntry entry{Got_set_move{}, 0};
  history->addHistory({entry, 0});
  EXPECT_EQ(allOf(*history), "| A1");
  EXPECT_THROW(history->addHistory({entry, 3}), Error);
  EXPECT_THROW(history->addHistory({entry, -1}), Error);
}

TEST_F(History, RollsMovesBack) {
  // From 0 up the number says how many moves stay, below 0 how many go: -1 leaves 3 - 1 = 2 moves,
  // and -9 stops at none. The marker behind the last kept move stays too. A finished player is
  // kept even when the move around it goes.
  const struct {
    std::int32_t rollBackToMoveNum;
    const char* left;
  } cases[] = {
      {-1, "A | B | over"}, {-2, "A | over"}, {-9, "over"},        {INT32_MIN, "over"},
      {0, "over"},          {1, "A | over"},  {2, "A | B | over"}, {3, "A | B | C over D"},
  };
  for (const auto& [to, left] : cases) {
    const auto history = make<MatchHistory>(historyOf("A | B | C over7 D"));
    history->removeFromHistory(to);
    EXPECT_EQ(allOf(*history), left) << to;
  }
}

}  // namespace
}  // namespace bg
