#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "runtime/display/container.h"

#include <cstdint>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

namespace bg {

class StateMachine;

/// The base of every screen. The StateMachine creates a new one for each visit, and disposes it
/// when the next screen comes.
class StateBase : public Container, public IDisposable {
 public:
  /// Called once, when the screen is on the display. It may switch to another screen. An override
  /// must call this one first.
  virtual void init();
  /// Takes the port's size; a screen is laid out around 0,0. An override must call this one too.
  virtual void setSize(std::int32_t width, std::int32_t height);
  bool isSizeSet(std::int32_t width, std::int32_t height) const;
  std::int32_t stateWidth() const { return stateWidth_; }
  std::int32_t stateHeight() const { return stateHeight_; }

  /// The machine that shows it; null while it is not showing.
  Ref<StateMachine> stateMachine() const { return stateMachine_.lock(); }
  void setStateMachine(const Ref<StateMachine>& machine) { stateMachine_ = machine; }

  // Layers, each added on top of the existing children.

  Ref<Container> createLayer(bool mouseEnabled = true, bool mouseChildren = true);
  /// Throws if a name is taken.
  void addLayers(std::initializer_list<const char*> names);
  /// Null when there is none of that name.
  Ref<Container> getLayer(std::string_view name) const;

  /// Undoes the wiring. An override must call this one as well.
  void dispose() override;

 protected:
  /// Shows the screen's art, in place of any other, and lets `ui` wire it.
  void setAsset(const Ref<Container>& asset);
  /// Enlarges a background until it covers the whole screen. It is never smaller than drawn.
  void cover(const Ref<DisplayObject>& background) const;

  Controls ui;

 private:
  Weak<StateMachine> stateMachine_;
  std::int32_t stateWidth_ = 0;
  std::int32_t stateHeight_ = 0;
  std::map<std::string, Ref<Container>, std::less<>> layers_;
};

}  // namespace bg
