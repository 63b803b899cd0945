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

/// The base of every screen. The StateMachine makes a new one each time that a screen is asked for,
/// and disposes it when the next one comes.
class StateBase : public Container, public IDisposable {
 public:
  /// Called once, when it is on the display. It may ask for another screen there. Whoever overrides
  /// it calls this one first.
  virtual void init();
  /// In the units of the port, around whose middle a screen is laid out. Whoever overrides it calls
  /// this one as well.
  virtual void setSize(std::int32_t width, std::int32_t height);
  bool isSizeSet(std::int32_t width, std::int32_t height) const;
  std::int32_t stateWidth() const { return stateWidth_; }
  std::int32_t stateHeight() const { return stateHeight_; }

  /// The machine that shows it; null before and after.
  Ref<StateMachine> stateMachine() const { return stateMachine_.lock(); }
  void setStateMachine(const Ref<StateMachine>& machine) { stateMachine_ = machine; }

  // Containers on top of what is there already.

  Ref<Container> createLayer(bool mouseEnabled = true, bool mouseChildren = true);
  /// Throws when there is one of that name.
  void addLayers(std::initializer_list<const char*> names);
  /// Null when there is none of that name.
  Ref<Container> getLayer(std::string_view name) const;

  /// Undoes the wiring. An override must call this one as well.
  void dispose() override;

 protected:
  /// Shows the screen's art, in place of any other, and lets `ui` wire it.
  void setAsset(const Ref<Container>& asset);

  Controls ui;

 private:
  Weak<StateMachine> stateMachine_;
  std::int32_t stateWidth_ = 0;
  std::int32_t stateHeight_ = 0;
  std::map<std::string, Ref<Container>, std::less<>> layers_;
};

}  // namespace bg
