#pragma once

#include "popups/popup.h"
#include "popups/popup_type.h"
#include "runtime/core/callback.h"

namespace bg {

/// What a GeneralPopup says, and what its buttons do before they close it.
struct GeneralPopupOptions {
  Dict texts;  ///< by the names of the art's text fields
  Callback<> onAccept;
  Callback<> onCancel;
  Callback<> onClose;
  bool withAccept = false;
  bool withCancel = false;
  bool withClose = false;
  Text acceptLabel = "Accept";
  Text cancelLabel = "Cancel";
};

/// A notice, a question or a wait, on whatever art it is given. A button of the art shows when it
/// has something to do, or is asked for; it closes the popup.
///
///     make<GeneralPopup>(assets->newResignPopup(),
///                        GeneralPopupOptions{.texts = {{"title", "RESIGN"}, {"txt", question}},
///                                            .onAccept = {this, &StateGame::resign},
///                                            .withCancel = true});
class GeneralPopup final : public Popup {
 public:
  explicit GeneralPopup(const Ref<Container>& art, const GeneralPopupOptions& options = {});

  Value data;  ///< for whoever shows it

 private:
  Ref<Button> button(std::string_view name, bool isWanted, const Callback<>& onClick);
};

}  // namespace bg
