#pragma once

#include "app/widgets/controls.h"
#include "match/card/user_details.h"
#include "match/chat/chat.h"
#include "match/chat/chat_bubble.h"
#include "match/screen/view/button_row.h"
#include "match/screen/view/game_bar.h"
#include "popups/popup_manager.h"

namespace bg {

/// All that the game screen shows: the board, the bar, the player cards, the chat, the buttons and
/// three layers of popups. Its point 0,0 is the middle of the screen.
class GameView final : public Container, public Injected, public IDisposable {
 public:
  /// Builds the view, which must be on the stage. The match controller's display is only borrowed.
  void init(const Ref<Container>& board);
  void postConstruct() override;
  void setSize(double w, double h);
  void showMiniGameButtons();
  void dispose() override;

  const Ref<Container>& layerGame() const { return layerGame_; }
  const Ref<Container>& layerDices() const { return layerDices_; }
  const Ref<Container>& layerLevelUpPopup() const { return layerLevelUpPopup_; }
  const Ref<Container>& layerTutorial() const { return layerTutorial_; }
  const Ref<Container>& layerXP() const { return layerXP_; }

  const Ref<GameBar>& topBar() const { return topBar_; }
  const Ref<UserDetails>& myDetails() const { return myDetails_; }
  const Ref<UserDetails>& opDetails() const { return opDetails_; }
  const Ref<Chat>& chat() const { return chat_; }
  const Ref<ChatBubble>& myBubble() const { return myBubble_; }
  const Ref<ChatBubble>& opBubble() const { return opBubble_; }

  /// The flow of the match: start, resignation, result and what follows it.
  const Ref<PopupManager>& msmGame() const { return msmGame_; }
  /// Notices about coins and the opponent, above those of `msmGame`.
  const Ref<PopupManager>& msmMeta() const { return msmMeta_; }
  /// The connection's messages, above everything.
  const Ref<PopupManager>& msmJava() const { return msmJava_; }

  const Ref<Button>& storeBtn() const { return storeBtn_; }
  const Ref<Button>& resignBtn() const { return resignBtn_; }
  /// Null on phones.
  const Ref<ButtonRow>& buttons() const { return buttons_; }

 private:
  Ref<Container> createLayer();
  void createSideBar();
  void createTopBar();
  void placeFooter();
  void placeBoard();
  void placePhoneBoard();
  void placeCards();
  void placePanels();
  void showTimerTooltip();

  // The layers, bottom first.
  const Ref<Container> layerGame_ = createLayer();
  const Ref<Container> layerDices_ = createLayer();
  const Ref<Container> layerBaseMiniGame_ = createLayer();
  const Ref<Container> layerTopBar_ = createLayer();
  const Ref<Container> layerStore_ = createLayer();
  const Ref<Container> layerUserDetails_ = createLayer();
  const Ref<Container> layerChatBubble_ = createLayer();
  const Ref<Container> layerGamePopups_ = createLayer();
  const Ref<Container> layerMetaPopups_ = createLayer();
  const Ref<Container> layerLevelUpPopup_ = createLayer();
  const Ref<Container> layerChat_ = createLayer();
  const Ref<Container> layerButtons_ = createLayer();
  const Ref<Container> layerTutorial_ = createLayer();
  const Ref<Container> layerXP_ = createLayer();
  const Ref<Container> layerJavaPopups_ = createLayer();

  Controls ui;
  Ref<Container> board_;
  Ref<GameBar> topBar_;
  Ref<UserDetails> myDetails_;
  Ref<UserDetails> opDetails_;
  Ref<Chat> chat_;
  Ref<ChatBubble> myBubble_;
  Ref<ChatBubble> opBubble_;
  Ref<PopupManager> msmGame_;
  Ref<PopupManager> msmMeta_;
  Ref<PopupManager> msmJava_;
  Ref<Button> storeBtn_;
  Ref<Button> resignBtn_;
  Ref<ButtonRow> buttons_;
  Rect box_;  // the screen
};

}  // namespace bg
