#pragma once

#include "app/widgets/scroller.h"
#include "app/widgets/tab_button.h"
#include "popups/popup.h"
#include "social/leaderboard/top_card.h"

#include <vector>

namespace bg {

class BGLoaderEvent;

/// The global rankings: one board at a time, by type and period. It loads a board whenever it is
/// added to the stage, and asks to be removed with AppEvent::CLOSE_LEADERBOARD_TOP; no popup
/// manager runs it.
class LeaderboardTopSegmeted final : public Popup {
 public:
  /// The app's single instance, which keeps its tabs between openings.
  static Ref<LeaderboardTopSegmeted> getInstance();
  LeaderboardTopSegmeted();

  /// Loads the board of the current type, period and archive.
  void load();

 private:
  void createTabs();
  void opened();
  void chooseType(const Text& boardType);
  void choosePeriod(const Text& period);
  void toggleArchive();

  bool hasPeriods() const;
  Text period() const { return hasPeriods() ? period_ : "ever"; }
  bool isToday() const { return period() == "daily" && archive_ == 0; }
  bool hasPrizes() const { return boardType_ == "earns" && isToday(); }

  void showTabs();
  void clearBoard();
  bool isAnswer(const BGLoaderEvent& result) const;
  void gotBoard(const BGLoaderEvent& result);
  void endLoading();
  void fillBoard(const LeaderboardReply& board);
  void loadAvatarsInView();

  /// Shows the time that is left until then; 0 hides the clock.
  void setExpiration(double seconds);
  void updateCountdown();

  Text boardType_;
  Text period_ = "daily";     // kept while a type without periods shows
  std::int32_t archive_ = 0;  // -1: the previous period
  double expiration_ = 0;     // in seconds since 1970
  bool isLoading_ = false;

  std::vector<Ref<TabButton>> typeTabs_;
  std::vector<Ref<TabButton>> periodTabs_;
  std::vector<Ref<TopCard>> podium_;
  Ref<Scroller> scroller_;
  Ref<DisplayObject> loadingIcon_;
};

}  // namespace bg
