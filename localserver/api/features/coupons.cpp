// Coupons, each good once for each player, and the VIP sign-up, which earns one.

#include "localserver/api/api.h"
#include "localserver/api/features/features.h"
#include "localserver/api/lobby_popups.h"

#include <algorithm>

namespace bg::local {

namespace {

struct Coupon {
  std::string_view id;
  const char* title;
  const char* description;
  const char* button;
  std::int32_t coins;
  std::int32_t locationId = 0;  ///< played after the coupon is redeemed
  const char* image = nullptr;
};
constexpr const char* VIP_COUPON = "vip";
constexpr Coupon COUPONS[] = {
    {"gift", "A gift for you", "Thank you for playing with us!", "Collect", 1000},
    {VIP_COUPON, "Welcome to the club", "Your first gift as a VIP", "Collect", 2500},
    {"palace", "A royal invitation", "Take 500 coins to the Royal Palace", "Play now", 500, 1,
     "/client/popups/royal_palace.png"},
};

struct CouponBook {
  // An id stays here once its coupon is paid out, which is what makes a coupon good for one use.
  List<Text> redeemed;
  // A single id: a new order replaces the one before.
  Text offered;  ///< in the configuration
  Text vipAddress;
};
FIELDS(CouponBook, redeemed, offered, vipAddress)

/// Null for an unknown id, which anybody can write into a link.
const Coupon* couponOf(const Call& call) {
  const auto id = call.get<Text>("cpn_id");
  // Until an address is stored the VIP coupon counts as unknown, so a link with its id gives
  // nothing before the sign-up.
  if (id == VIP_COUPON && call.account.load<CouponBook>().vipAddress.empty()) return nullptr;
  const auto found = std::ranges::find(COUPONS, std::string_view(id), &Coupon::id);
  return found == std::end(COUPONS) ? nullptr : found;
}

Value issueCoupon(const Call& call) {
  const Coupon* coupon = couponOf(call);
  if (coupon == nullptr) return nullptr;
  // A used coupon is still described, with its title and amount but another text and an "OK"
  // button; the client learns from is_new that there is nothing to collect.
  const bool isOpen = !call.account.load<CouponBook>().redeemed.contains(Text(coupon->id));
  const bool hasImage = coupon->image != nullptr;
  const char* background = hasImage ? "/client/popups/invitation.png" : "/client/popups/coupon.png";
  return Dict{{"background", call.config.url(background)},
              {"image", hasImage ? call.config.url(coupon->image) : Text("")},
              {"title", coupon->title},
              {"description", isOpen ? coupon->description : "You have used this coupon already"},
              {"btn", isOpen ? coupon->button : "OK"},
              {"is_new", isOpen},
              {"amount", coupon->coins},
              {"text", "free coins"}};
}

Value giveUserCoupon(const Call& call) {
  const Coupon* coupon = couponOf(call);
  auto book = call.account.load<CouponBook>();
  // An unknown coupon and a used one get the same null reply, and neither changes the account.
  if (coupon == nullptr || book.redeemed.contains(Text(coupon->id))) return nullptr;
  // The mark and the coins belong to one transaction, so a failure in between leaves neither a
  // used coupon without coins nor coins without the mark.
  book.redeemed.add(Text(coupon->id));
  call.account.save(book);
  call.account.credit(coupon->coins, "coupon");
  return Dict{{"st", false}, {"l", coupon->locationId}};
}

Value vipEmail(const Call& call) {
  auto book = call.account.load<CouponBook>();
  book.vipAddress = call.get<Text>("e");
  // Checked before the save, so a refused address is not stored. Signing up again replaces the
  // address but leaves the redeemed coupons alone, and so earns no second gift.
  demand(book.vipAddress.find('@') != Text::npos, "An e-mail address has an @");
  call.account.save(book);
  // No coins are paid here. The reply names the coupon, which is redeemed through giveUserCoupon
  // like the others.
  return Dict{{"id", VIP_COUPON}};
}

/// coupon?id=gift
void offerCoupon(const Call& call) {
  auto book = call.account.load<CouponBook>();
  // The id is stored as it comes and looked up when the client asks for the coupon. An empty one
  // withdraws the offer.
  book.offered = call.get<Text>("id");
  call.account.save(book);
}

/// The VIP gift comes first, since the reply to the sign-up may not have reached the player. Empty
/// for none.
Text openCoupon(const CouponBook& book) {
  // With an address stored and "gift" on offer, this gives "vip" until that is redeemed, then
  // "gift", and after that the empty text.
  if (!book.vipAddress.empty() && !book.redeemed.contains(VIP_COUPON)) return VIP_COUPON;
  return book.redeemed.contains(book.offered) ? Text("") : book.offered;
}

void addCoupon(const Account& account, const Dict& config) {
  const auto book = account.load<CouponBook>();
  auto user = config["user_info"].as<Dict>();
  // The sign-up is no longer shown once an address is known, whether or not the gift has been
  // collected.
  user["vip"].as<Dict>().set("show", showsPopup(account, "vip") && book.vipAddress.empty());
  if (const Text id = openCoupon(book); !id.empty()) user.set("cpn", Dict{{"cpn_id", id}});
}

}  // namespace

void addCoupons(Api& api) {
  api.add("issueCoupon", issueCoupon);
  api.add("giveUserCoupon", giveUserCoupon);
  api.add("vipEmail", vipEmail);
  api.addOrder("coupon", offerCoupon);
  api.addToConfig(addCoupon);
}

}  // namespace bg::local
