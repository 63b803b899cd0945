#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "config/locations/level.h"
#include "lobby/carousel/carousel_element.h"

namespace bg {

/// What the icons of ordinary and of tournament locations share: the picture, two rows of figures,
/// the lock and the click.
class LevelIcon : public CarouselElement, public IDisposable {
 public:
  std::int32_t levelId() const { return level_->id; }

  bool isLocked() const { return isLocked_; }
  void updateLock(std::int32_t xpLevel);
  /// No effect while the developers' switch opens all locations.
  void lock();
  virtual void unlock();

  /// Raises a LevelIconEvent, unless the icon is locked.
  void click() override;
  void dispose() override { ui.dispose(); }

 protected:
  /// The names of a label and of the value beside it, and that value.
  struct Row {
    const char* label;
    const char* field;
    Text value;
  };

  LevelIcon(const Ref<Level>& level, const Ref<Container>& art);
  /// Fills both rows and centres them, with the values in one column.
  void setRows(const Row& first, const Row& second);
  bool hasPicture() const { return hasPicture_; }
  static void playHoverSound();

  Controls ui;

 private:
  void pictureLoaded();
  void setLocked(bool locked);

  const Ref<Level> level_;
  const Ref<XLoader> loader_ = make<XLoader>();
  bool isLocked_ = false;
  bool hasPicture_ = false;
};

}  // namespace bg
