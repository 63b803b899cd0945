/*
 * Plays clips once, by elapsed time, and takes them off the display at their last frame. The clips
 * of a world share one player, which handles the stage's frame event and stops listening when its
 * list is empty.
 */
#include "app/helpers/animation.h"

#include "app/helpers/static_gui.h"
#include "runtime/display/stage.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace bg {

namespace {

struct Playing : Object {
  Ref<Clip> clip;
  Callback<> complete;
  Callback<> atFrame;
  std::int32_t handleFrame = 0;
};

/// All playing clips and their shared clock.
class Player : public Object {
 public:
  void add(const Ref<Playing>& playing) {
    playing_.push_back(playing);
    // Without this, the first tick after a pause would count the idle time as playing time.
    shownOn_ = World::now();
    playing->clip->stopAt(1);
    World::current().stage().listen(DisplayEvent::FRAME, {this, &Player::tick});
  }

  bool has(const Ref<Clip>& clip) const {
    return std::any_of(playing_.begin(), playing_.end(),
                       [&](const Ref<Playing>& each) { return each->clip == clip; });
  }

 private:
  void tick() {
    const std::int64_t now = World::now();
    const std::int64_t last = std::exchange(shownOn_, now);
    const std::vector<Ref<Playing>> playing = playing_;  // a copy: handlers may add clips
    for (auto each = playing.rbegin(); each != playing.rend(); ++each) show(*each, now, last);
    // Checked after the handlers, since one of them may have added a clip that still needs the
    // event.
    if (playing_.empty()) {
      World::current().stage().unlisten(DisplayEvent::FRAME, {this, &Player::tick});
    }
  }

  void show(const Ref<Playing>& playing, std::int64_t now, std::int64_t last) {
    const Ref<Clip> clip = playing->clip;
    clip->stopAt(StaticGUI::getCurAnimFrame(clip, now, last));
    // A tick can skip frames, hence >=: with handleFrame 5, a jump from 4 to 7 still runs the
    // handler. The exchange empties it, so it runs only once.
    if (clip->frame() >= playing->handleFrame) std::exchange(playing->atFrame, {})();
    if (clip->frame() < clip->frameCount()) return;
    StaticGUI::safeRemoveChild(clip);
    // Erased before the complete handler runs, so that has() no longer finds the clip and the
    // handler can play it again.
    std::erase(playing_, playing);
    playing->complete();
  }

  std::vector<Ref<Playing>> playing_;
  std::int64_t shownOn_ = 0;
};

const PerWorld<Player> player;

}  // namespace

void Animation::playAndRemove(const Ref<Clip>& clip, const Callback<>& completeHandler,
                              const Callback<>& frameHandler, std::int32_t handleFrame) {
  // A clip that is already playing carries on, and the new handlers are ignored.
  if (player->has(clip)) return;
  const auto playing = make<Playing>();
  playing->clip = clip;
  playing->complete = completeHandler;
  playing->atFrame = frameHandler;
  playing->handleFrame = handleFrame;
  player->add(playing);
}

}  // namespace bg
