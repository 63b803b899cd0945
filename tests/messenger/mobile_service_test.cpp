/*
 * Checks guest login, the polling for events and the id of a device without any network. Requests
 * end in a list of success callbacks, which the tests call in the order they choose. For the
 * device id, each launch builds a fresh world over one shared folder, so only what was written to
 * files passes from one start to the next.
 */
#include "messenger/mobile_service.h"

#include "app/edition/globals.h"
#include "app/services/cookie.h"
#include "messenger/device_id.h"
#include "runtime/data/bytes.h"
#include "runtime/storage/storage.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::ElementsAre;

class OfflineService final : public MobileService {
 public:
  std::vector<BGLoader::OnSuccess> sent;

 protected:
  void send(const Dict&, Arrival, const BGLoader::OnSuccess& onSuccess,
            const BGLoader::OnFail&) override {
    // Keeps the callback instead of calling it, so a reply comes when a test plays it, or not at
    // all.
    sent.push_back(onSuccess);
  }
};

class Mobile : public WorldTest {
 protected:
  /// Runs one start of the app on the device whose files lie in `device_`.
  template <class Function>
  auto launch(const Function& function) {
    return World({.clock = clock(), .files = device_.path}).run(function);
  }

  const Ref<OfflineService> service_ = make<OfflineService>();
  TempFolder device_;
};

TEST_F(Mobile, OnlyTheLatestLoginCountsAndItNeedsAUser) {
  std::vector<std::string> heard;
  for (const char* type : {BGLoaderEvent::GUEST_LOGIN, BGLoaderEvent::SERVICE_LOGIN_FAILED}) {
    service_->listen(type, {service_, [&](const Event& event) { heard.push_back(event.type()); }});
  }
  service_->loginAsGuest();
  // A reply without a user id counts as a failed login.
  service_->sent[0](Dict{{"guid", "no user"}});
  for (int i = 0; i < 2; ++i) service_->loginAsGuest();
  // Two logins are under way. The reply to the first is dropped, though complete, because a later
  // login has replaced it.
  service_->sent[1](Dict{{"user_id", 5}, {"guid", "earlier"}});
  service_->sent[2](Dict{{"user_id", 5}, {"guid", "latest"}});
  EXPECT_THAT(heard, ElementsAre("ServiceLoginFailed", "GuestLogin"));
  EXPECT_EQ(Globals->guid(), "latest");
}

TEST_F(Mobile, PollsEvery20SecondsUntilItIsDisposed) {
  service_->registerEvents();
  clock().wind(5000);
  // Registering again neither restarts the timer nor adds another: polls come at 20 and 40
  // seconds, while a second timer would add one at 25.
  service_->registerEvents();
  clock().wind(35'000);
  service_->dispose();
  clock().wind(60'000);
  EXPECT_EQ(service_->sent.size(), 2u);
}

TEST_F(Mobile, ADeviceKeepsItsOwnId) {
  const Text id = launch(DeviceId::get);
  EXPECT_EQ(launch(DeviceId::get), id);
  // Called outside launch, this runs in the fixture's own world, which does not use the folder of
  // the device.
  EXPECT_NE(DeviceId::get(), id);
}

TEST_F(Mobile, AnOlderIdIsRemovedOnlyOnceTheNewFileHoldsIt) {
  // Asks twice, so that the cookie is seen to outlast repeated attempts while the file cannot be
  // written.
  const auto useTwice = [] {
    DeviceId::get();
    DeviceId::get();
    return Cookie::read(Cookie::DEVICE_ID).as<Text>();
  };
  launch([] {
    Cookie::write(Cookie::DEVICE_ID, "old");
    // Turns bg.dat into a folder, so that no file of that name can be written.
    World::current().storage().files().write("bg.dat/in the way", bytesOf("x"));
  });
  EXPECT_EQ(launch(useTwice), "old");

  launch([] { World::current().storage().files().remove("bg.dat"); });
  // With the way clear, the id moves to the file and the cookie goes. The next launch can then
  // have "old" from the file only.
  EXPECT_TRUE(launch(useTwice).isNull());
  EXPECT_EQ(launch(DeviceId::get), "old");
}

}  // namespace
}  // namespace bg
