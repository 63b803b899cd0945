/*
 * Shows the length of a run of wins and offers to post it. Either button first lets the game go on
 * through onLeave_; sharing then posts through the social service on mobile, or through a script
 * function of the page elsewhere. The game asks isDue beforehand and resets its own count.
 */
#include "minigames/common/wins_in_row_message.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/java_script.h"
#include "app/services/kont_agent.h"
#include "app/services/social_event.h"
#include "app/shell.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/art/art.h"

#include <string>
#include <utility>

namespace bg {

bool WinsInRowMessage::isDue(std::int32_t winsInRow, std::int32_t publishWinInRow) {
  // A run may jump past the configured length, as when a split blackjack hand wins twice and takes
  // it from 2 to 4 with a length of 3, so reaching or passing it counts.
  return !Environment::isMirvo() && publishWinInRow > 0 && winsInRow >= publishWinInRow;
}

WinsInRowMessage::WinsInRowMessage(std::int32_t count, const Callback<>& onLeave,
                                   const Story& story)
    : ui(Art::create("wins_in_row_popup")), count_(count), onLeave_(onLeave), story_(story) {
  Globals->shareSource = ShareSource::MINI_GAMES;
  add(ui.art());
  ui.text("title", I18n::getVar("WOW"));
  ui.text("txt", I18n::getVar("$x$ wins in a row", {{"x", count}}));
  ui.button("close_btn", "winsInRow.closeBtn", {this, &WinsInRowMessage::close});
  ui.button("share_btn", "winsInRow.shareBtn", {this, &WinsInRowMessage::share});
  ui.show("share_btn", !Environment::isMirvo());
}

void WinsInRowMessage::close() {
  // onLeave_ is already empty while the callback runs, so nothing that the callback sets off can
  // run it again from here.
  std::exchange(onLeave_, nullptr)();
  dispose();
}

void WinsInRowMessage::share() {
  std::exchange(onLeave_, nullptr)();
  if (Environment::isMobile() && Globals->isGuest) return Shell::instance()->openLoginPopup();
  post();
  if (!Environment::isMirvo()) {
    service()->trackEvent("social", "Share", Globals->shareSource, 1,
                          Dict{{"userId", Globals->userId}});
  }
  dispose();
}

void WinsInRowMessage::post() const {
  const Value entry = StaticConfig->config->fb["shareWinsInRow"][story_.entry];
  // The mobile service gets the entry and the count as they are; the text is filled in only for
  // the page.
  if (Environment::isMobile()) return social()->shareMiniGameWinsInRow(entry, count_);

  constexpr std::string_view PLACEHOLDER = "{0}";
  std::string description = fromJson<Text>(entry["description"]);
  // Only the first placeholder is replaced: with a count of 5, "{0} wins" becomes "5 wins". A
  // description without one is posted unchanged.
  if (const std::size_t at = description.find(PLACEHOLDER); at != description.npos) {
    description.replace(at, PLACEHOLDER.size(), std::to_string(count_));
  }
  JavaScript::call(
      story_.pageFunction,
      Dict{{"name", entry["name"]}, {"desc", description}, {"image", entry["picture"]}});
  KontAgent::trackEvent(story_.category, story_.action, "Click_Share");
}

void WinsInRowMessage::dispose() {
  ui.dispose();
  // Disposing of the message from outside drops the callback without running it.
  onLeave_ = nullptr;
  detach();
}

}  // namespace bg
