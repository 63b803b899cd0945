/*
 * Feeds hand-built SDL events and direct calls to the world's Device, then checks what its
 * listeners, its list of opened addresses and its description say. Listeners have to be attached
 * before take() is called, since the tests read only what was gathered in a local string.
 * Everything runs synchronously: each expectation directly follows the call it judges.
 */
#include "runtime/device/device.h"

#include "tests/support/world_test.h"

#include <SDL2/SDL.h>

namespace bg {
namespace {

class DeviceTest : public WorldTest {
 protected:
  Device& device() { return world().device(); }

  static SDL_Event window(SDL_WindowEventID what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = static_cast<Uint8>(what);
    return event;
  }
};

TEST_F(DeviceTest, TellsOnceThatThePlayerLeftAndCameBack) {
  std::string heard;
  const auto owner = make<EventDispatcher>();
  for (const char* type : {DeviceEvent::ACTIVATE, DeviceEvent::DEACTIVATE, DeviceEvent::SUSPEND}) {
    device().listen(type, {owner, [&heard](Event& event) { heard += event.type() + " "; }});
  }
  // The device counts as active from the start, so this first gain of focus adds nothing to the
  // string.
  device().take(window(SDL_WINDOWEVENT_FOCUS_GAINED));
  device().take(window(SDL_WINDOWEVENT_FOCUS_LOST));
  SDL_Event event{};
  event.type = SDL_APP_WILLENTERBACKGROUND;
  device().take(event);
  // The background event has already suspended the device, so this call must not tell of it a
  // second time.
  device().suspend();
  device().take(window(SDL_WINDOWEVENT_FOCUS_GAINED));
  EXPECT_EQ(heard, "deactivate suspend activate ");
}

TEST_F(DeviceTest, HandsOverTheLinkThatOpenedTheApp) {
  std::string heard;
  const auto owner = make<EventDispatcher>();
  device().listen(InvokeEvent::INVOKE, {owner, [&](const InvokeEvent& invoked) {
                                          heard = invoked.reason + " " + invoked.arguments[0];
                                        }});
  // SDL's field is a plain char pointer, hence a writable array. It lives on the stack, so take()
  // must not free it.
  char link[] = "game://get?coupon=7";
  SDL_Event event{};
  event.type = SDL_DROPFILE;
  event.drop.file = link;
  device().take(event);
  EXPECT_EQ(heard, "openUrl game://get?coupon=7");
}

TEST_F(DeviceTest, OpensOnlyAllowedAddresses) {
  // The scheme is matched without regard to case, and the address is passed on unchanged, shell
  // characters included.
  device().open("HTTPS://example.com/?a=1;rm&b='");
  device().open("mailto:help@example.com?subject=");
  for (const char* address : {"", "file:///etc/passwd", "chat://auth/", "/bin/sh", "--help",
                              " https://example.com", "javascript:alert(1)"}) {
    EXPECT_THROW(device().open(address), Error) << address;
  }
  device().allow("chat://auth/");
  device().open("chat://auth/?id=7");
  EXPECT_THROW(device().open("chat://delete/"), Error);
  // Refused addresses leave no entry, so only the three accepted ones remain, in order of their
  // calls.
  EXPECT_THAT(device().opened(),
              testing::ElementsAre("HTTPS://example.com/?a=1;rm&b='",
                                   "mailto:help@example.com?subject=", "chat://auth/?id=7"));
}

TEST_F(DeviceTest, DescribesItself) {
  device().setClipboard("traces");
  EXPECT_EQ(device().clipboard(), "traces");
  EXPECT_THAT(device().description(), testing::HasSubstr("screen=960x640&dpi=326"));
  EXPECT_GT(device().memory().own, 1 << 20);
}

}  // namespace
}  // namespace bg
