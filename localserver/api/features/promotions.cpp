// What the server offers in the lobby: the rating, the e-mail sign-up, subscriptions and more.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/api/lobby_popups.h"

namespace bg::local {

void addPromotions(Api& api) {
  api.add("tryForceFreeGiftsPromotion", [](const Call& call) -> Value {
    return Dict{{"show", showsPopup(call.account, "freeGifts")}};
  });
}

}  // namespace bg::local
