#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <functional>
#include <string_view>

namespace bg {

class StateBase;

/// Switches screens by name, for modules that cannot include them. The state machine registers
/// itself here at start-up; until then there is no screen.
class Screens {
 public:
  static constexpr const char* LOGIN = "StateLogin";
  static constexpr const char* LOAD = "StateLoad";
  static constexpr const char* LOBBY = "StateLobby";
  static constexpr const char* SINGLE = "StateSingle";
  static constexpr const char* MULTI = "StateMulti";
  static constexpr const char* TOURNAMENT_LOBBY = "StateTournamentLobby";
  static constexpr const char* TOURNAMENT_TREE = "StateTournamentTree";
  /// The kind of SINGLE and MULTI.
  static constexpr const char* GAME = "StateGame";

  virtual ~Screens() = default;
  static void setInstance(const Ref<Screens>& screens);

  static void setState(std::string_view name, bool fadeOut = false);
  /// Whether the current screen has that name, or is of that kind.
  static bool currentStateIs(std::string_view nameOrKind);
  /// The current screen; null before the first one.
  static Ref<StateBase> getState();

  struct Screen {
    Text name;
    Text kind;
    std::function<Ref<StateBase>()> make;
  };
  /// Each module registers its screens.
  static void add(const Screen& screen);

 protected:
  virtual void show(const Screen& screen, bool fadeOut) = 0;
  /// The current screen's entry; null before the first one.
  virtual const Screen* current() const = 0;
  virtual Ref<StateBase> view() const = 0;
};

}  // namespace bg
