/*
 * When collecting is on, writes the player's ids, the match id and the server entries to the log,
 * then sends a report.
 */
#include "model/special_reports.h"

#include "app/edition/globals.h"
#include "config/static_config.h"
#include "framework/errors/my_error_handler.h"
#include "framework/t.h"

namespace bg {

void SpecialReports::init() {
  *isCollecting = T::custom("collect_logs", false).as<bool>();
}

void SpecialReports::userSusepectedOfCheatingBot(const Text& matchId, const Value& serverEntries) {
  // log() checks the flag itself, but sendReport() does not get it, so this return stops the
  // report too.
  if (!*isCollecting) return;
  try {
    log("my_user_id=", StaticConfig->my_user_id);
    log("Globals.fbId=", Globals->userSocialId);
    log("matchId=", matchId);
    log("server entries:");
    log(serverEntries);
    MyErrorHandler::sendReport("user suspected of cheating bot");
  } catch (const Error&) {
    // The end of the match must go on without the report.
  }
}

}  // namespace bg
