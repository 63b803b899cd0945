/*
 * Carries out what the players at one table ask for: chat, agreements and the moves of a match.
 * asked() stores the sender in participant_ before it dispatches, and the handlers depend on that.
 * An offer goes through allowOffer() and agree(), and once nobody is left waiting, agreed() starts
 * a match or changes the stakes of the current one. A match that a player leaves, or that is ended
 * from outside, finishes through lose(), which also serves for wins and cancellations.
 */
#include "localserver/game/rooms/table_game.h"

#include "localserver/server_log.h"
#include "runtime/world/world.h"

#include <algorithm>

namespace bg::local {

void TableGame::enter(const Ref<Participant>& participant) {
  // A player who restarts the app during a match cannot continue it.
  loseMatch(participant->userId, EnumMatchOver::DISCONNECTED);
  ChannelGroup::enter(participant);
}

void TableGame::asked(const Ref<Participant>& participant, const Record& request) {
  participant_ = participant;
  // Counted before the delivery, because the request itself may end the match.
  if (isInProgress()) match_->countRequest(participant->userId, request);
  allow(deliver(*this, request), EnumOperationAnswer::IllegalParameter);
}

void TableGame::leaves(const Ref<Participant>& participant) {
  if (isBack(*participant)) return;
  loseMatch(participant->userId, EnumMatchOver::DISCONNECTED);
  clearAgreement(participant->userId);
}

void TableGame::loseMatch(std::int32_t userId, EnumMatchOver reason) {
  if (isPlayedBy(userId)) match_->lose(userId, reason);
}

void TableGame::winMatch(std::int32_t userId, EnumMatchOver reason) {
  // A win is recorded as the opponent's loss. isPlayedBy() also makes sure that match_ is not
  // null.
  if (isPlayedBy(userId)) match_->lose(match_->opponentOf(userId), reason);
}

void TableGame::loseIfAbandoned() {
  if (isAbandoned()) match_->lose(match_->players().first(), EnumMatchOver::DISCONNECTED);
}

void TableGame::cancelIfAbandoned() {
  // With NOBODY as the loser, the match ends without a defeat for the player.
  if (isAbandoned()) match_->lose(NOBODY, EnumMatchOver::CANCELED_MATCH);
}

bool TableGame::isAbandoned() const {
  // none_of() is true for an empty range, so a match whose player has left the group altogether
  // counts as abandoned too. A game with two seats never does.
  return seats_ == 1 && isInProgress() &&
         std::ranges::none_of(participants(), [](const auto& each) { return each->hasLink(); });
}

// Users.

void TableGame::do_store_channel_data(const Do_store_channel_data& request) {
  participant_->isOnline = true;
  tellAll(
      Got_stored_channel_data{participant_->userId, participant_->id, request.key, request.data});
}

void TableGame::do_chat(const Do_chat& request) {
  const Got_chat chat{participant_->userId, request.chat_line, bool(request.to_user_ids),
                      static_cast<std::int32_t>(World::now())};
  if (!request.to_user_ids) return tellAll(chat);
  for (const Ref<Participant>& hearer : participants()) {
    // The sender gets a copy of a private line only if the list names the sender too.
    if (request.to_user_ids.contains(hearer->userId)) hearer->tell(chat);
  }
}

void TableGame::do_block(const Do_block& request) {
  tell(participant_->userId, Got_blocking{request.target_user_id, request.should_block});
  tell(request.target_user_id, Got_blocked{participant_->userId, request.should_block});
}

// Agreements.

void TableGame::do_agree_on(const Do_agree_on& request) {
  // A withdrawal can also arrive wrapped as an agreement. It is handled before the checks below,
  // which would refuse it as an unknown kind of offer.
  if (request.msg.is<Do_clear_agreement>()) return clearAgreement(participant_->userId);
  const bool startsMatch = request.msg.is<Do_agree_new_match>();
  if (!startsMatch && match_ && match_->isOver()) return;  // was under way when the match ended
  allowOffer(request);
  // An offer made in a match ends with it.
  if (startsMatch && agreement_ && !agreement_->offer.is<Do_agree_new_match>()) agreement_.reset();
  // An offer that was reset just above is gone by now, so agree() does not report it as rejected.
  agree(request);
}

/// Nobody can be bound by an offer without being asked.
void TableGame::allowOffer(const Do_agree_on& request) const {
  List<std::int32_t> bound;
  if (request.msg.is<Do_agree_new_match>()) {
    allow(!isInProgress(), EnumOperationAnswer::GameInProgress);
    bound = request.msg.as<Do_agree_new_match>().players_user_id;
    // The size is tested first, and bound[1] is read only if there are two seats. With two seats,
    // [5, 8] passes while [5, 5] and [5] are refused.
    allow(bound.size() == seats_ && (seats_ == 1 || bound[0] != bound[1]),
          EnumOperationAnswer::IllegalParameter);
    // Who is left out would take the match for his own, and could not leave it.
    allow(std::ranges::all_of(participants(),
                              [&](const auto& each) { return bound.contains(each->userId); }),
          EnumOperationAnswer::Agreement);
  } else {
    allow(request.msg.is<Do_agree_on_stakes>(), EnumOperationAnswer::IllegalParameter);
    allow(isInProgress(), EnumOperationAnswer::GameNotInProgress);
    // match_ may be used here only because the check above has established that a match is in
    // progress.
    allow(match_->isFair(request.msg.as<Do_agree_on_stakes>()),
          EnumOperationAnswer::Illegal_newStakes);
    bound = match_->players();
  }
  allow(bound.contains(participant_->userId), EnumOperationAnswer::Agreement);
  // The order of the ids is free, but each must appear exactly once: for players 5 and 8, [8, 5]
  // passes and [5] does not.
  allow(std::ranges::is_permutation(request.agreeSet, bound),
        EnumOperationAnswer::AgreeSetMustContainAllPlayers);
}

void TableGame::agree(const Do_agree_on& request) {
  const std::int32_t userId = participant_->userId;
  Record rejected;
  // Offers are compared by content, so sending an equal one means consent. Say 5 makes an offer: 5
  // has agreed and 8 is waiting. If 8 sends the same, nobody waits and the offer takes effect. If
  // 8 sends a different one, the first is rejected and 5 has to agree to the new one.
  if (!agreement_ || Value(agreement_->offer) != Value(request.msg)) {
    if (agreement_) rejected = agreement_->offer;
    // The set is copied because names are removed from it as players agree, and the request should
    // keep its own.
    agreement_ = {request.msg, List<std::int32_t>::make(), request.agreeSet.copy(),
                  match_ ? match_->lastMsgNum() : 0};
  }
  // A player who agrees twice is no longer waiting the second time, and so is not added to the
  // agreed ones again.
  if (agreement_->waiting.remove(userId)) agreement_->agreed.add(userId);
  // The copy outlives the reset, which comes before the offer takes effect, so that no finished
  // offer is pending when the new match or stakes begin.
  const Agreement now = *agreement_;
  if (now.waiting.empty()) agreement_.reset();
  tellAll(Got_agreement_change{rejected, now.offer, userId, now.agreed, now.waiting});
  if (now.waiting.empty()) agreed(now.offer);
}

void TableGame::agreed(const Record& offer) {
  if (offer.is<Do_agree_on_stakes>()) return match_->changeStakes(offer.as<Do_agree_on_stakes>());
  // Message numbers continue from one match to the next at this table: if the last one ended at
  // 41, the new one is given 42, and the first match is given 1.
  const std::int32_t last = match_ ? match_->lastMsgNum() : 0;
  match_ = make<SharedMatch>(*this, books_, offer.as<Do_agree_new_match>(), last + 1, matchString_);
}

void TableGame::clearAgreement(std::int32_t userId) {
  if (!agreement_) return;
  // Someone whom the offer does not concern cannot withdraw it.
  if (!agreement_->agreed.contains(userId) && !agreement_->waiting.contains(userId)) return;
  const Record rejected = agreement_->offer;
  agreement_.reset();
  tellAll(Got_agreement_change{.rejectedMessage = rejected, .lastUser = userId});
}

/// A client agrees to a stake before it answers what the match brings next, however slow its link
/// is. Otherwise a player could agree turns later, once ahead.
void TableGame::dropOfferPassedOver(const API_Transaction& answer) {
  if (!agreement_ || !agreement_->waiting.contains(participant_->userId)) return;
  const std::int32_t answered = answer.callback.as<API_DoFinishedCallback>().msgNum;
  // If the offer was made when the last message was 12, a waiting player's answer to 12 leaves it
  // open, while an answer to 13 drops it.
  if (answered > agreement_->lastMsgNum) agreement_.reset();
}

void TableGame::do_clear_agreement(const Do_clear_agreement&) {
  clearAgreement(participant_->userId);
}

// The match. Requests that were under way when it ended are dropped.

void TableGame::do_chose_to_lose(const Do_chose_to_lose&) {
  // isPlaying() is false without a match or after its end, so it also guards the use of match_ in
  // the handlers below.
  if (isPlaying()) match_->lose(participant_->userId, EnumMatchOver::CHOSE_TO_LOSE);
}

void TableGame::doStoreState(const API_DoStoreState& request) {
  if (isPlaying()) match_->store(participant_->userId, request);
}

void TableGame::transaction(const API_Transaction& answer) {
  if (!isPlaying()) return;
  dropOfferPassedOver(answer);
  match_->answered(participant_->userId, answer);
}

void TableGame::doAllFoundHacker(const API_DoAllFoundHacker& report) {
  // The claim is only reported; the match goes on unchanged.
  reportViolation("Player " + std::to_string(participant_->userId) +
                  " says that another one cheats: " + report.errorDescription);
}

}  // namespace bg::local
