#pragma once

#include "runtime/display/container.h"
#include "runtime/display/display_event.h"

#include <cstddef>
#include <filesystem>
#include <memory>
#include <optional>
#include <vector>

namespace bg {

class Pixels;
class Renderer;
class TextField;
class Window;

/// The root of the display tree: `World::current().stage()`. Its unit is a device pixel. It redraws
/// only what has changed.
///
/// TreeEvent::OBJECT_ADDED and OBJECT_REMOVED are dispatched here for every object.
class Stage final : public Container {
 public:
  Stage();
  ~Stage() override;

  double stageWidth() const { return size_.x; }
  double stageHeight() const { return size_.y; }
  /// The size of the device's whole screen.
  double fullScreenWidth() const { return fullScreen_.x; }
  double fullScreenHeight() const { return fullScreen_.y; }
  /// Whether the window takes the whole screen.
  bool isFullScreen() const { return isFullScreen_; }
  void setFullScreen(bool full);
  /// Sets the window's title.
  void setTitle(const Text& title);
  void setIcon(const Pixels& icon);
  double dpi() const { return dpi_; }
  /// Raises DisplayEvent::RESIZE, which code may also raise by hand.
  void resize(double width, double height);

  /// By default the stage keeps its size, and its picture is scaled into the window, centred and in
  /// proportion. From now on it takes the window's size instead; it is scaled down only where that
  /// would make it smaller than it is now.
  void followWindow();
  /// Takes the window's new size, in pixels.
  void windowResized(Point size);
  /// From the stage to the window's pixels.
  Matrix view() const;
  /// From the stage to the window's units, in which the system gives and takes places.
  Matrix viewInUnits() const;

  /// The deepest pointer target at a point, or the stage itself. A press goes there, after
  /// setFocus() on the same object.
  Ref<DisplayObject> objectAt(Point place);

  /// The text field with the keyboard focus, or null. Key events are dispatched on it, else on the
  /// stage; typed text goes to its type().
  Ref<TextField> focus() const;
  /// Anything but a selectable text field clears the focus.
  void setFocus(const Ref<DisplayObject>& object);

  /// Requests a redraw in the next frame.
  void invalidate();
  /// Draws what has changed; false when nothing has. A stage in a window does this in each frame.
  bool draw();
  /// Presents the whole picture again, for example after another window has covered it.
  void expose();
  /// Drops all that has been drawn, for example when the GPU has lost it. The next frame draws it
  /// again.
  void drawAnew();
  /// The current picture.
  Ref<Pixels> picture();
  /// A picture of the whole stage with only this descendant on it. It need not have the stage's
  /// size in pixels, and the rest of it is black or transparent.
  Ref<Pixels> pictureOf(const DisplayObject& object);
  void save(const std::filesystem::path& png);

 private:
  friend class Container;
  struct Hit;
  static Hit find(const Ref<DisplayObject>& object, Point inParent);
  static void setStage(DisplayObject& object, Stage* stage);
  void tellAdded(const Ref<DisplayObject>& object);
  void tellRemoved(const Ref<DisplayObject>& object);

  Point size_;
  Point fullScreen_;
  Point windowSize_;                // 0,0 without a window
  std::optional<Point> leastSize_;  // set while the stage follows the window
  bool isFullScreen_ = false;
  double dpi_;
  Weak<TextField> focus_;
  std::shared_ptr<Window> window_;      // null when headless
  std::shared_ptr<Renderer> renderer_;  // created at the first draw
  bool stale_ = true;
};

}  // namespace bg
