/*
 * Fills the welcome popup from the bonus record in the configuration and leads the player on to a
 * match. init() parses the record, sets the texts and binds the buttons, checking with has() or
 * find() for the parts that some art lacks. Play and close both end in startMatch(), so a Close
 * event is tracked after PlayNow too, while the get button calls the page's purchase function and
 * leaves the popup open.
 */
#include "popups/promotions/welcome_bonus_popup.h"

#include "app/edition/environment.h"
#include "app/helpers/i18n.h"
#include "app/services/java_script.h"
#include "app/services/tracking.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/data/letter_case.h"

namespace bg {

namespace {

constexpr double WORD_GAP = 10;

struct WelcomeBonus {
  Text amount;
  Text title;  ///< of the offer to double the bonus
  Text price;
  Text btn_text;
};
FIELDS(WelcomeBonus, amount, title, price, btn_text)

void track(const char* action) {
  KontAgent::trackEvent("RegistrationBonus", action);
}

void purchase() {
  JavaScript::call("qdr.backgammon.store.purchaseDoubleRegistartion");
  track("Purchase");
}

}  // namespace

WelcomeBonusPopup::WelcomeBonusPopup(Callback<> playNewPlayerGame)
    : Popup(assets()->newWelcomeBonusPopup()), playNewPlayerGame_(std::move(playNewPlayerGame)) {}

void WelcomeBonusPopup::init() {
  // The configuration must be loaded before the popup opens, as it is read here directly.
  const auto bonus = fromJson<WelcomeBonus>(StaticConfig->config->user_info.welcome_bonus);
  ui.text("title_txt", upperCase(I18n::getVar("You just received a welcome bonus!")));
  showAmount(bonus.amount);
  if (ui.has("hint_txt")) ui.text("hint_txt", I18n::getVar(bonus.title) + bonus.price);
  // Decoration must not catch taps meant for the buttons.
  for (const char* name : {"play_btn_anim", "get_btn_anim"}) {
    if (const Ref<Container> animation = ui.find(name)) {
      animation->setPointerEnabled(false);
      animation->setChildrenEnabled(false);
    }
  }
  if (ui.has("play_btn_anim") && Environment::isAndroidTablet()) ui.hide("play_btn_anim");
  ui.button("play_btn", "welcomeBonusPopup.playBtn", upperCase(I18n::getVar("Play now")),
            {this, &WelcomeBonusPopup::play});
  ui.button("close_btn", "welcomeBonusPopup.closeBtn", {this, &WelcomeBonusPopup::startMatch});
  if (ui.has("get_btn")) {
    if (bonus.btn_text.empty()) return close();
    ui.button("get_btn", "welcomeBonusPopup.getBtn", upperCase(I18n::getVar(bonus.btn_text)),
              {this, [] { purchase(); }});
  }
  track("Show");
  KontAgent::trackAppLoading("welcome showed");
}

void WelcomeBonusPopup::showAmount(const Text& amount) {
  const Ref<TextField> value = ui.text("tokens_value_txt", amount);
  if (!ui.has("tokens_txt")) return;
  // Assumes that the amount is centred in its field: with x 100, width 80 and text width 40 the
  // text ends at 160, and the label starts at 170.
  ui.text("tokens_txt", I18n::getVar("Coins"))
      ->setX(value->x() + (value->width() + value->textWidth()) / 2 + WORD_GAP);
}

void WelcomeBonusPopup::play() {
  track("PlayNow");
  startMatch();
}

void WelcomeBonusPopup::close() {
  track("Close");
  removeMyself();
}

void WelcomeBonusPopup::startMatch() {
  close();
  playNewPlayerGame_();
}

}  // namespace bg
