#pragma once

#include "app/widgets/controls.h"
#include "config/locations/tournament_location.h"
#include "tournaments/bracket/avatar_states_animator.h"
#include "tournaments/bracket/transition_animator.h"
#include "tournaments/data/tournament_data.h"
#include "tournaments/data/tournament_notification.h"

#include <map>

namespace bg {

/// Fills the drawing of a bracket: who sits where, whose turn it is, who has won. It lasts for one
/// tournament, across the visits of the bracket screen.
class AbstractTournamentTree : public Object, public IDisposable {
 public:
  /// The child by whose size the drawing is fitted to the screen.
  static constexpr const char* BACKGROUND_NAME = "background";

  /// Built at its first use. Null in an edition without the drawing.
  const Ref<Container>& treeSprite();
  /// Takes the latest notification of each match, by match string.
  void updateTree(const TournamentData& data,
                  const std::map<std::string, TournamentNotification>& notifications);
  void dispose() override;

  virtual std::int32_t roundsNum() const = 0;
  /// Rounds are counted from 1.
  std::int32_t getMatchesNum(std::int32_t round) const { return 1 << (roundsNum() - round); }

 protected:
  explicit AbstractTournamentTree(Ref<TournamentLocation> location)
      : location_(std::move(location)) {}

  virtual Ref<Clip> createTree() const = 0;

 private:
  struct Panel {
    Ref<TransitionAnimator> transition;  ///< null once it has played
    std::array<Ref<AvatarStatesAnimator>, 2> seats;
  };
  /// A match, with all that its panel shows of it.
  struct Shown {
    const TournamentData& data;
    std::int32_t round;
    const TournamentMatch& match;
    const TournamentNotification* turn;  ///< null when none is known
    bool showsResult;
  };

  void prepare();
  void preparePanel(std::int32_t round, std::int32_t match);
  void fillPanel(const Shown& shown);
  static void fillSeat(AvatarStatesAnimator& seat, double userId, const Shown& shown);
  static Text labelOf(const Shown& shown);
  void transitionPlayed(const Text& panelName);

  const Ref<TournamentLocation> location_;
  Controls ui;
  std::map<std::string, Panel> panels_;  ///< by name
};

class TournamentTree4Players final : public AbstractTournamentTree {
 public:
  explicit TournamentTree4Players(const Ref<TournamentLocation>& location)
      : AbstractTournamentTree(location) {}
  std::int32_t roundsNum() const override { return 2; }

 private:
  Ref<Clip> createTree() const override;
};

class TournamentTree8Players final : public AbstractTournamentTree {
 public:
  explicit TournamentTree8Players(const Ref<TournamentLocation>& location)
      : AbstractTournamentTree(location) {}
  std::int32_t roundsNum() const override { return 3; }

 private:
  Ref<Clip> createTree() const override;
};

}  // namespace bg
