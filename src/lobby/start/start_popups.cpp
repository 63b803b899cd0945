/*
 * Shows the popups of a match start through a weakly held popup manager, so the matchers that keep
 * copies do not prolong its life. When it is gone or was never given, the methods do nothing. What
 * is on screen is asked of the manager each time, which lets the copies work on the same popup.
 */
#include "lobby/start/start_popups.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "lobby/start/search_popup.h"
#include "match/bot/bot_user.h"
#include "popups/notices/wait_notice.h"
#include "popups/popup_manager.h"

namespace bg {

StartPopups::StartPopups(const Ref<PopupManager>& msm) : msm_(msm) {}

Ref<PopupManager> StartPopups::manager() const {
  return msm_.lock();
}

void StartPopups::showWait(const Text& text, const Callback<>& onClose) const {
  showNotice(I18n::getVar(text), PopupType::WAIT, onClose);
}

void StartPopups::showLoadingBoard() const {
  showNotice("Loading Board...", PopupType::LOAD_BOARD);
}

void StartPopups::showConnecting() const {
  showNotice("Connecting to Room...", PopupType::CONNECT_TO_ROOM);
}

void StartPopups::showNotice(const Text& text, const char* type, const Callback<>& onClose) const {
  if (manager()) manager()->showPopup(newWaitNotice(text, type, onClose), {.background = true});
}

void StartPopups::showSearch(const Callback<>& onClose) const {
  // A friend's popup that goes on waiting keeps its first close callback; the new one is dropped.
  if (!manager() || (search() && search()->waitAgain())) return;
  clear();  // first, or the old popup would stop the new one's sounds
  manager()->showPopup(make<SearchPopup>(onClose), {.background = true});
}

bool StartPopups::isSearchShown() const {
  return search() != nullptr;
}

// Without an opponent the text and picture stay, but the close button is still disabled.
void StartPopups::showOpponent(const Ref<User>& opponent) const {
  if (!search()) return;
  search()->setOpponent(opponent);
  search()->disableCloseButton();
}

void StartPopups::clear() const {
  if (manager()) manager()->clear();
}

// An outdated app is not counted as a failed start, nor is a start without popups.
void StartPopups::noteFailure() const {
  if (manager() && !BotUser->isAppOutdated) Globals->hasMatchStartFailed = true;
}

// Looks only at the current popup and gives null when that is of another type.
Ref<SearchPopup> StartPopups::search() const {
  return manager() ? manager()->getCurrentPopup().as<SearchPopup>() : nullptr;
}

}  // namespace bg
