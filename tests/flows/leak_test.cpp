#include "app/screens/screens.h"
#include "app/shell.h"
#include "framework/logs/logger.h"
#include "match/items/player_items.h"
#include "runtime/art/art.h"
#include "runtime/art/art_file.h"
#include "runtime/core/census.h"
#include "runtime/data/bytes.h"
#include "runtime/world/timer.h"
#include "tests/flows/match_flow_test.h"
#include "tests/support/long_runs.h"

#include <map>
#include <set>

namespace bg {
namespace {

/// Living objects by class, listeners and running timers, of the app and the server.
using Counts = std::map<std::string, std::size_t>;

/// By how much a number may differ by chance, however many rounds are played.
const Counts CHANCE{
    // The moves of the last match, and what its views showed last.
    {"UserMove", 400},
    {"Picture", 10},
    {"Drawing", 2},
    // What the server sent last in a match that a reset has cut off.
    {"Box<bg::TopGotApiMessage>", 5},
    {"Box<bg::Got_operation_done>", 3},
    {"Box<bg::Got_state_change_verified>", 3},
    // The downloaded art of the last opponent's items.
    {"SvgFile", 2},
    {"SvgPicture", 120},
    {"Timeline", 8},
    // A sound is kept from its first use on.
    {"NamedSound", 5},
    {"Recording", 5},
};

/// A logger lives as long as the app, so none may be made for each match or session.
std::size_t countDuplicateLoggers() {
  std::set<std::string> names;
  for (const Logger& logger : Logger::all->ALL_LOGGERS) names.insert(logger.name());
  return Logger::all->ALL_LOGGERS.size() - names.size();
}

/// A symbol is kept from its first use on, which is up to chance.
void readAllArt() {
  for (const Text& name : Art::names()) Art::symbol(name);
}

/// Only some bots bring items, which stay until the next match.
void removeOpponentsItems() {
  const PlayerItems& items = PlayerItems::opponents();
  const Ref<VirtualItem> views[]{items.mascot, items.gift, items.bless, items.dice, items.cup};
  for (const Ref<VirtualItem>& view : views) view->removeWithContent();
}

/// Which downloaded drawings are still kept is up to chance. One beyond their limit displaces all.
void displaceRecentDrawings() {
  readArt(bytesOf("<svg viewBox='0 0 1 1'/>" + std::string(1'000'000, ' ')), "blank.vxf");
}

class LeakFlow : public MatchFlowTest {
 protected:
  /// The logs are off: they hold the last lines' values, and take many matches to fill up.
  TestApp& player() {
    return regularInLobby(
        {.device = TABLET, .beforeStart = [] { Logger::all->TURN_OFF_ALL = true; }});
  }

  /// Repeats what starts and ends in the lobby. The first two rounds fill the caches.
  void expectNoGrowth(TestApp& app, int rounds, const std::function<void()>& round) {
    app.run(readAllArt);
    for (int done = 0; done < 2; ++done) round();
    Counts before = countAtRest(app);
    for (const auto& [what, more] : CHANCE) before[what] += more;
    for (int done = 2; done < rounds; ++done) {
      round();
      ++before["User"];  // the registry keeps each opponent
    }
    for (const auto& [what, number] : countAtRest(app)) EXPECT_LE(number, before[what]) << what;
  }

  static void closePopupsUntilLobby(TestApp& app) {
    app.see("endGamePopup.playAgainBtn");
    for (int second = 0; second < 30 && !app.sees("lobbyTopBar.buyBtn"); ++second) {
      app.command("wait 1000");
      for (const char* popup : {"endGamePopup", "unlockLevelPopup", "offerPlayDONPopup"}) {
        app.command(std::string("tap-if ") + popup + ".closeBtn");
      }
    }
    app.until(isInLobby);
  }

 private:
  /// The least of several counts, which leaves out the polls and animations under way.
  Counts countAtRest(TestApp& app) {
    app.run(removeOpponentsItems);
    clock().wind(120'000);
    app.run(displaceRecentDrawings);
    Counts least = count(app);
    for (int sample = 0; sample < 20; ++sample) {
      clock().wind(700);
      Counts now = count(app);
      for (auto& [what, number] : least) number = std::min(number, now[what]);
    }
    return least;
  }

  Counts count(TestApp& app) {
    Counts counts{{"listeners", census_.countListeners()},
                  {"duplicate loggers", app.run(countDuplicateLoggers)}};
    for (const Object* object : census_.objects()) {
      ++counts[classNameOf(typeid(*object))];
      const auto* timer = dynamic_cast<const Timer*>(object);
      if (timer != nullptr && timer->running()) ++counts["running timers"];
    }
    return counts;
  }

  Census census_;
};

TEST_F(LeakFlow, MatchesLeaveNothingBehind) {
  TestApp& ann = player();
  expectNoGrowth(ann, runSize(4, 50), [&] {
    ann.command("server account?coins=5000");
    seekMatch(ann);
    waitForMatch(ann);
    ann.command("match");
    closePopupsUntilLobby(ann);
  });
}

TEST_F(LeakFlow, SessionResetsLeaveNothingBehind) {
  TestApp& ann = player();
  const auto reset = [&] {
    ann.run([] { Shell::instance()->resetApp(); });
    ann.until(isInLobby);
  };
  expectNoGrowth(ann, runSize(4, 20), [&] {
    seekMatch(ann);
    waitForMatch(ann);
    ann.command("turn");
    reset();
    ann.command("wait 60000");  // until the server has given the match up
    reset();
  });
}

}  // namespace
}  // namespace bg
