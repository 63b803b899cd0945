/*
 * Sets up a popup manager on a layer of the display port and records what happens to its popups in
 * one journal. Notices write their init, dispose and background clicks, while the fixture's
 * listeners write the manager's close event and the app's open and close events and then run the
 * hooks a test has set. As all share journal_, the order of its entries is the order of the calls.
 */
#pragma once

#include "app/app.h"
#include "app/display/display_port.h"
#include "popups/popup_event.h"
#include "popups/popup_manager.h"
#include "runtime/display/stage.h"
#include "tests/support/pointer.h"
#include "tests/support/world_test.h"

#include <functional>
#include <string>
#include <vector>

namespace bg {

using Journal = std::vector<std::string>;

/// A popup that records its lifecycle, and can run actions in it.
class Notice : public Popup {
 public:
  Notice(std::string name, Journal& journal)
      : Popup(make<Container>()), name_(std::move(name)), journal_(journal) {}

  std::function<void()> whenShown;
  std::function<void()> whenDisposed;

  void init() override { note("init ", whenShown); }
  void dispose() override {
    // Comes before Popup::dispose(), so the hook runs while the base class has not yet torn the
    // popup down.
    note("dispose ", whenDisposed);
    Popup::dispose();
  }
  void onClickBackground() override { note("beside ", {}); }

 private:
  void note(const std::string& what, const std::function<void()>& then) {
    // Written before the action runs, so whatever the action sets off is listed after it.
    journal_.push_back(what + name_);
    if (then) then();
  }

  std::string name_;
  // A reference, so the journal must outlive the notice; happened() moves the contents out but
  // leaves the object in place.
  Journal& journal_;
};

/// The layers of an app, and a journal of what the first one's manager does.
class PopupsTest : public WorldTest {
 protected:
  PopupsTest() {
    // Must precede the manager, which refuses a layer without a parent.
    port_->add(layer_);
    manager_ = make<PopupManager>(layer_);
    manager_->listen(PopupEvent::ON_CLOSED, {manager_, [this] {
                                               journal_.push_back("onClosed");
                                               if (whenClosed_) whenClosed_();
                                             }});
    for (const char* event : {AppEvent::POPUP_OPENED, AppEvent::POPUP_CLOSED}) {
      App::addEventListener(event, {manager_, [this](const AppEvent& told) {
                                      journal_.push_back(told.type());
                                      if (whenTold_) whenTold_(told);
                                    }});
    }
  }

  Ref<Notice> notice(const std::string& name) { return make<Notice>(name, journal_); }
  /// What has happened since the last call.
  Journal happened() { return std::exchange(journal_, {}); }

  // Declared before manager_ and so destroyed after it, since notices the manager still holds may
  // write here.
  Journal journal_;
  std::function<void()> whenClosed_;
  std::function<void(const AppEvent&)> whenTold_;
  const Ref<DisplayPort> port_ = DisplayPort::create(&world().stage());
  const Ref<Container> layer_ = make<Container>();
  Ref<PopupManager> manager_;
};

}  // namespace bg
