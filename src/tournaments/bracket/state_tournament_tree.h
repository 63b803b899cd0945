#pragma once

#include "app/screens/state_base.h"
#include "runtime/inject/components.h"

namespace bg {

/// The screen on which a player waits for the matches of a tournament. It only holds the art;
/// StateTournamentTreeMediator gives it life.
class StateTournamentTree final : public StateBase, public Injected {
 public:
  static constexpr const char* BACKGROUND_NAME = "background";
  static constexpr const char* CLOSE_BUTTON_NAME = "close_button";
  static constexpr const char* TREE_CONTAINER_NAME = "tree_container";

  void postConstruct() override;

  Ref<DisplayObject> background() const { return ui.get<DisplayObject>(BACKGROUND_NAME); }
  Ref<Button> closeButton() const { return ui.get<Button>(CLOSE_BUTTON_NAME); }
  Ref<Container> treeContainer() const { return ui.get(TREE_CONTAINER_NAME); }
  const Ref<Container>& messageContainer() const { return messageContainer_; }

  /// For developers: nothing shows in production.
  void showTournamentId(std::int32_t id);

 private:
  Ref<Container> messageContainer_;
  Ref<TextField> idLabel_;
};

}  // namespace bg
