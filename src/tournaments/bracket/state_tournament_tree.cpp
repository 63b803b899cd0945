/*
 * Loads the bracket screen's art, adds a layer for messages and, outside production, a label with
 * the tournament's id.
 */
#include "tournaments/bracket/state_tournament_tree.h"

#include "app/display/display_port.h"
#include "app/edition/environment.h"
#include "app/services/factory.h"

namespace bg {

void StateTournamentTree::postConstruct() {
  setAsset(assets()->tournamentTree());
  // closeButton() looks this name up as a Button, so the clip is wrapped first.
  ui.own(make<Button>(ui.get<Clip>(CLOSE_BUTTON_NAME), "tournament.closeButton"));
  messageContainer_ = createLayer();
}

void StateTournamentTree::showTournamentId(std::int32_t id) {
  if (Environment::isProduction()) return;
  if (!idLabel_) {
    idLabel_ = make<TextField>(
        "", TextFormat{.font = "Arial", .size = 14, .bold = true, .colour = 0xFFFFFF});
    idLabel_->setBackground(0);
    add(idLabel_);
  }
  idLabel_->setText("TID: " + (id == 0 ? "???" : std::to_string(id)));
  // Measured after the text is set, to centre it: a width of 80 gives x -40.
  idLabel_->moveTo(-idLabel_->width() / 2, -DisplayPort::instance()->portHalfHeight());
}

}  // namespace bg
