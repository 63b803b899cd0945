#pragma once

#include "popups/xp/xp_bar.h"

namespace bg {

/// The bar along the lobby's top edge: the balance, the ways into both stores, the XP bar and the
/// countdown of a special sale. Each edition has a subclass.
class ILobbyTopBar : public Container, public IDisposable {
 public:
  const Ref<XPBar>& xpBar() const { return xpBar_; }
  Ref<Button> buyBtn() const { return ui.get<Button>(BUY_BTN); }
  Ref<Button> storeBtn() const { return ui.get<Button>("store_btn"); }
  /// The bonus slot; null in the mobile edition.
  Ref<Button> slotBtn() const { return ui.find<Button>("slot_btn"); }
  Ref<TextField> tokensTF() const { return ui.get<TextField>(TOKENS_TF); }
  const Ref<Container>& layerDealspot() const { return layerDealspot_; }

  virtual void setBalance(std::int32_t tokens) = 0;
  /// Lays the bar out for a port of that width; the mobile bar keeps the layout of its art.
  void setWidth(double) override {}
  void dispose() override;

 protected:
  static constexpr const char* TOKENS_PANEL = "tokens_panel_mc";
  static constexpr const char* TOKENS_TF = "tokens_panel_mc/tokens_tf";
  static constexpr const char* BUY_BTN = "tokens_panel_mc/buy_btn";
  static constexpr const char* SALE_BTN = "tokens_panel_mc/sale_btn";

  ILobbyTopBar();
  /// Shows the special sale that is running, and those to come. Called once, by the subclass.
  void followSpecialSale(const Ref<Button>& button);
  /// Starts or stops the countdown. Starting it comes last, since that may end the sale at once.
  virtual void showSpecialSale(bool shows) = 0;

  /// Puts the sale button in place of the buy button.
  void showCoinsSale(bool isSale);
  void buyClicked();
  void storeClicked();

  Controls ui;
  Ref<XPBar> xpBar_;

 private:
  void specialSaleStarted();
  void specialSaleEnded();
  void specialSaleClicked();

  const Ref<Container> layerDealspot_ = make<Container>();
  bool showsSpecialSale_ = false;
};

}  // namespace bg
