/*
 * Subscribes one handler to both result events of a request, and drops both subscriptions before
 * it reports, so that a second event cannot call back again.
 */
#include "bonuses/one_reply.h"

#include "app/services/bg_loader_event.h"

namespace bg {

Ref<OneReply> OneReply::await(const Outcomes& outcomes) {
  const auto reply = make<OneReply>();
  Controls* listeners = &reply->listeners_;
  const auto heard = [listeners, outcomes](const BGLoaderEvent& result) {
    listeners->dispose();
    result.type() == outcomes.loaded ? outcomes.onLoad(result.data) : outcomes.onFail();
  };
  listeners->onService(outcomes.loaded, {reply, heard});
  listeners->onService(outcomes.failed, {reply, heard});
  return reply;
}

}  // namespace bg
