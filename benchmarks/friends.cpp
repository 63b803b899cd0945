/*
 * Times a popup that lists a thousand friends, first its opening and then its scrolling.
 * FriendsFactory supplies a social service that answers within the call, so no network wait enters
 * the figures. PopularPlayer sets up the environment, factory and layers before the popup manager,
 * which is given one of those layers.
 */
#include "app/display/layers.h"
#include "app/edition/environment.h"
#include "app/services/factory.h"
#include "benchmarks/tablet.h"
#include "messenger/mirvo_assets.h"
#include "popups/popup_manager.h"
#include "runtime/input/input.h"
#include "social/invitations/play_with_friends_popup.h"
#include "web/web_factory.h"

#include <benchmark/benchmark.h>

#include <optional>

namespace bg {

namespace {

class ThousandFriends final : public ISocial {
  void getRightsToFriendsPresence(const Ref<Promise>& promise) override {
    const Dict granted{{"permission", "user_friends"}, {"status", "granted"}};
    promise->success(SocialEvent(SocialEvent::RESPONSE, List<Value>{granted}));
  }
  void getFriends(bool, bool, const Ref<Promise>& promise) override {
    auto friends = List<Friend>::make();
    // Since 7 and 1000 share no factor, the names are all different but out of order: 0, 7, 14,
    // and at i = 143 the number 1.
    for (int i = 0; i < 1000; ++i)
      friends.add({std::to_string(i), "Friend " + std::to_string(i * 7 % 1000), "", true});
    promise->success(SocialEvent(SocialEvent::RESPONSE, friends));
  }
};

class FriendsFactory final : public WebFactory {
  Ref<IAssets> getAssets() override { return MirvoAssets::getInstance(); }
  Ref<ISocial> getSocial() override { return social_; }
  // Made once, so repeated calls of getSocial return the same object.
  const Ref<ISocial> social_ = make<ThousandFriends>();
};

/// A tablet, drawn in software, whose player has a thousand friends.
class PopularPlayer : public Tablet {
 public:
  PopularPlayer() {
    Environment::init(Environment::MOBILE_PROD);
    Factory::create(make<FriendsFactory>());
    Layers::create();
    popups_ = make<PopupManager>(Layers::get(Layers::MESSAGES));
  }

  void openList() {
    popups_->showPopup(make<PlayWithFriendsPopup>(), {.background = true});
    frame();
  }

 private:
  Ref<PopupManager> popups_;
};

/// Must stay under 300 ms.
void openingAThousandFriends(benchmark::State& state) {
  std::optional<PopularPlayer> player;
  for (auto _ : state) {
    state.PauseTiming();
    // emplace destroys the previous player before it builds the next, so two tablets never exist
    // at once.
    player.emplace();
    state.ResumeTiming();
    player->openList();
  }
}
BENCHMARK(openingAThousandFriends)->Unit(benchmark::kMillisecond);

/// Must stay under 10 ms. Each frame brings a new row into view.
void frameOfAThousandScrollingFriends(benchmark::State& state) {
  PopularPlayer player;
  player.openList();
  for (auto _ : state) {
    // One short drag of 60 units upwards, with the frame drawn while the finger is still down.
    Input::current().press({400, 700});
    Input::current().move({400, 640});
    player.frame();
    Input::current().release({400, 640});
  }
}
// The fixed count limits the drag to 900 x 60 = 54,000 units, whatever the speed of the machine.
BENCHMARK(frameOfAThousandScrollingFriends)->Unit(benchmark::kMillisecond)->Iterations(900);

}  // namespace

}  // namespace bg
