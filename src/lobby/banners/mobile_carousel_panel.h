#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "lobby/banners/mobile_carousel_data.h"
#include "runtime/world/timer.h"

#include <optional>
#include <vector>

namespace bg {

/// The rotating banners in the footer of the mobile lobby, with their dots and arrows.
class MobileCarouselPanel final : public SpriteWrapper, public IDisposable {
 public:
  static constexpr std::size_t TOTAL_FRAMES_COUNT = 5;

  explicit MobileCarouselPanel(const Ref<Container>& asset);

  // For the developer panel: take the advert out of the rotation, and put it back.
  void testRemoveAds() { removeAdvert(); }
  void testShowAds();

  void dispose() override;

 private:
  struct Frame {
    MobileCarouselData banner;
    Ref<Container> picture = make<Container>();  // empty until it has loaded
  };

  void takeFrames(const BannersConfig& config);
  Ref<Container> dot(std::size_t index) const;
  void layOutDots();
  void dotsTapped(const PointerEvent& event);

  void loadNext();
  void pictureLoaded();

  void showFrame(std::size_t index);
  /// Shows a frame for a full period. The index wraps around.
  void goTo(std::size_t index);

  void bannerTapped();
  void removeAdvert();

  std::vector<Frame> frames_;
  std::size_t current_ = 0;
  std::vector<Frame> toLoad_;    // the first one is loading
  std::optional<Frame> advert_;  // while it is out of the rotation
  std::size_t advertIndex_ = 0;
  Point pictureCentre_;
  const Ref<XLoader> loader_ = make<XLoader>();
  Ref<Timer> timer_;  // null without automatic rotation
  // When the timer has turned the banners, unless the player has turned them since.
  std::optional<std::int64_t> lastTurn_;
  Controls ui;
};

}  // namespace bg
