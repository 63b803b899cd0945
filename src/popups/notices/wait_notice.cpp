#include "popups/notices/wait_notice.h"

#include "app/services/factory.h"
#include "popups/notices/general_popup.h"

namespace bg {

Ref<Popup> newWaitNotice(const Text& text, const Text& type) {
  const auto notice = make<GeneralPopup>(assets()->newGeneralPopup(),
                                         GeneralPopupOptions{.texts = {{"txt", text}}});
  notice->type = type;
  const auto icon = assets()->newLoadingIcon();
  icon->moveTo(0, notice->height() / 7);
  notice->add(icon);
  return notice;
}

}  // namespace bg
