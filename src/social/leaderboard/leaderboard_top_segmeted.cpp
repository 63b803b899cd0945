/*
 * Runs the rankings as a cycle of request and answer. Opening the popup, choosing a tab or
 * pressing the archive button leads to load(), which locks the tabs, empties the board and asks
 * the service; endLoading() unlocks them after an answer, a failure or a time-out. The type,
 * period and archive are both what is requested and what an answer is checked against, so the
 * handlers refuse to change them while isLoading_ is set. The first three entries of a reply go to
 * the podium and the others become rows, whose pictures load as they come into view. The countdown
 * runs beside this on a frame listener.
 */
#include "social/leaderboard/leaderboard_top_segmeted.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/display/display_event.h"
#include "runtime/world/world.h"
#include "social/leaderboard/leaderboard_scroller_item.h"

#include <algorithm>
#include <cmath>

namespace bg {

namespace {

using Board = LeaderboardTopSegmeted;

/// How far below the top of the list the own row stands after scrolling to it.
constexpr double OWN_ROW_MARGIN = 95;

double pictureSize() {
  return Environment::isPhone() ? 46 : 53;
}

// The first matching range wins if ranges overlap: with 4 to 10 listed before 8 to 20, place 9
// gets the item of the former.
std::int32_t prizeOf(std::int32_t position, const List<PrizeRange>& prizes) {
  for (const PrizeRange& range : prizes) {
    if (range.from <= position && position <= range.to) return range.item_id;
  }
  return LeaderboardScrollerItem::NO_PRIZE;
}

// Hours are not carried over into days: 90061 seconds split into 25 hours, 1 minute and 1 second.
Text clockText(double seconds) {
  return StaticGUI::zeroNum(std::floor(seconds / 3600)) + ":" +
         StaticGUI::zeroNum(std::floor(std::fmod(seconds, 3600) / 60)) + ":" +
         StaticGUI::zeroNum(std::fmod(seconds, 60));
}

}  // namespace

Ref<Board> Board::getInstance() {
  static const PerWorld<Board> board;
  return &*board;
}

Board::LeaderboardTopSegmeted()
    : Popup(assets()->newLeaderboardTop()), boardType_(StaticConfig->config->leaderboard_default) {
  ui.button("close_btn", "leaderboard.closeBtn",
            {this, [] { App::dispatchEvent(AppEvent::CLOSE_LEADERBOARD_TOP); }});
  ui.button("resultsButton", "leaderboard.resultBtn", {this, &Board::toggleArchive});
  createTabs();
  for (const char* name : {"top_user_1", "top_user_2", "top_user_3"}) {
    podium_.push_back(make<TopCard>(ui.get(name), pictureSize()));
  }

  const Rect list = ui.get("scroller")->bounds();
  // One icon serves all requests: load() adds it and endLoading() detaches it.
  loadingIcon_ = assets()->newLoadingIcon();
  loadingIcon_->moveTo(list.x + list.width / 2, list.y + list.height / 2);
  scroller_ = make<Scroller>(ui.get("scroller"), Scroller::Options{.barWidth = 7});
  ui.on(scroller_, ScrollerEvent::SCROLL_BAR, {this, &Board::loadAvatarsInView});
  ui.on(scroller_, PointerEvent::CLICK, {this, &Board::loadAvatarsInView});  // on the track

  ui.onService(BGLoaderEvent::LEADERBOARD_TOP_SEGMENTED_LOADED, {this, &Board::gotBoard});
  ui.onService(BGLoaderEvent::LEADERBOARD_TOP_SEGMENTED_FAILED,
               {this, [this](const BGLoaderEvent& result) {
                  // A late failure of an earlier request must not unlock the tabs while the
                  // current one is pending.
                  if (isAnswer(result)) endLoading();
                }});
  listen(DisplayEvent::ADDED, {this, &Board::opened});
  listen(DisplayEvent::REMOVED, {this, [this] {
                                   unlisten(DisplayEvent::FRAME, {this, &Board::updateCountdown});
                                 }});
}

void Board::createTabs() {
  using Choose = void (Board::*)(const Text&);
  // The tab's name is also the value sent to the service, which lets showTabs() find the current
  // tab by comparing names.
  const auto tab = [this](const char* child, const char* name, Choose choose) {
    const auto button = make<TabButton>(ui.get<Clip>(child), name);
    ui.on(button, PointerEvent::CLICK, {this, [=, this] { (this->*choose)(name); }});
    return button;
  };
  typeTabs_ = {tab("topTabFirst", "earns", &Board::chooseType),
               tab("topTabSecond", "richest", &Board::chooseType),
               tab("topTabThird", "winners", &Board::chooseType)};
  periodTabs_ = {tab("secTabFirst", "daily", &Board::choosePeriod),
                 tab("secTabSecond", "weekly", &Board::choosePeriod)};

  // The two period tabs close the gap of the third.
  periodTabs_[0]->setX(periodTabs_[0]->x() + (Environment::isPhone() ? 45 : 30));
  periodTabs_[1]->setX(periodTabs_[1]->x() + (Environment::isPhone() ? 70 : 35));
  ui.hide("secTabThird");
  ui.hide("secTabsBackground");
}

void Board::opened() {
  // The frame listener was dropped on removal and is attached only on the stage, so the kept time
  // is set again here.
  setExpiration(expiration_);
  if (!isLoading_) load();
}

// The tabs.

bool Board::hasPeriods() const {
  // No tab leads to "level" or "popular"; only the configured default can select them.
  return boardType_ != "richest" && boardType_ != "level" && boardType_ != "popular";
}

void Board::chooseType(const Text& boardType) {
  if (isLoading_ || boardType == boardType_) return;
  boardType_ = boardType;
  load();
}

void Board::choosePeriod(const Text& period) {
  if (isLoading_ || period == period_) return;
  period_ = period;
  // A newly chosen period starts with its current board, not with past results.
  archive_ = 0;
  load();
}

void Board::toggleArchive() {
  if (isLoading_) return;
  archive_ = archive_ == 0 ? -1 : 0;
  load();
}

/// A configured type without a tab marks the first one.
void Board::showTabs() {
  const auto isChosen = [this](const Ref<TabButton>& tab) { return tab->name() == boardType_; };
  for (const Ref<TabButton>& tab : typeTabs_) {
    tab->setCurrent(isChosen(tab));
    tab->setEnabled(!isLoading_);
  }
  if (std::ranges::none_of(typeTabs_, isChosen)) typeTabs_.front()->setCurrent(true);
  for (const Ref<TabButton>& tab : periodTabs_) {
    tab->setVisible(hasPeriods());
    tab->setCurrent(tab->name() == period_);
    tab->setEnabled(!isLoading_);
  }
  // This asks period() and not period_, which may still hold "daily" while a type without periods
  // shows.
  for (const char* part : {"resultsButton", "resultBtnBackground"})
    ui.show(part, period() == "daily");
  ui.get<Button>("resultsButton")
      ->setLabel(I18n::getVar(archive_ == 0 ? "Past results" : "Today results"));
}

// The board.

void Board::load() {
  // Set before showTabs(), which reads it to disable the tabs.
  isLoading_ = true;
  // A reload of today's board keeps its clock running; for any other board the clock is hidden at
  // once.
  setExpiration(isToday() ? expiration_ : 0);
  clearBoard();
  showTabs();
  asset()->add(loadingIcon_);
  // If no answer comes in time, the board stays empty but its tabs work again.
  ui.answer().begin({this, &Board::endLoading});
  service()->loadTopSegmented(boardType_, period(), archive_);
}

void Board::clearBoard() {
  for (const char* field : {"yourPlaceTxt", "yourPlaceField", "potText", "potField"})
    ui.hide(field);
  for (const Ref<TopCard>& card : podium_) {
    card->setVisible(false);
    // The cards are reused, so the info of the previous user must not carry over to the next.
    card->deactivateItem();
  }
  scroller_->clear();
}

/// After a time-out, the answer to an earlier request may still arrive.
bool Board::isAnswer(const BGLoaderEvent& result) const {
  // All three parameters have to match: a late "weekly" answer is dropped once the player has
  // moved on to "daily".
  const Dict& asked = result.request;
  return asked["type"] == Value(boardType_) && asked["period"] == Value(period()) &&
         asked["archive"] == Value(archive_);
}

void Board::endLoading() {
  ui.answer().end();
  // Must precede showTabs(), or the tabs would stay disabled.
  isLoading_ = false;
  showTabs();
  loadingIcon_->detach();
}

void Board::gotBoard(const BGLoaderEvent& result) {
  if (!isAnswer(result)) return;
  const auto board = fromJson<LeaderboardReply>(result.data);
  endLoading();
  // load() has cleared the board already, but a second answer to the same choice would otherwise
  // add its rows to those of the first.
  clearBoard();
  ui.get<Clip>("stand")->stopAt(hasPrizes() ? "cups" : "figures");
  setExpiration(isToday() && !board.expiration.isNull() ? fromJson<double>(board.expiration) : 0);

  const auto showFigure = [this](const char* caption, const char* field, const Text& text) {
    ui.show(caption);
    ui.text(field, text)->setVisible(true);
  };
  if (boardType_ == "earns" && !board.bestValue.isNull()) {
    showFigure("potText", "potField", "$" + StaticGUI::commaNum(fromJson<double>(board.bestValue)));
  }
  // If the player is not among the entries, the caption and the field stay hidden, as clearBoard()
  // left them.
  const auto mine = std::ranges::find(board.positions, Globals->userId, &LeaderboardUser::userID);
  if (mine != board.positions.end())
    showFigure("yourPlaceTxt", "yourPlaceField", StaticGUI::commaNum(mine->position));
  fillBoard(board);
  // The scroller's events cover later movement only, so the first screen of rows needs this call.
  loadAvatarsInView();
}

void Board::fillBoard(const LeaderboardReply& board) {
  const Text sign = boardType_ == "earns" || boardType_ == "richest" ? "$" : "";
  std::vector<Ref<DisplayObject>> rows;
  Ref<DisplayObject> ownRow;
  for (std::size_t i = 0; i < board.positions.size(); ++i) {
    const LeaderboardUser& user = board.positions[i];
    // The podium goes by the order of the reply, not by the position field. Of five entries three
    // fill the cards and two become rows; with only two entries the third card stays hidden.
    if (i < podium_.size()) {
      podium_[i]->setVisible(true);
      podium_[i]->setUser(user, sign);
      continue;
    }
    const std::int32_t prize =
        hasPrizes() ? prizeOf(user.position, board.prizes) : LeaderboardScrollerItem::NO_PRIZE;
    const auto row = make<LeaderboardScrollerItem>(user, sign, prize, pictureSize());
    if (!ownRow && row->isMine()) ownRow = row;
    rows.push_back(row);
  }
  scroller_->addItems(rows);
  // The row has its place only after addItems(). With a mask of 300 and a row height of 40, the
  // list scrolls if the row starts below 260; a row at 500 makes it scroll to 405, which leaves
  // the row 95 below the top.
  if (ownRow && ownRow->y() > scroller_->maskHeight() - ownRow->height()) {
    scroller_->scrollTo(ownRow->y() - OWN_ROW_MARGIN);
  }
}

void Board::loadAvatarsInView() {
  for (const Ref<DisplayObject>& item : scroller_->getSeenItems()) {
    // The cast relies on fillBoard() adding no other kind of item to the scroller.
    const auto row = item.as<LeaderboardScrollerItem>();
    row->loadAvatar();
    row->makeClickable(true);
  }
}

// The countdown.

void Board::setExpiration(double seconds) {
  expiration_ = seconds;
  for (const char* part : {"clockicon", "timeLeftTxt", "timeLeftField"}) ui.show(part, seconds > 0);
  if (stage()) listen(DisplayEvent::FRAME, {this, &Board::updateCountdown});
  // Resets the digits of the previous board, since updateCountdown() writes nothing when the time
  // is already past.
  ui.text("timeLeftField", clockText(0));
  updateCountdown();
}

void Board::updateCountdown() {
  // Both times are cut to whole seconds. At 0 the clock still shows and the listener stays; it
  // goes when the difference turns negative.
  const double left =
      std::floor(expiration_) - std::floor(World::current().clock().date().milliseconds / 1000);
  if (left >= 0) {
    ui.text("timeLeftField", clockText(left));
    return;
  }
  // With the time forgotten, the next call of opened() hides the clock.
  expiration_ = 0;
  unlisten(DisplayEvent::FRAME, {this, &Board::updateCountdown});
}

}  // namespace bg
