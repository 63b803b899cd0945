#pragma once

#include "app/loaders/x_loader.h"
#include "app/services/answer_wait.h"
#include "runtime/core/per_world.h"
#include "runtime/display/container.h"

namespace bg {

class Level;

/// Loads a location's board art, and raises "BoardLoaded" on the app bus with it.
class BoardLoader final : public Object {
 public:
  /// When set, it replaces whatever art was loaded.
  static inline const PerWorld<Ref<Container>> TEST_BOARD{};

  BoardLoader();
  static Ref<BoardLoader> getInstance();

  /// Gives up and calls `onSilence` when nothing arrives for as long as an answer may take.
  void load(const Ref<Level>& level, const Callback<>& onSilence);
  /// Ends the download that is under way.
  void cancel();
  void dispose();

  Ref<Container> content;  ///< the art last loaded

 private:
  void expectData();
  void giveUp();
  void onLoadComplete();
  void onLoadFail(const ErrorEvent& error);

  Ref<XLoader> loader_ = make<XLoader>(/*isAwaited=*/true);  ///< null once disposed
  const Ref<AnswerWait> data_ = make<AnswerWait>();
  Callback<> onSilence_;
};

}  // namespace bg
