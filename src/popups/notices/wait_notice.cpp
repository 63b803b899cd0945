/*
 * Builds on the general popup, which hides the close button when there is no callback, so the
 * delay then has no effect.
 */
#include "popups/notices/wait_notice.h"

#include "app/services/answer_wait.h"
#include "app/services/factory.h"
#include "popups/notices/general_popup.h"

namespace bg {

Ref<Popup> newWaitNotice(const Text& text, const Text& type, const Callback<>& onClose) {
  const GeneralPopupOptions options{
      .texts = {{"txt", text}}, .onClose = onClose, .closeAfter = AnswerWait::SECONDS};
  const auto notice = make<GeneralPopup>(assets()->newGeneralPopup(), options);
  notice->type = type;
  const auto icon = assets()->newLoadingIcon();
  // Taken before the icon is added: a height of 280 puts it at y = 40.
  icon->moveTo(0, notice->height() / 7);
  notice->add(icon);
  return notice;
}

}  // namespace bg
