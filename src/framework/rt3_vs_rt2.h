#pragma once

#include "runtime/core/callback.h"
#include "runtime/core/event.h"
#include "runtime/data/value.h"
#include "runtime/display/clip.h"
#include "runtime/display/key_event.h"

#include <cstdint>
#include <string_view>

namespace bg {

namespace StaticFunctions {

/// Sets the container of the framework's views; paths of display objects are relative to it.
void setRootContainer(const Ref<Container>& container);
Ref<Container> rootContainer();

}  // namespace StaticFunctions

// The framework's helpers for display objects, the keyboard and the app's parameters.

namespace RT3_vs_RT2 {

/// The object's path: .lobby.table[frame=open]
Text getDisplayObjectDesc(const Ref<DisplayObject>& object);
/// .lobby.table
Text getDisplayObjectDescNoFrames(const Ref<DisplayObject>& object);

/// Throws when there is none.
Ref<DisplayObject> getChild(const Ref<Container>& container, const Text& childName);
/// Null when it is no clip.
Ref<Clip> getMovieChild(const Ref<Container>& container, const Text& childName);
Ref<Clip> createEmptyClip(const Ref<Container>& container, const Text& name);
/// Adds an instance of a symbol of the game's art.
Ref<Clip> createMovieInstance(const Ref<Container>& container, const Text& linkageName,
                              const Text& name);
void removeMovie(const Ref<DisplayObject>& object);
bool isOnStage(const Ref<DisplayObject>& object);

// In percent of the natural size, and of full opacity.
void scaleMovie(const Ref<DisplayObject>& object, std::int32_t x, std::int32_t y);
void scaleMovieX(const Ref<DisplayObject>& object, std::int32_t percentage);
void scaleMovieY(const Ref<DisplayObject>& object, std::int32_t percentage);
void setAlpha(const Ref<DisplayObject>& object, std::int32_t percentage);
void setVisible(const Ref<DisplayObject>& object, bool isVisible);
void setMovieXY(const Ref<DisplayObject>& object, std::int32_t x, std::int32_t y);

using Listener = EventDispatcher::Listener;
/// Replaces all of the object's handlers; with `isActive` false, only removes them.
void addOnPress(const Ref<DisplayObject>& object, const Listener& func, bool isActive);
void addOnMouseOver(const Ref<DisplayObject>& object, const Listener& pressedOn,
                    const Listener& mouseOver, const Listener& mouseOut, bool isActive);
/// Calls back with true for each key press and false for each release, once the container is on the
/// stage.
void addKeyboardListener(const Ref<Container>& container,
                         const Callback<bool, const KeyEvent::Key&>& func);

/// Calls back once the clip is on the stage, and measures the frame rate from then on.
void waitForStage(const Ref<Clip>& clip, const Callback<>& func);
/// Logs the memory in use and the frame rate.
void logMemory();

/// The parameters of the embedded game: none.
inline Dict getGameParameters() {
  return Dict::make();
}
/// What the app was started with.
inline Dict getLoaderInfoParameters() {
  return getGameParameters();
}
/// The address of the program's file.
Text getLoaderInfoUrl();

/// Shows a text in a panel above all, from which the player can write to support.
void showMessage(const Text& message, const Text& kind);
void showError(const Text& message);

}  // namespace RT3_vs_RT2

}  // namespace bg
