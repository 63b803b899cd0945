#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

class BGLoaderEvent;
class User;

/// A player's card on the game screen. It is hidden at first, and hides at any tap that reaches the
/// stage.
///
/// On a phone its point 0,0 is on its left edge, level with the player's picture. Elsewhere it is
/// the upper corner below the picture: the own card extends to the right, the opponent's to the
/// left.
class UserDetails final : public Container, public IDisposable {
 public:
  enum class Whose { OWN, OPPONENT };

  /// The own card hides `tutorialLayer` while it covers the tip of the double button.
  UserDetails(const Ref<Container>& tutorialLayer, Whose whose);

  /// Only the first call has an effect.
  void setUser(const Ref<User>& user);
  void setBalance(std::int32_t tokens);
  std::int32_t tokens() const { return tokens_; }
  void updatetXPLevel(std::int32_t xpLevel);

  void show(bool value);
  bool isShowed() const { return visible(); }

  void dispose() override;

 private:
  void addedToStage();
  void hide() { show(false); }
  void detailsLoaded(const BGLoaderEvent& event);
  void showPrizes(const List<Value>& json);
  void reportAbuse();

  Controls ui;
  const Weak<Container> tutorialLayer_;
  const Whose whose_;
  Ref<User> user_;
  std::int32_t tokens_ = 0;
  bool coversTip_ = false;
};

}  // namespace bg
