#include "localserver/game/rooms/participant.h"

#include "app/edition/globals.h"
#include "connection/codec/bytes2object.h"
#include "framework/records/qdrjson.h"
#include "localserver/game/rooms/channel_group.h"
#include "localserver/server_log.h"
#include "protocol/game_api.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <map>

namespace bg::local {

namespace {

const PerWorld<std::int32_t> lastId{0};

/// In characters of its text form, and in bytes of a message. A larger request may be too large to
/// be passed on, since a message can hold those of both players.
constexpr std::size_t LARGEST_REQUEST = 50'000;
/// The server's messages nest what they pass on less deeply than this.
constexpr int DEEPEST_PLACE = 10;

/// The request's bytes in a message. Refuses what does not fit into one, before the request changes
/// anything. Whoever was to hear of it could not resume the session either.
std::size_t sizeForOthers(const Record& request) {
  constexpr const char* RULE = "A request is short";
  demand(QDRJSON::stringify(request).size() <= LARGEST_REQUEST, RULE);
  // The text form of some records leaves fields out.
  const std::size_t size = Bytes2Object::encodedSize(request, DEEPEST_PLACE);
  demand(size <= LARGEST_REQUEST, RULE);
  return size;
}

/// The bytes that a user can make others hear at once, and how many of them come back each second.
/// No player's client says as much. More would keep a slow link busy until its player has lost by a
/// late answer.
constexpr double MOST_SAID = 100'000;
constexpr double SAID_PER_SECOND = 5'000;

struct Allowance {
  double left = MOST_SAID;
  std::int64_t countedOn = World::now();
};
const PerWorld<std::map<std::int32_t, Allowance>> allowances;

void demandFew(std::int32_t userId, std::size_t bytes) {
  Allowance& own = (*allowances)[userId];
  const auto passed = static_cast<double>(World::now() - own.countedOn);
  own.countedOn = World::now();
  own.left = std::min(own.left + passed / 1000 * SAID_PER_SECOND, MOST_SAID);
  demand(static_cast<double>(bytes) <= own.left, "A client does not flood the others");
  own.left -= static_cast<double>(bytes);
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
    const std::size_t size = sizeForOthers(request.msg);
    const Ref<ChannelGroup> group = group_.lock();
    const bool isHeard = !request.msg.is<API_Transaction>() && !(group && group->isAlone());
    if (isHeard) demandFew(userId, size);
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
  // Otherwise who leaves with a message that is refused would keep the seat.
  if (request.msg.is<Do_disconnect>()) leave("");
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
