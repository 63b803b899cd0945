/*
 * Serves the requests of one channel. A request goes to the guest's own methods first and, if they
 * do not take it, to the hall the guest is in; the answer with the request's id is told last. A
 * client has to store its user data before it enters a room or a game, and has to enter before the
 * hall gets any request.
 */
#include "localserver/game/guest.h"

#include "app/edition/globals.h"
#include "localserver/game/hall.h"
#include "localserver/judge.h"

namespace bg {

namespace {

// Raised before use, so the first guest gets 1.
const PerWorld<std::int32_t> lastId{0};

}  // namespace

// The Refusal ends the handling of this request only: asked catches it and sends it as the answer.
void allow(bool isAllowed, EnumOperationAnswer otherwise) {
  if (!isAllowed) throw Refusal{otherwise};
}

Guest::Guest(const Ref<GameSession>& session, std::int32_t channelNum, const Ref<Halls>& halls)
    : id(++*lastId),
      userId(session->hello.userId),
      session_(session),
      channelNum_(channelNum),
      halls_(halls) {}

void Guest::asked(const TopDoApiMessage& request) {
  demand(request.operationId == ++operations_, "A channel counts its requests");
  EnumOperationAnswer answer;
  try {
    if (!deliver(*this, request.msg)) {
      demand(!hall_.gone(), "A client enters before it asks for anything");
      hall_.lock()->asked(this, request.msg);
    }
  } catch (const Refusal& refusal) {
    answer = refusal.answer;
  }
  tell(Got_operation_done{.operation_id = request.operationId, .operation_answer = answer});
}

void Guest::do_store_user_data(const Do_store_user_data& data) {
  allow(data.md5 == Globals->USER_DATA_KEY, EnumOperationAnswer::WrongMD5);
  profile_ = data.pairs;
}

void Guest::do_connect_to_room(const Do_connect_to_room&) {
  enter(halls_.lock()->room(roomId_));
}

void Guest::do_connect_to_game(const Do_connect_to_game& game) {
  enter(halls_.lock()->game(roomId_, game.table_id));
}

void Guest::enter(const Ref<Hall>& hall) {
  demand(hall_.gone() && profile_, "A client says who it is, and enters once");
  hall_ = hall;
  hall->enter(this);
}

void Guest::leave(const Text& message) {
  // The hall is forgotten before it is told, so a second call finds none and does nothing.
  const Ref<Hall> hall = std::exchange(hall_, nullptr).lock();
  if (hall) hall->leave(this, message);
}

}  // namespace bg
