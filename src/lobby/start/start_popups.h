#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/text.h"

namespace bg {

class PopupManager;
class SearchPopup;
class User;

/// The popups on the way into a match. Without a manager every call does nothing.
class StartPopups final {
 public:
  explicit StartPopups(const Ref<PopupManager>& msm = nullptr);
  Ref<PopupManager> manager() const;

  /// Translates the text. A long wait can be closed, if there is an `onClose`.
  void showWait(const Text& text, const Callback<>& onClose = {}) const;
  void showLoadingBoard() const;
  void showConnecting() const;

  void showSearch(const Callback<>& onClose) const;
  bool isSearchShown() const;
  /// Names the opponent in the search popup, which cannot be closed for a while then.
  void showOpponent(const Ref<User>& opponent) const;

  void clear() const;
  /// Lets the lobby tell the player that no match has come about, if need be after the change of
  /// screen that follows.
  void noteFailure() const;

 private:
  void showNotice(const Text& text, const char* type, const Callback<>& onClose = {}) const;
  Ref<SearchPopup> search() const;

  Weak<PopupManager> msm_;
};

}  // namespace bg
