#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"

namespace bg {

/// A step of the request to rate the app. It ends with AppEvent::CLOSE_RATE_US_STARS, on which
/// RateUsFlow shows the next one.
class RateUsStep : public Container, public IDisposable {
 public:
  void dispose() override { ui.dispose(); }

 protected:
  RateUsStep(const Ref<Container>& art, const Text& text);
  /// Only the first call counts.
  void end(const Value& data = {});

  Controls ui;

 private:
  bool hasEnded_ = false;
};

/// Takes a rating. A low one goes to the server at once. Ends with {"stars"} when it is sent.
class RateUsStarsPopup final : public RateUsStep {
 public:
  static constexpr std::int32_t NUM_STARS = 5;
  RateUsStarsPopup();
  /// Whether so many stars earn the bonus.
  static bool earnsBonus(std::int32_t stars);

 private:
  Ref<Clip> star(std::int32_t index) const;
  void starsTapped(const PointerEvent& event);
  void light(std::int32_t count);
  void send();

  std::int32_t starsNum_ = NUM_STARS;
};

/// Offers a bonus for a rating in the store. Ends with {"starsNum"} when the store's page opens.
class RateUsConfirmPopup final : public RateUsStep {
 public:
  explicit RateUsConfirmPopup(std::int32_t starsNum);
};

/// Thanks the player. Any tap sends the rating, for which the server grants the bonus.
class RateUsBonusPopup final : public RateUsStep {
 public:
  explicit RateUsBonusPopup(std::int32_t starsNum);
};

}  // namespace bg
