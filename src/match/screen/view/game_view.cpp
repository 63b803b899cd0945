/*
 * Builds the match screen from stacked layers and arranges its parts around a centre origin.
 * `init` creates the parts and picks one of two shapes: a side bar on phones, or a top bar with a
 * button row and a store tab elsewhere. `setSize` stores the screen's rectangle in `box_`, which
 * the placing methods read, so `init` has to come first. The bar is sized before the rest, because
 * its scale and its avatars' positions decide where the footer, the board and the cards go.
 */
#include "match/screen/view/game_view.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "match/screen/features/game_features.h"
#include "match/screen/view/game_side_bar.h"
#include "match/screen/view/game_top_bar.h"
#include "minigames/hub/mini_game_config.h"
#include "minigames/hub/mini_game_container.h"
#include "popups/tutorial/tutorial.h"
#include "runtime/art/art.h"
#include "store/items/store_container.h"

#include <algorithm>

namespace bg {

namespace {

// The height of what shows, in board units. A phone shows little more than the playing field;
// others show the whole frame.
constexpr double FIELD_HEIGHT = 500;
// The point of the board, in its own units, that is put at the middle of the screen's height. At a
// scale of 2 the board therefore moves up by 36.
constexpr double FIELD_MIDDLE_Y = 18;
constexpr double FIELD_WIDTH = 665;     // from the "Double" button to the end of the right tray
constexpr double FIELD_MIDDLE_X = 326;  // from that button's left edge
constexpr double FRAME_WIDTH = 740;
constexpr double FRAME_HEIGHT = 548;
constexpr double FRAME_MIDDLE_Y = 28;

// Unscaled size; the layout multiplies it by the bar's current scale.
constexpr double TOP_BAR_HEIGHT = 66;
constexpr double STORE_TAB_WIDTH = 56;

// Returns the part with its own type, so that creating, adding and storing it fit in one
// expression.
template <class Part>
Ref<Part> addTo(const Ref<Container>& layer, Ref<Part> part) {
  layer->add(part);
  return part;
}

}  // namespace

// Runs from the member initialisers, so the order in which the layers are declared is their
// stacking order. Moving a declaration changes what covers what.
Ref<Container> GameView::createLayer() {
  const auto layer = make<Container>();
  add(layer);
  return layer;
}

void GameView::init(const Ref<Container>& board) {
  layerTutorial_->setPointerEnabled(false);
  layerLevelUpPopup_->setPointerEnabled(false);
  // Unlike the two layers above, these have their children switched off as well.
  for (const Ref<Container>& layer : {layerChatBubble_, layerXP_}) {
    layer->setPointerEnabled(false);
    layer->setChildrenEnabled(false);
  }
  Tutorial::setLayer(layerTutorial_);

  using Whose = UserDetails::Whose;
  myDetails_ = addTo(layerUserDetails_, ui.own(make<UserDetails>(layerTutorial_, Whose::OWN)));
  opDetails_ = addTo(layerUserDetails_, ui.own(make<UserDetails>(layerTutorial_, Whose::OPPONENT)));
  msmGame_ = ui.own(make<PopupManager>(layerGamePopups_));
  msmMeta_ = ui.own(make<PopupManager>(layerMetaPopups_));
  msmJava_ = ui.own(make<PopupManager>(layerJavaPopups_));
  chat_ = addTo(layerChat_, ui.own(make<Chat>()));
  myBubble_ = addTo(layerChatBubble_, ui.own(make<ChatBubble>()));
  opBubble_ = addTo(layerChatBubble_, ui.own(make<ChatBubble>()));
  opBubble_->flip();
  // The board does not pass through `ui.own`, because it is borrowed; `dispose` detaches it
  // instead.
  board_ = addTo(layerGame_, board);

  if (Environment::isPhone()) {
    createSideBar();
  } else {
    createTopBar();
  }
  // Both branches have set `resignBtn_` and `topBar_` by now, so these steps cannot move above
  // them.
  resignBtn_->setEnabled(false);
  layerTopBar_->add(ui.own(topBar_));
}

// The bar brings its own store and resign buttons, so `buttons_` stays null. The chat and the
// bubbles still exist, in hidden layers, and can be used without a null check.
void GameView::createSideBar() {
  const auto bar = make<GameSideBar>();
  topBar_ = bar;
  storeBtn_ = bar->storeBtn();
  resignBtn_ = bar->resignBtn();
  for (const Ref<Container>& layer : {layerButtons_, layerChat_, layerChatBubble_}) {
    layer->setVisible(false);
  }
}

void GameView::createTopBar() {
  topBar_ = make<GameTopBar>();
  buttons_ = addTo(layerButtons_, ui.own(make<ButtonRow>()));
  resignBtn_ = buttons_->resignBtn;
  const auto tab = make<Button>(Art::create("game_store_tab"), "gameView.storeBtn");
  tab->setLabel(I18n::getVar("Store"));
  storeBtn_ = addTo(layerStore_, ui.own(tab));
}

void GameView::postConstruct() {
  ui.onDispatcher(GameTournament::SHOW_TIMER_TOOLTIP, {this, &GameView::showTimerTooltip});
}

void GameView::showTimerTooltip() {
  if (const Ref<TextField> timer = topBar_->matchTimer()) {
    GameFeatures->tournament->showTimerTooltip(timer);
  }
}

// A box of 1000 by 600 becomes x -500, y -300, with its right edge at 500 and its bottom at 300.
void GameView::setSize(double w, double h) {
  if (!Environment::isPhone()) w = std::min<double>(w, DisplayPort::instance()->portWidth());
  box_ = {-w / 2, -h / 2, w, h};
  topBar_->setSize(w, h);
  // The footer precedes the board, whose room depends on the scale that the chat gets here.
  placeFooter();
  placeBoard();
  placeCards();
  placePanels();
}

/// On a narrow page the chat and the buttons would overlap, so they shrink like the bar at the top.
void GameView::placeFooter() {
  if (Environment::isPhone()) return;
  const double scale = topBar_->scaleX();
  chat_->setScale(scale);
  chat_->moveTo(box_.x, box_.bottom());
  // The chat's scale multiplies this width again, hence the division: 1000 at a scale of 0.8 is
  // set as 1250.
  chat_->setWidth(box_.width / scale);
  buttons_->setScale(scale);
  buttons_->moveTo(box_.right(), box_.bottom());
  storeBtn_->moveTo(box_.x, 0);
}

/// The board fills the room that the bars leave.
void GameView::placeBoard() {
  if (Environment::isPhone()) return placePhoneBoard();
  const double top = TOP_BAR_HEIGHT * topBar_->scaleY();
  const double bottom = chat_->getFooterHeight() * chat_->scaleY();
  // The tighter direction wins. With a box of 1000 by 700, an unscaled bar and a footer of 40, the
  // height allows 594 / 548 = 1.08 and the width 888 / 740 = 1.2, so the scale is 1.08.
  const double scale = std::min((box_.height - top - bottom) / FRAME_HEIGHT,
                                (box_.width - 2 * STORE_TAB_WIDTH) / FRAME_WIDTH);
  board_->setScale(scale);
  // The first term is the middle of the room between the bars; the second lifts the frame's own
  // middle to that point.
  board_->moveTo(0, (top - bottom) / 2 - FRAME_MIDDLE_Y * scale);
}

/// The board fills the height. On a nearly square screen, where it would then be too wide, it fills
/// the room beside the bar, and the dice of "Double or nothing" follow it.
void GameView::placePhoneBoard() {
  const double barEnd = box_.x + GameSideBar::WIDTH * topBar_->scaleX();
  const double byHeight = box_.height / FIELD_HEIGHT;
  const double byWidth = (box_.right() - barEnd) / FIELD_WIDTH;
  const Point usual{GameSideBar::WIDTH / 2, -FIELD_MIDDLE_Y * byHeight};
  board_->setScale(std::min(byHeight, byWidth));
  if (byHeight <= byWidth) return board_->moveTo(usual);
  board_->moveTo(barEnd + FIELD_MIDDLE_X * byWidth, -FRAME_MIDDLE_Y * byWidth);
  // The dice layer is laid out for the usual board. Scaling by this ratio and shifting by the
  // difference keeps each point of it over the same spot of the board: 0.9 against a usual 1.2
  // gives 0.75.
  const double change = byWidth / byHeight;
  layerDices_->setScale(change);
  layerDices_->moveTo(board_->x() - change * usual.x, board_->y() - change * usual.y);
}

void GameView::placeCards() {
  constexpr double PHONE_CARD_X = 90;  // in the bar's units
  constexpr double BELOW_BAR = 68;
  // Measured in this view's coordinates, so the bar must already have its final size.
  const Rect mine = topBar_->myAvatar()->boundsIn(*this);
  const Rect theirs = topBar_->opAvatar()->boundsIn(*this);
  // The bubbles are left unplaced on phones, where their layer is hidden.
  if (Environment::isPhone()) {
    const double x = box_.x + PHONE_CARD_X * topBar_->scaleX();
    myDetails_->moveTo(x, mine.y + mine.height / 2);
    opDetails_->moveTo(x, theirs.y + theirs.height / 2);
    return;
  }
  const double y = box_.y + BELOW_BAR * topBar_->scaleY();
  myDetails_->moveTo(mine.x, y);
  opDetails_->moveTo(theirs.x + theirs.width, y);
  myBubble_->moveTo(mine.x + mine.width, y);
  opBubble_->moveTo(theirs.x, y);
}

void GameView::placePanels() {
  const double footer = Environment::isPhone() ? 0 : Environment::isMobile() ? 51 : 33;
  StoreContainer::INSTANCE()->setLayer(layerStore_, box_.height / 2 - footer * chat_->scaleY());
  // The mini games may load after the first layout, which is why `showMiniGameButtons` runs this
  // method again.
  if (MiniGameConfig::getInstance()->isMinigamesLoaded()) {
    MiniGameContainer::getInstance()->setLayer(layerBaseMiniGame_, ButtonRow::BUTTON_SIZE + 7);
  }
}

void GameView::showMiniGameButtons() {
  // Phones have no button row.
  if (!buttons_) return;
  buttons_->showMiniGameButtons();
  placePanels();
}

void GameView::dispose() {
  ui.dispose();
  // The board is detached if it still lies in this view; one that has since moved to another
  // parent stays there.
  if (board_ && board_->parent() == layerGame_) board_->detach();
  board_ = nullptr;
}

}  // namespace bg
