#pragma once

#include "popups/popup.h"
#include "popups/popup_type.h"
#include "runtime/core/callback.h"

namespace bg {

/// The texts of a GeneralPopup, and what its buttons do before they close it.
struct GeneralPopupOptions {
  Dict texts;  ///< keyed by the names of the art's text fields
  Callback<> onAccept;
  Callback<> onCancel;
  Callback<> onClose;
  bool withAccept = false;
  bool withCancel = false;
  bool withClose = false;
  double closeAfter = 0;  ///< seconds until the close button shows
  Text acceptLabel = "Accept";
  Text cancelLabel = "Cancel";
};

/// A notice, question or wait message on any art. A button shows if it has a callback or is
/// requested; every button closes the popup.
///
///     make<GeneralPopup>(assets->newResignPopup(),
///                        GeneralPopupOptions{.texts = {{"title", "RESIGN"}, {"txt", question}},
///                                            .onAccept = {this, &StateGame::resign},
///                                            .withCancel = true});
class GeneralPopup final : public Popup {
 public:
  explicit GeneralPopup(const Ref<Container>& art, const GeneralPopupOptions& options = {});

  Value data;  ///< free for the caller's use

 private:
  Ref<Button> button(std::string_view name, bool isWanted, const Callback<>& onClick);
};

}  // namespace bg
