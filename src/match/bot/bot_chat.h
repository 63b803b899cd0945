#pragma once

#include "config/document/xml_records.h"

namespace bg {

/// Decides when the bot writes into the chat, and what. Each configured line is used at most once
/// while the app runs.
class BotChat final : public Object {
 public:
  static Ref<BotChat> getInstance();

  /// Plans a line for this match, with the configured chance.
  void gotNewMatch();
  /// The line planned for that turn (1 is the match's first); null when there is none.
  Text getChatLine(std::int32_t turnNumber);
  /// The player has written a line: the planned line becomes an answer, one or two turns later.
  void shouldAnswer(std::int32_t turnNumber);

 private:
  static XML_opponent_chat configuredLines();

  /// Shares its lists with the configuration that was there at the first use.
  XML_opponent_chat lines_ = configuredLines();
  bool isPlanned_ = false;
  bool isAnswer_ = false;
  std::int32_t plannedTurn_ = 0;
};

}  // namespace bg
