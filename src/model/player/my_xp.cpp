/*
 * Holds the player's experience and replaces it with the server's values, whether from the
 * configuration, a service result or a level-up message. These paths meet in take(), which also
 * copies the level to Globals and raises the event. Between them, xpAction() advances the XP
 * locally.
 */
#include "model/player/my_xp.h"

#include "app/edition/globals.h"
#include "app/services/factory.h"
#include "config/document/xml_records.h"
#include "config/user.h"
#include "framework/records/from_json.h"
#include "model/player/user_message.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Ref<MyXp>> experience;

}  // namespace

void MyXp::init(const Ref<User>& user, const XML_xp_info& info) {
  // The old instance must stop listening before it is replaced, or it would go on handling results
  // beside the new one.
  if (instance()) service()->unlisten(BGLoaderEvent::XP, {instance(), &MyXp::gotXp});
  *experience = make<MyXp>(user, info);
}

const Ref<MyXp>& MyXp::instance() {
  return *experience;
}

MyXp::MyXp(Ref<User> user, const XML_xp_info& info) : user_(std::move(user)) {
  take(info);
  service()->listen(BGLoaderEvent::XP, {this, &MyXp::gotXp});
}

MyXp::~MyXp() = default;

void MyXp::xpAction(std::int32_t actionId, std::int32_t xpDelta, std::int32_t count) {
  // With 90 of 100 XP, an action of 30 gives 100. The level itself changes only with the server's
  // values.
  xp_ = std::min(xp_ + xpDelta, nextLevelXp_);
  service()->xpAction(actionId, count);
}

void MyXp::setXp(std::int32_t xp, std::int32_t nextLevelXp, std::int32_t level) {
  // Written before take() raises the event, so that listeners see the new level in the profile
  // too.
  user_->params.xp_level = level;
  take({.xp = xp, .level = level, .next_level_xp = nextLevelXp});
}

void MyXp::reachLevel(const XPMessageLevelUp& message) {
  // A message for a level already reached is stale: its XP is ignored, and the profile gets the
  // current level.
  if (message.level > level_) return setXp(message.xp, message.next_level_xp, message.level);
  user_->params.xp_level = level_;
}

void MyXp::getXp() {
  service()->getXp();
}

void MyXp::gotXp(const BGLoaderEvent& result) {
  // A result that lacks one of the three values is ignored as a whole, so that XP and level stay
  // consistent.
  for (const char* key : {"xp", "level", "next_level_xp"}) {
    if (result.data[key].isNull()) return;
  }
  take(fromJson<XML_xp_info>(result.data));
}

void MyXp::take(const XML_xp_info& info) {
  xp_ = info.xp;
  nextLevelXp_ = info.next_level_xp;
  level_ = info.level;
  Globals->xpLevel = level_;
  dispatch(Event(MyXpEvent::UPDATE));
}

}  // namespace bg
