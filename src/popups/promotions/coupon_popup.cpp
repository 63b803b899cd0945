/*
 * Takes a coupon from the offer request to the player's answer. init() notes the coupon and asks
 * the service; the answer reaches gotOffer(), which loads the pictures and fills the art.
 * Accepting claims the coupon, and claimed() then leads either to a location or to close(). Both
 * ways out run through events that the popup dispatches on itself, and their listeners clear the
 * coupon in Globals before the popup goes. Failures on the way remove the popup without clearing
 * it.
 */
#include "popups/promotions/coupon_popup.h"

#include "app/app.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/loaders/x_loader.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

namespace bg {

namespace {

/// The centre of the further picture, except on phones.
constexpr Point IMAGE_CENTRE{-150, -55};

struct CouponOffer {
  // Empty when there is no offer to show; gotOffer() then removes the popup.
  Text background;
  Text image;
  Text title;
  Text description;
  Text btn;
  bool is_new = false;  ///< the player has not redeemed it yet
  std::int32_t amount = 0;
  // Goes with the amount, and like it is hidden when there is a further picture.
  Text text;
};
FIELDS(CouponOffer, background, image, title, description, btn, is_new, amount, text)

[[noreturn]] void throwPictureError(const Text& why) {
  throw Error("Coupon message: failed to load url= , e=" + why);
}

/// The lobby would offer the configuration's coupon again at each entry.
void forgetConfiguredCoupon(const Text& id) {
  // A reference, so the assignment below changes the loaded configuration itself. A different
  // coupon there stays.
  Value& configured = StaticConfig->config->user_info.coupon;
  if (fromJson<Text>(configured["cpn_id"]) == id) configured = nullptr;
}

}  // namespace

CouponPopup::CouponPopup() : PicturePopup(assets()->newCouponPopup()) {}

void CouponPopup::init() {
  coupon_ = Globals->coupon();
  // Hidden until the offer is known; PicturePopup shows the art again when loading ends.
  asset()->setVisible(false);
  ui.onService(BGLoaderEvent::GIVE_COUPON, {this, &CouponPopup::gotOffer});
  ui.answer().begin({this, &Popup::removeMyself});
  service()->giveCoupon(coupon_);
}

/// The answer to an earlier popup's request may come late.
bool CouponPopup::isAbout(const BGLoaderEvent& result) const {
  return fromJson<Text>(result.request["cpn_id"]) == coupon_;
}

void CouponPopup::gotOffer(const BGLoaderEvent& result) {
  // This check comes before unlisten(), so an answer about another coupon leaves the listener in
  // place for the right one.
  if (!isAbout(result)) return;
  service()->unlisten(BGLoaderEvent::GIVE_COUPON, {this, &CouponPopup::gotOffer});
  const auto offer = fromJson<CouponOffer>(result.data);
  if (offer.background.empty()) return removeMyself();
  if (!offer.is_new) forgetConfiguredCoupon(coupon_);

  loadBackground(offer.background);
  if (!offer.image.empty()) loadImage(offer.image);
  // A further picture takes the place of the prize. A new coupon with amount 500 and no image
  // shows "500"; with an image, the same amount is filled in but stays hidden.
  const bool showsPrize = offer.is_new && offer.image.empty();
  ui.text("tfCouponName", offer.title);
  ui.text("tfCouponDefinition", offer.description);
  ui.text("tfCouponCoins", std::to_string(offer.amount))
      ->setVisible(showsPrize && offer.amount != 0);
  ui.text("tfCouponCoinsDefinition", offer.text)->setVisible(showsPrize && !offer.text.empty());
  ui.show("oops", !offer.is_new);
  ui.button("closeBtn", "couponPopup.closeBtn", {this, &CouponPopup::close});
  ui.button("bottomBtn", "couponPopup.acceptBtn", offer.btn, {this, &CouponPopup::accept});
  ui.on(this, BGLoaderEvent::GET_COUPON_LEVEL, {this, &CouponPopup::playLocation});
  const auto leave = [this] {
    forgetCoupon();
    removeMyself();
  };
  ui.on(this, BGLoaderEvent::CLOSE_COUPON, {this, leave});
}

/// The offer can do without this picture, so its failure is only reported.
void CouponPopup::loadImage(const Text& url) {
  // The COMPLETE listener captures a raw pointer, so it does not own the loader.
  const auto loader = make<XLoader>();
  ui.on(loader, XLoader::COMPLETE,
        {this, [this, source = loader.get()] { placeImage(source->content()); }});
  ui.on(loader, XLoader::ERROR,
        {this, [](const ErrorEvent& error) { throwPictureError(error.text); }});
  loader->load(url);
}

void CouponPopup::placeImage(const Ref<DisplayObject>& image) {
  const bool isPhone = Environment::isPhone();
  // Limits the height and never enlarges. With art 600 high the limit is 330 off phones, so a
  // picture 660 high is scaled by 0.5 and one 300 high stays as it is.
  const double tallest = asset()->height() * (isPhone ? 0.4 : 0.55);
  if (image->height() > tallest) image->setScale(tallest / image->height());
  const Point centre = isPhone ? Point{ui.get("place")->x(), ui.get("place")->y()} : IMAGE_CENTRE;
  image->moveTo(centre.x - image->width() / 2, centre.y - image->width() / 2);
  asset()->add(image);
}

void CouponPopup::backgroundFailed(const Text& why) {
  // Removal comes first because the next call throws and does not return.
  removeMyself();
  throwPictureError(why);
}

void CouponPopup::accept() {
  ui.onService(BGLoaderEvent::CLAIM_COUPON, {this, &CouponPopup::claimed});
  service()->claimCoupon(coupon_);
}

void CouponPopup::claimed(const BGLoaderEvent& result) {
  if (!isAbout(result)) return;
  forgetConfiguredCoupon(coupon_);
  if (fromJson<bool>(result.data["st"])) service()->getCoinsStore();
  // Location 0 means that the coupon leads nowhere, so the popup just closes; 7 would travel in
  // GET_COUPON_LEVEL to playLocation().
  const auto locationId = fromJson<std::int32_t>(result.data["l"]);
  if (locationId == 0) return close();
  dispatch(BGLoaderEvent(BGLoaderEvent::GET_COUPON_LEVEL, locationId));
}

void CouponPopup::playLocation(const BGLoaderEvent& event) {
  // Cleared before the app hears of the location, so its listeners no longer find this coupon in
  // Globals.
  forgetCoupon();
  App::dispatchEvent(AppEvent::GOT_COUPON_LOCATION, event.data);
  removeMyself();
}

void CouponPopup::close() {
  dispatch(BGLoaderEvent(BGLoaderEvent::CLOSE_COUPON));
}

void CouponPopup::forgetCoupon() {
  // Another coupon may have been set since init(), for example by RegisterEmailPopup, and must
  // survive.
  if (Globals->coupon() == coupon_) Globals->setCoupon("");
}

}  // namespace bg
