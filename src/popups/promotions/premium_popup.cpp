/*
 * Shows one of three pictures, depending on what the hosting page says about the subscription.
 * init() asks for the state and starts loading; backgroundLoaded() then adds the buttons, whose
 * places depend on the picture's position and width. Subscribing and cancelling are calls to the
 * page and leave the popup open.
 */
#include "popups/promotions/premium_popup.h"

#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

// The place of the close button from the picture's top-left corner.
constexpr Point CLOSE_PLACE{702, 22};
constexpr Point CANCEL_PLACE{50, 540};
constexpr double SUBSCRIBE_Y = 470;
// Between the right edges of the subscribe button and the picture.
constexpr double RIGHT_GAP = 50;

Text setting(const char* key) {
  return fromJson<Text>(StaticConfig->config->popups["premium"][key]);
}

Value callPage(const std::string& function) {
  return JavaScript::call("qdr.bg.user.subscriptions." + function);
}

Text askState() {
  // The trial question is asked only of an active subscription.
  if (!fromJson<bool>(callPage("isFbSubscriptionActive"))) return PremiumPopup::NORMAL;
  return fromJson<bool>(callPage("isTrial")) ? PremiumPopup::TRIAL : PremiumPopup::ACTIVE;
}

}  // namespace

Ref<PremiumPopup> PremiumPopup::getInstance() {
  static const PerWorld<PremiumPopup> popup;
  return &*popup;
}

PremiumPopup::PremiumPopup() : PicturePopup(make<Container>()) {}

void PremiumPopup::init() {
  if (StaticConfig->config->popups["premium"].isNull() || !JavaScript::available()) {
    return removeMyself();
  }
  // getInstance() hands out the same popup each time, so buttons of an earlier showing may still
  // be here.
  asset()->removeAll();
  state_ = askState();
  const char* subscribed = state_ == TRIAL ? "backgroundTrial" : "backgroundActive";
  loadBackground(setting(state_ == NORMAL ? "background" : subscribed));
}

void PremiumPopup::backgroundLoaded(const Ref<Container>& picture) {
  // Moves the container's origin to the picture's top-left corner, from which the button places
  // count.
  asset()->moveTo(picture->x(), picture->y());
  addButton(assets()->closeBtn(), CLOSE_PLACE, "premiumPopup.closeBtn",
            {this, &Popup::removeMyself});
  if (state_ != NORMAL) {
    addButton(assets()->newPremiumCancelButton(), CANCEL_PLACE, "premiumPopup.cancelBtn",
              {this, [] { callPage("cancelPremium"); }});
    return;
  }
  const Ref<Clip> art = assets()->newPremiumSubscribeButton();
  // With a picture 760 wide and a button 200 wide, x is 760 - 50 - 200 = 510.
  const Ref<Button> subscribe =
      addButton(art, {picture->width() - RIGHT_GAP - art->width(), SUBSCRIBE_Y},
                "premiumPopup.subscribeBtn", {this, [] { callPage("createPremium"); }});
  if (!setting("btnTitle").empty()) subscribe->setLabel(setting("btnTitle"));
}

}  // namespace bg
