/*
 * Collects an e-mail address and registers it through the service. wireInput() keeps what the
 * player typed in typed_, apart from the placeholder that the field may show; join() checks and
 * sends it. The answer brings a coupon id for Globals or closes the popup.
 */
#include "popups/promotions/register_email_popup.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/display/display_event.h"
#include "runtime/display/text/text_event.h"
#include "runtime/formats/reg_exp.h"

#include <utility>

namespace bg {

namespace {

constexpr std::uint32_t BLACK = 0x000000;
constexpr std::uint32_t RED = 0xFF0000;
constexpr std::size_t LONGEST_ADDRESS = 254;

constexpr std::pair<const char*, const char*> BUILT_IN_TEXTS[] = {
    {"bck/title1", "Are you a"},           {"bck/title2", "yet?"},
    {"bck/txt1", "Welcome Bonus!"},        {"bck/txt2", "Free Monthly Gift!"},
    {"bck/txt3", "Personal VIP Manager!"}, {"bck/txt4", "Early Access to New Content!"},
    {"bck/txt5", "And Much More!"},
};

bool isAddress(const Text& text) {
  const RegExp rule(R"(^[a-z0-9][-._a-z0-9]*@([a-z0-9][-_a-z0-9]*\.)+[a-z]{2,6}$)", "");
  return !text.empty() && rule.replace(text, "").empty();
}

}  // namespace

RegisterEmailPopup::RegisterEmailPopup(Text bgUrl, Callback<> closeCallback)
    : PicturePopup(assets()->newRegisterEmailPopup()),
      bgUrl_(std::move(bgUrl)),
      closeCallback_(std::move(closeCallback)),
      placeholder_(I18n::getVar("Type your email")) {}

void RegisterEmailPopup::init() {
  wireInput();
  ui.button("join_btn", "registerEmailPopup.joinBtn", I18n::getVar("Join"),
            {this, &RegisterEmailPopup::join});
  ui.button("close_btn", "registerEmailPopup.closeBtn", {this, &RegisterEmailPopup::close});
  // Shown only if the picture fails.
  ui.hide("bck");
  loadBackground(bgUrl_.empty() ? fromJson<Text>(StaticConfig->config->user_info.vip["bg"])
                                : bgUrl_);
}

// Unlike the base class, keeps the popup open, so the form works without the picture.
void RegisterEmailPopup::backgroundFailed(const Text&) {
  for (const auto& [path, text] : BUILT_IN_TEXTS) ui.text(path, I18n::getVar(text));
  ui.show("bck");
}

void RegisterEmailPopup::wireInput() {
  input_ = ui.text("input_txt", placeholder_);
  input_->setEditable(true);
  input_->setMultiline(false);
  input_->setMaxLength(LONGEST_ADDRESS);
  const auto focused = [this] {
    // The placeholder is ordinary text in the field and must go before the player types.
    if (input_->text() == placeholder_) input_->setText("");
    input_->setFormat({.colour = BLACK});
  };
  ui.on(input_, DisplayEvent::FOCUS_IN, {this, focused});
  ui.on(input_, TextEvent::CHANGE, {this, [this] { typed_ = input_->text(); }});
  ui.on(input_, DisplayEvent::FOCUS_OUT,
        {this, [this] { input_->setText(typed_.empty() ? placeholder_ : typed_); }});
}

void RegisterEmailPopup::join() {
  // Tests typed_, not the field, which may hold the placeholder. The red lasts until the field
  // gets the focus again.
  if (!isAddress(typed_)) return input_->setFormat({.colour = RED});
  // Prevents a second request while the first is under way.
  ui.get<Button>("join_btn")->setEnabled(false);
  ui.onService(BGLoaderEvent::EMAIL_REGISTRATION_SUCCESS, {this, &RegisterEmailPopup::registered});
  ui.onService(BGLoaderEvent::EMAIL_REGISTRATION_FAILED, {this, &RegisterEmailPopup::close});
  service()->registerEmail(typed_);
}

void RegisterEmailPopup::registered(const BGLoaderEvent& result) {
  // Null data closes the popup just as EMAIL_REGISTRATION_FAILED does.
  if (result.data.isNull()) return close();
  const auto couponId = fromJson<Text>(result.data["id"]);
  if (!couponId.empty()) Globals->setCoupon(couponId);
}

void RegisterEmailPopup::close() {
  // Emptied before the call, so the callback runs at most once.
  if (const Callback<> callback = std::exchange(closeCallback_, {})) callback();
  removeMyself();
}

}  // namespace bg
