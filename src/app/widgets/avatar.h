#pragma once

#include "app/i_disposable.h"
#include "app/loaders/x_loader.h"
#include "app/widgets/sprite_wrapper.h"

namespace bg {

/// A player's picture in its frame, at a fixed size. Shows the guest icon when there is no picture
/// or it fails to load.
class Avatar : public SpriteWrapper, public IDisposable {
 public:
  Avatar(const Ref<Container>& pAsset, double bmpWidth, double bmpHeight, Text url = "");

  /// Cancels a load in progress.
  virtual void load(const Text& url);
  void dispose() override;

 protected:
  void created() override;
  /// Replaces the picture.
  virtual void setContent(const Ref<DisplayObject>& bmp);
  const Ref<Container>& placeHolder() const { return placeHolder_; }

 private:
  void loaded();
  void failed();

  Ref<Container> placeHolder_;
  Ref<DisplayObject> defaultAvatar_;  // the art's placeholder; null when it has none
  double bmpWidth_;
  double bmpHeight_;
  Text firstUrl_;
  Ref<DisplayObject> bmp_;
  Ref<XLoader> loader_ = make<XLoader>();  // null once it was disposed
};

}  // namespace bg
