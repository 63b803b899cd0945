#pragma once

#include "app/services/answer_wait.h"
#include "app/services/bg_loader_event.h"
#include "config/locations/level.h"

namespace bg {

/// Refreshes a location's room record from the game-server API, in up to three attempts.
class GetRoom final : public Object {
 public:
  static Ref<GetRoom> getInstance();

  /// Calls back when there is a room to enter; at once when the configuration has room updates off.
  void getRoom(std::int32_t locationId, const Callback<>& successHandler, bool isTournament);
  /// Forgets the request that is under way.
  void dispose();

 private:
  void attempt();
  void onSuccess(const BGLoaderEvent& result);
  void onFail();
  void stopWaiting();
  void succeed();

  Ref<Level> location_;
  Callback<> successHandler_;
  std::int32_t attempts_ = 0;
  Pending retry_;
  const Ref<AnswerWait> answer_ = make<AnswerWait>();
};

}  // namespace bg
