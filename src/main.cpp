#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "gallery/gallery.h"
#include "runtime/art/art.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/program.h"
#include "runtime/world/world.h"
#include "shell/launch.h"

namespace {

/// Reads the settings, which ends the program if they are broken, and dresses the window.
void prepare() {
  *bg::AppSettings;
  bg::GlobalSettings();  // the globals themselves are made once the edition is known
  bg::Stage& stage = bg::World::current().stage();
  stage.setTitle("Backgammon");
  const auto icon = bg::make<bg::Pixels>(128, 128);
  icon->draw(*bg::Art::create("app_icon"));
  stage.setIcon(*icon);
}

}  // namespace

int main(int argc, char** argv) {
  bg::Launch launch;
  const bg::GameOptions options{
      {{"edition", "mobile (default), web or local", "NAME", &launch.edition},
       {"state", "The build state: DEV, QA or PROD (default)", "NAME", &launch.state},
       {"device",
        "android-phone (default), android-tablet, iphone or ipad; append -no-messenger for the "
        "mobile edition without the messenger",
        "NAME", &launch.device}},
      [&] { return launch.screen(); }};
  const auto game = [&] {
    prepare();
    launch.start();
  };
  const auto gallery = [] {
    prepare();
    bg::showGallery();
  };
  return bg::runProgram(argc, argv, game, gallery, options);
}
