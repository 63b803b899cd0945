// What the app asks for on its way to the lobby and this server has nothing of. A feature that
// brings the operation removes its row.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "runtime/formats/json.h"

namespace bg::local {

namespace {

constexpr std::pair<const char*, const char*> REPLIES[] = {
    {"getInvites", R"({"invitor": null})"},
};

}  // namespace

void addEmptyOffers(Api& api) {
  for (const auto& row : REPLIES) {
    api.add(row.first, [reply = row.second](const Call&) { return parseJson(reply); });
  }
}

}  // namespace bg::local
