#pragma once

#include "localserver/game/match/shared_match.h"

#include <optional>

namespace bg::local {

/// The game at one table: its players chat, agree, and play match after match.
class TableGame final : public ChannelGroup {
 public:
  /// A game with one seat is played against the bot. The match string is that of people who meet in
  /// a tournament.
  TableGame(const Ref<MatchBooks>& books, std::size_t seats, const Text& matchString = nullptr)
      : books_(books), seats_(seats), matchString_(matchString) {}

  bool isPlayedBy(std::int32_t userId) const { return isInProgress() && match_->plays(userId); }
  bool isForCoins() const { return isInProgress() && match_->isForCoins(); }
  /// These do nothing unless the user plays here.
  void loseMatch(std::int32_t userId, EnumMatchOver reason);
  void winMatch(std::int32_t userId, EnumMatchOver reason);
  // These end a match against the bot whose player has lost the connection.
  void loseIfAbandoned();
  void cancelIfAbandoned();

  void enter(const Ref<Participant>& participant) override;
  void asked(const Ref<Participant>& participant, const Record& request) override;

  void do_store_channel_data(const Do_store_channel_data& request);
  void do_chat(const Do_chat& request);
  void do_block(const Do_block& request);

  void do_agree_on(const Do_agree_on& request);
  void do_clear_agreement(const Do_clear_agreement&);
  void do_chose_to_lose(const Do_chose_to_lose&);

  void doStoreState(const API_DoStoreState& request);
  void transaction(const API_Transaction& answer);
  void doAllFoundHacker(const API_DoAllFoundHacker& report);

 private:
  struct Agreement {
    Record offer;
    List<std::int32_t> agreed;
    List<std::int32_t> waiting;
    std::int32_t lastMsgNum = 0;  ///< of the match, when the offer was made
  };

  void leaves(const Ref<Participant>& participant) override;
  bool isInProgress() const { return match_ && !match_->isOver(); }
  bool isAbandoned() const;
  bool isPlaying() const { return isPlayedBy(participant_->userId); }
  void allowOffer(const Do_agree_on& request) const;
  void agree(const Do_agree_on& request);
  void clearAgreement(std::int32_t userId);
  void dropOfferPassedOver(const API_Transaction& answer);
  void agreed(const Record& offer);

  const Ref<MatchBooks> books_;
  const std::size_t seats_;
  const Text matchString_;
  Ref<Participant> participant_;  ///< the sender of the current request
  std::optional<Agreement> agreement_;
  Ref<SharedMatch> match_;
};
HANDLES(TableGame, do_store_channel_data, do_chat, do_block, do_agree_on, do_clear_agreement,
        do_chose_to_lose, doStoreState, transaction, doAllFoundHacker)

}  // namespace bg::local
