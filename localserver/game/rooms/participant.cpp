#include "localserver/game/rooms/participant.h"

#include "app/edition/globals.h"
#include "connection/codec/bytes2object.h"
#include "framework/records/qdrjson.h"
#include "localserver/game/rooms/channel_group.h"
#include "localserver/server_log.h"

namespace bg::local {

namespace {

const PerWorld<std::int32_t> lastId{0};

/// In characters of its text form, and in bytes of a message. A larger request may be too large to
/// be passed on, since a message can hold those of both players.
constexpr std::size_t LARGEST_REQUEST = 50'000;
/// The server's messages hold what they pass on less deep than this.
constexpr int DEEPEST_PLACE = 10;

/// Refuses what does not fit into a message, before the request changes anything. Whoever was to
/// hear of it could not resume the session either.
void demandFitForOthers(const Record& request) {
  // The text form of some records leaves fields out.
  demand(QDRJSON::stringify(request).size() <= LARGEST_REQUEST &&
             Bytes2Object::encodedSize(request, DEEPEST_PLACE) <= LARGEST_REQUEST,
         "A request is short");
}

}  // namespace

void allow(bool isAllowed, EnumOperationAnswer otherwise) {
  if (!isAllowed) throw Refusal{otherwise};
}

Participant::Participant(const Ref<GameSession>& session, std::int32_t channelNum,
                         const Ref<GroupDirectory>& directory)
    : id(++*lastId),
      userId(session->hello.userId),
      session_(session),
      channelNum_(channelNum),
      directory_(directory) {}

List<StringEntry> Participant::profile() const {
  const List<StringEntry> known = directory_.lock()->profileOf(userId);
  if (!known) return profile_;
  List<StringEntry> profile = profile_.copy();
  for (const StringEntry& own : known) {
    std::erase_if(profile.edit(), [&](const StringEntry& pair) { return pair.key == own.key; });
    profile.add(own);
  }
  return profile;
}

void Participant::asked(const TopDoApiMessage& request) {
  EnumOperationAnswer answer;
  try {
    demand(request.operationId == ++operations_, "A channel counts its requests");
    demandFitForOthers(request.msg);
    if (!deliver(*this, request.msg)) {
      demand(!group_.gone(), "A client enters before it asks for anything");
      group_.lock()->asked(this, request.msg);
    }
  } catch (const Refusal& refusal) {
    answer = refusal.answer;
  } catch (const Error& error) {
    reportViolation("A request of client " + std::to_string(userId) +
                    " failed: " + error.message());
    answer = EnumOperationAnswer::IllegalParameter;
  }
  tell(Got_operation_done{.operation_id = request.operationId, .operation_answer = answer});
}

void Participant::do_store_user_data(const Do_store_user_data& data) {
  allow(data.md5 == Globals->USER_DATA_KEY, EnumOperationAnswer::WrongMD5);
  demand(bool(data.pairs), "A profile is a list");
  profile_ = data.pairs;
}

void Participant::do_connect_to_room(const Do_connect_to_room&) {
  enter(directory_.lock()->room(roomId_));
}

void Participant::do_connect_to_game(const Do_connect_to_game& game) {
  enter(directory_.lock()->game(roomId_, userId, game));
}

void Participant::enter(const Ref<ChannelGroup>& group) {
  demand(group_.gone() && profile_, "A client says who it is, and enters once");
  group_ = group;
  group->enter(this);
}

void Participant::leave(const Text& message) {
  const Ref<ChannelGroup> group = std::exchange(group_, nullptr).lock();
  if (group) group->leave(this, message);
}

}  // namespace bg::local
