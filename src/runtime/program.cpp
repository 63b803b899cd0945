/*
 * Turns the command line into a running world and its end into an exit status. parse() lets GLib
 * fill in the options and checks them; run() then builds clock, loop, network and world, each
 * resting on those before it, starts the game or gallery and stays in the loop until Program stops
 * it. Input comes either from the window or from commands, and both can quit through the same
 * method. Exceptions that leave parse() or run() become status 2.
 */
#include "runtime/program.h"

#include "runtime/device/device.h"
#include "runtime/device/heap.h"
#include "runtime/display/stage.h"
#include "runtime/driver/command_input.h"
#include "runtime/driver/driver.h"
#include "runtime/input/window_events.h"
#include "runtime/network/real_network.h"
#include "runtime/network/slow_network.h"
#include "runtime/sound/sound.h"
#include "runtime/storage/folder.h"
#include "runtime/world/fast_clock.h"
#include "runtime/world/loop.h"
#include "runtime/world/world.h"

#include <SDL2/SDL_filesystem.h>
#include <SDL2/SDL_stdinc.h>
#include <glib.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <memory>
#include <random>

namespace bg {

namespace {

// The flags are gboolean because GLib writes through pointers to that type, which is wider than
// bool. The seed is random unless the option overwrites it.
struct Options {
  gboolean gallery = FALSE;
  gboolean headless = FALSE;
  gboolean fast = FALSE;
  ScreenSize screen;
  SlowNetwork::Delay delay;
  gint64 seed = std::random_device()();
  std::string files;
  std::string settings;
};

using Word = std::unique_ptr<char, decltype(&g_free)>;

/// The platform's data folder for this program.
std::string usualFolder() {
  // SDL allocates the path, so SDL_free releases it. Null becomes an empty text, with which run()
  // claims no folder.
  const std::unique_ptr<char, decltype(&SDL_free)> folder(SDL_GetPrefPath("", g_get_prgname()),
                                                          SDL_free);
  return folder ? folder.get() : "";
}

ScreenSize screenOf(ScreenSize screen, const char* size, double dpi) {
  char rest = 0;
  // The final %c catches trailing text: "800x600" fills two fields and passes, "800x600px" fills
  // three and is refused.
  if (size != nullptr &&
      std::sscanf(size, "%lfx%lf%c", &screen.width, &screen.height, &rest) != 2) {
    throw Error(std::string("No size: ") + size);
  }
  if (size != nullptr) screen.grows = false;
  // NaN stands for an option that was not given.
  if (!std::isnan(dpi)) screen.dpi = dpi;
  // Written as what is allowed, so that NaN, for which each comparison is false, is refused too.
  const auto possible = [](double pixels) { return pixels >= 1 && pixels <= 16384; };
  if (!possible(screen.width) || !possible(screen.height) || !possible(screen.dpi)) {
    throw Error("No screen is of that size");
  }
  return screen;
}

/// Reads "20-150", or one number.
SlowNetwork::Delay delayOf(const char* range) {
  SlowNetwork::Delay delay;
  char rest = 0;
  // "20-150" fills two fields here. "20" fills one and is taken by the second scan, giving 20 to
  // 20. "20-150ms" fills three here and two there, so it is neither. "-5" passes as a number but
  // is refused below as negative.
  const bool isRange = std::sscanf(range, "%d-%d%c", &delay.shortest, &delay.longest, &rest) == 2;
  const bool isNumber = !isRange && std::sscanf(range, "%d%c", &delay.shortest, &rest) == 1;
  if (isNumber) delay.longest = delay.shortest;
  if (!(isRange || isNumber) || delay.shortest < 0 || delay.longest < delay.shortest) {
    throw Error(std::string("No delay: ") + range);
  }
  return delay;
}

Options parse(int argc, char** argv, const GameOptions& own) {
  Options options;
  char* sizeWord = nullptr;
  char* filesWord = nullptr;
  char* settingsWord = nullptr;
  char* delayWord = nullptr;
  double dpi = NAN;
  std::vector<GOptionEntry> entries{
      {"gallery", 0, 0, G_OPTION_ARG_NONE, &options.gallery, "Show all art in place of the game",
       nullptr},
      {"headless", 0, 0, G_OPTION_ARG_NONE, &options.headless,
       "Open no window; read commands from standard input", nullptr},
      {"size", 0, 0, G_OPTION_ARG_STRING, &sizeWord,
       "Size of the screen in pixels (default: the device's)", "WxH"},
      {"dpi", 0, 0, G_OPTION_ARG_DOUBLE, &dpi, "Pixels per inch (default: the device's)", "N"},
      {"seed", 0, 0, G_OPTION_ARG_INT64, &options.seed,
       "Fix all that is random (default: a new seed)", "N"},
      {"fast", 0, 0, G_OPTION_ARG_NONE, &options.fast,
       "Jump to the next moment at which something is due", nullptr},
      {"delay", 0, 0, G_OPTION_ARG_STRING, &delayWord,
       "Milliseconds that each message takes each way, such as 20-150 (default: none)", "RANGE"},
      {"files", 0, 0, G_OPTION_ARG_FILENAME, &filesWord,
       "Where to keep what is stored (default: the user's data folder; memory with --headless)",
       "FOLDER"},
      {"settings", 0, 0, G_OPTION_ARG_FILENAME, &settingsWord,
       "Read addresses and keys from there, not from settings.json", "FILE"}};
  // Has its full size from the start, because GLib is given the addresses of its elements; growing
  // it later would leave them dangling.
  std::vector<char*> ownWords(own.options.size());
  for (std::size_t i = 0; i < ownWords.size(); ++i) {
    const GameOptions::Option& option = own.options[i];
    entries.push_back(
        {option.name, 0, 0, G_OPTION_ARG_STRING, &ownWords[i], option.help, option.valueName});
  }
  // GLib finds the end of the list by an entry without a name.
  entries.emplace_back();

  const std::unique_ptr<GOptionContext, decltype(&g_option_context_free)> context(
      g_option_context_new(nullptr), g_option_context_free);
  g_option_context_add_main_entries(context.get(), entries.data(), nullptr);
  g_set_print_handler(
      [](const char* text) { std::cout << text << std::flush; });  // UTF-8 in any locale
  GError* problem = nullptr;
  const bool valid = g_option_context_parse(context.get(), &argc, &argv, &problem) != FALSE;
  // Owned before the result is checked, so that the texts are also freed when an error is thrown.
  const Word size(sizeWord, g_free);
  const Word files(filesWord, g_free);
  const Word settings(settingsWord, g_free);
  const Word delay(delayWord, g_free);
  // An option that was not given leaves its target as it was. This has to come before
  // own.screen(), which may depend on these values.
  for (std::size_t i = 0; i < ownWords.size(); ++i) {
    if (const Word word{ownWords[i], g_free}) *own.options[i].value = word.get();
  }
  if (!valid) {
    // Copied first, since the message is freed with the error.
    const std::string message = problem->message;
    g_error_free(problem);
    throw Error(message);
  }
  // GLib removes the options it knows from argv, so only the program's name should remain.
  if (argc > 1) throw Error(std::string("Unknown argument ") + argv[1]);

  options.screen = screenOf(own.screen(), size.get(), dpi);
  // A given folder wins; otherwise a headless run stores in memory. The usual folder is asked for
  // last, because SDL creates it when asked.
  options.files = files ? files.get() : options.headless ? "" : usualFolder();
  if (settings) options.settings = settings.get();
  if (delay) options.delay = delayOf(delay.get());
  return options;
}

/// Owns the source of input: the window's events or the driver's commands.
class Program : public Object {
 public:
  explicit Program(Loop& loop) : loop_(loop) {}

  void openWindow() {
    World::current().stage();  // opens the window; throws without a display
    window_ = make<WindowEvents>(Callback<>(this, &Program::quit));
  }
  void takeCommands() {
    Driver::current().add("quit", [this](Driver::Command&) {
      quit();
      return true;
    });
    commands_ = make<CommandInput>(loop_, Callback<>(this, &Program::quit));
  }
  // False with a window, where there is no command input.
  bool waitsForCommand() const { return commands_ && commands_->waits(); }

 private:
  void quit() { loop_.stop(); }

  Loop& loop_;
  Ref<WindowEvents> window_;
  Ref<CommandInput> commands_;
};

int run(const Options& options, const std::function<void()>& start) {
  if (!options.files.empty()) claimFolder(options.files);
  // Declared ahead of the clock, which refers to it, but filled in only once the program and the
  // network exist. That must happen before the clock first asks, since calling an empty function
  // throws.
  std::function<bool()> awaitsAnswer;
  std::unique_ptr<Clock> clock = std::make_unique<SystemClock>();
  if (options.fast) clock = std::make_unique<FastClock>([&] { return awaitsAnswer(); });
  Loop loop(*clock);
  RealNetwork real(loop);
  SlowNetwork slow(real, options.delay, static_cast<std::uint64_t>(options.seed));
  // With a longest delay of 0 the messages go straight to the real network.
  Network& network = options.delay.longest > 0 ? static_cast<Network&>(slow) : real;
  World world({.clock = *clock,
               .network = &network,
               .files = options.files,
               .settings = options.settings,
               .seed = static_cast<std::uint64_t>(options.seed),
               .width = options.screen.width,
               .height = options.screen.height,
               .dpi = options.screen.dpi,
               .visible = options.headless == FALSE,
               .windowGrows = options.screen.grows});
  // Program reaches the stage through World::current(), so the world has to be entered first.
  const World::Entered inside(world);
  world.onError(World::print);
  const auto program = make<Program>(loop);
  awaitsAnswer = [&] { return program->waitsForCommand() || network.awaits(); };
  if (options.headless) {
    program->takeCommands();
  } else {
    program->openWindow();
  }
  start();
  world.sound();  // begins to open the device, so that the first tap is heard
  loop.run();
  // Done before the incidents are read, so that one added during the exit is still printed and
  // gives status 1.
  world.serve([&] { world.device().exit(); });
  for (const std::string& incident : world.incidents()) std::cerr << incident << std::endl;
  const int status = world.incidents().empty() ? 0 : 1;
  // The system closes the window and the sound device. The game itself would wait for a sound
  // server that hangs, and keep the player's account in use.
  if (options.headless == FALSE) std::_Exit(status);
  // Only a headless run gets here. Its locals are destroyed in reverse order, so the world goes
  // before the network, loop and clock that it was given.
  return status;
}

}  // namespace

int runProgram(int argc, char** argv, const std::function<void()>& game,
               const std::function<void()>& gallery, const GameOptions& own) {
  keepLargeBlocks();
  try {
    const Options options = parse(argc, argv, own);
    return run(options, options.gallery ? gallery : game);
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 2;
  }
}

}  // namespace bg
