#pragma once

#include "app/services/factory.h"
#include "popups/popup_manager.h"
#include "tests/support/config_test.h"
#include "tests/support/devices.h"
#include "tests/support/pointer.h"
#include "tests/support/recording_coins_store.h"
#include "tests/support/recording_service.h"
#include "tests/support/recording_shell.h"

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

namespace bg {

/// The services of a view test. A test may replace them before it makes its view.
class TestFactory final : public OfflineFactory {
 public:
  Ref<IService> getService() override { return service; }
  Ref<ISocial> getSocial() override { return social; }
  Ref<ICoinsStore> getCoinsStore() override { return coinsStore; }

  Ref<IService> service;
  Ref<ISocial> social = make<ISocial>();
  Ref<RecordingCoinsStore> coinsStore = make<RecordingCoinsStore>();
};

struct SessionOptions {
  std::int32_t coins = 5000;
  std::int32_t level = 1;
  bool isNew = false;                       ///< a new player has not finished a match
  std::function<void(Dict config)> change;  ///< edits the document's "config" before it is read
};

/// A test of views in the mobile edition, without a server: the port with its layers, the state
/// machine, the app's popup managers, and a shell and services that record. Use `tap`, `canTap` and
/// `sees` as a player would.
class ViewTest : public ConfigTest {
 protected:
  explicit ViewTest(const TestDevice& device = PHONE);

  /// Starts a session with the local server's configuration: the room framework, the own user (id
  /// 1001), wallet, XP, messages and locations.
  static void loadSession(const SessionOptions& options = {});

  /// Shows a popup on the manager that stands for a screen's own.
  template <class Class, class... Args>
  Ref<Class> show(Args&&... args) {
    const auto popup = make<Class>(std::forward<Args>(args)...);
    screenPopups_->showPopup(popup, {.background = true});
    return popup;
  }
  /// Lets a popup type of the queue show a notice whose text is the type.
  static void standInFor(const char* popupType);
  /// The analytics events since the last call, as "type/subType/subSubType" with blanks for
  /// underscores.
  std::vector<std::string> takeAnalytics();

  const Ref<RecordingShell> shell_ = installShell();
  const Ref<RecordingService> service_ = make<RecordingService>();
  const Ref<TestFactory> factory_ = make<TestFactory>();
  Ref<PopupManager> screenPopups_;

 private:
  class Analytics;
  static Ref<RecordingShell> installShell();

  Ref<Object> analytics_;
};

}  // namespace bg
