#pragma once

#include "app/loaders/x_loader.h"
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

  void load(const Ref<Level>& level);
  void dispose();

  Ref<Container> content;  ///< the art last loaded

 private:
  void onLoadComplete();
  void onLoadFail(const ErrorEvent& error);

  Ref<XLoader> loader_ = make<XLoader>();  ///< null once disposed
};

}  // namespace bg
