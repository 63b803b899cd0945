#include "app/edition/app_settings.h"
#include "app/edition/globals.h"
#include "framework/logs/print_log.h"
#include "gallery/gallery.h"
#include "runtime/art/art.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/program.h"
#include "runtime/world/world.h"
#include "shell/launch.h"

#include <SDL2/SDL_main.h>  // phones start the program through it

namespace {

/// Begins to print the log if it is asked for, reads the settings, which ends the program if they
/// are broken, and dresses the window.
void prepare(const std::string& log) {
  if (!log.empty()) bg::printLog(log);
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
  std::string log;
  const bg::GameOptions options{
      {{"edition", "mobile (default), web or local", "NAME", &launch.edition},
       {"state", "The build state: DEV, QA or PROD (default)", "NAME", &launch.state},
       {"device",
        "android-phone (default), android-tablet, iphone or ipad; append -no-messenger for the "
        "mobile edition without the messenger",
        "NAME", &launch.device},
       {"log", "Print the log to standard error: all, or one logger's lines, such as BGLoader",
        "NAME", &log}},
      [&] { return launch.screen(); }};
  const auto game = [&] {
    prepare(log);
    launch.start();
  };
  const auto gallery = [&] {
    prepare(log);
    bg::showGallery();
  };
  return bg::runProgram(argc, argv, game, gallery, options);
}
