#pragma once

#include "match/items/virtual_item.h"

namespace bg {

class TimedPlayback;

/// A gift beside the receiver's picture. A parcel arrives and opens, then the gift plays, and stays
/// on its last frame.
class Gift final : public VirtualItem {
 public:
  /// The frame of the parcel at which the gift comes out.
  static constexpr std::int32_t ANIMATION_START_FRAME = 102;

  explicit Gift(bool isOwn);
  ~Gift() override;

  /// Mirrors the parcel and the gift, from the next load. It normally comes from the left.
  void flip(bool isFlipped) { flip_ = isFlipped; }
  void remove() override;

 private:
  void onSuccess() override;
  void backgroundStep();
  void stopBackground();

  const Ref<Clip> background_;
  const Ref<TimedPlayback> backgroundPlayback_;
  const Ref<TimedPlayback> giftPlayback_;
  bool flip_ = false;
  bool isUnpacked_ = false;
};

}  // namespace bg
