/*
 * Passes one batch of friends to the hosting page through JavaScript and shows how many of the
 * selection are done. sendData resets the counters, registers the callback and calls the page;
 * confirmed then passes the names up, advances the bar and hides the clip.
 */
#include "social/pickers/progress_arrow.h"

#include "app/helpers/i18n.h"
#include "app/services/java_script.h"
#include "framework/records/from_json.h"
#include "social/pickers/free_gifts_popup_event.h"
#include "social/pickers/free_gifts_popup_model.h"

#include <algorithm>

namespace bg {

namespace {
constexpr const char* CONFIRMATION = "friendsReceivedMessage";
}

ProgressArrow::ProgressArrow(const Ref<Container>& clip, const Ref<DisplayObject>& line,
                             const Text& items)
    : ui(clip), line_(line) {
  ui.text("about_txt", I18n::getVar("You can only send 50 $items$ at a time", {{"items", items}}));
  line->setScaleX(0);
  clip->setPointerEnabled(false);
  clip->setChildrenEnabled(false);
  clip->setVisible(false);
}

void ProgressArrow::sendData(Dict payload) {
  auto to = payload["to"].as<List<Value>>();
  // Taken before the list is cut: with 120 friends, 50 are sent, and after their confirmation the
  // text reads 50 out of 120.
  total_ = to.size();
  sent_ = 0;
  showProgress();
  if (to.empty()) return JavaScript::removeCallback(CONFIRMATION);

  to.edit().resize(std::min(total_, FreeGiftsPopupModel::LIMIT));
  payload.set("to", to);
  ui.art()->setVisible(true);
  // Registered before the call, so that even an immediate answer finds it.
  JavaScript::addCallback(CONFIRMATION, {this, &ProgressArrow::confirmed});
  JavaScript::call("qdr.bg.user.facebook.sendInviteNotifications", payload);
}

void ProgressArrow::confirmed(const Value& names) {
  const auto sent = fromJson<List<Text>>(names);
  ui.art()->dispatch(FreeGiftsPopupEvent(FreeGiftsPopupEvent::ON_BATCH_SENT, Dict{{"sent", sent}}));
  // Keeps the bar within its full width if more names come back than were selected.
  sent_ = std::min(sent_ + sent.size(), total_);
  showProgress();
  ui.art()->setVisible(false);
}

void ProgressArrow::showProgress() {
  line_->setScaleX(total_ == 0 ? 0 : static_cast<double>(sent_) / static_cast<double>(total_));
  ui.text("progress_txt",
          I18n::getVar("Sent $sent$ out of $total$", {{"sent", sent_}, {"total", total_}}));
}

}  // namespace bg
