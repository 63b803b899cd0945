/*
 * Sets up the testers' panel once and connects its switches, buttons and input. In production only
 * listed testers get it. init hands the panel and the version label to TestUnit before addSwitches
 * asks TestUnit for the version panel, so that order must stay. Afterwards the key events keep
 * isControlHeld_ up to date, and it decides whether a click on the root is examined.
 */
#include "devtools/panel/init_test_unit.h"

#include "app/debug/bg_console.h"
#include "app/debug/test_unit.h"
#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "app/helpers/display_utils.h"
#include "app/sounds/sound_manager.h"
#include "devtools/panel/debug_draw.h"
#include "devtools/panel/paged_test_panel.h"
#include "devtools/panel/settings_panel.h"
#include "devtools/panel/test_buttons.h"
#include "devtools/panel/version_label.h"
#include "framework/texts.h"
#include "runtime/data/number.h"
#include "runtime/display/stage.h"
#include "runtime/world/frame_rate.h"

namespace bg {

namespace {

bool isTester(std::int32_t userId) {
  // Spaces are removed before the split, so "12, 34" gives the ids 12 and 34.
  const List<Text> ids =
      StaticFunctions::split(StaticFunctions::replaceAll(Testers->TESTER_IDS, " ", ""), ',');
  return std::ranges::any_of(ids, [&](const Text& id) { return parseNumber(id) == userId; });
}

void mute(bool isMute) {
  // Effects and tracks are muted separately, so both calls are needed for silence.
  SoundManager::instance()->muteSoundSfxs(isMute);
  SoundManager::instance()->muteSoundTracks(isMute);
}

// The defaults let an entry be just a name: it then starts off and brings no callbacks of its own.
struct Switch {
  const char* name;
  Callback<> on = {};
  Callback<> off = {};
  bool isOn = false;
};

}  // namespace

TesterSettings::TesterSettings() {
  readSettings(recordType<TesterSettings>(), this);
}

InitTestUnit::InitTestUnit(Callback<> removeLocks) : removeLocks_(std::move(removeLocks)) {}

InitTestUnit::~InitTestUnit() = default;

void InitTestUnit::init(const Ref<Container>& container, const Ref<Container>& stage,
                        std::int32_t userId) {
  // A refused call leaves isInit_ false, so a later call with a tester's id can still set up the
  // panel. After a success further calls do nothing, which prevents double switches and listeners.
  if (isInit_ || (Environment::isProduction() && !isTester(userId))) return;
  isInit_ = true;
  TestUnit::init(container, make<PagedTestPanel>(), make<VersionLabel>(container));
  addSwitches();
  addTestButtons(this);

  container->root()->listen(PointerEvent::CLICK, {this, &InitTestUnit::clicked});
  // Both key events share one handler, which tells them apart by their type.
  stage->listen(KeyEvent::DOWN, {this, &InitTestUnit::keyChanged});
  stage->listen(KeyEvent::UP, {this, &InitTestUnit::keyChanged});
}

void InitTestUnit::addSwitches() {
  using namespace TestUnitsEnum;
  // Wraps a plain action in a callback that is bound to this object, which lets lambdas and static
  // functions stand in the table alike.
  const auto run = [this](auto action) { return Callback<>(this, [action] { action(); }); };
  const Ref<VersionPanel> version = TestUnit::versionPanel();
  // The same toggle serves for on and off, so the settings panel follows each change of the switch
  // and not its value.
  const Callback<> settings{this, &InitTestUnit::toggleSettings};
  // Switching off sets a fixed state and does not restore an earlier one: SLOW_FRAME_RATE sets 4,
  // then 30, whatever the rate was before. Only SHOW_VERSION starts on.
  const Switch switches[] = {
      {MOCK_AFTER_CRASH},
      {PLAY_BOT},
      {PLAY_HUMAN},
      {BOT_NO_DELAY},
      {CLOSE_CONNECTION},
      {DISABLE_NO_CON_POPUP},
      {BOT_STUCK},
      {"ITUNES_BUG_1"},
      {"ITUNES_BUG_2"},
      {SLOW_JAVA},
      {DISABLE_POPUPS},
      {DISABLE_CAROUSEL_AUTO_SCROLL},
      {FAST_SINGLE_PLAYER},
      {USE_MOBILE_STORAGE},
      {BOT_ACCEPTS_DOUBLE},
      {BOT_REJECTS_DOUBLE},
      {BLACK_BOT},
      {WHITE_BOT},
      {MOCK_SESSION_EXPIRE},
      {ACCESS_ALL_LEVELS, removeLocks_},
      {"SLOW_FRAME_RATE", run([] { setFrameRate(4); }), run([] { setFrameRate(30); })},
      {"MUTE", run([] { mute(true); }), run([] { mute(false); })},
      {"SHOW_CONSOLE", run(BgConsole::show), run(BgConsole::hide)},
      {.name = "SHOW_VERSION",
       .on = {version, &VersionPanel::showVersionNumber},
       .off = {version, &VersionPanel::hideVersionNumber},
       .isOn = true},
      {"SHOW_FPS",
       {version, &VersionPanel::showFPSCounter},
       {version, &VersionPanel::hideFPSCounter}},
      {"Show App settings", settings, settings},
      {"Debug Draw", run([] { DebugDraw::activate(&World::current().stage()); }),
       run(DebugDraw::deactivate)},
      {FAIL_GRAPH_API},
  };
  // The switches are added in the order of the table.
  for (const Switch& each : switches) TestUnit::addTest(each.name, each.isOn, each.on, each.off);
}

void InitTestUnit::toggleSettings() {
  // The settings panel is made at the first toggle and then kept, so later toggles act on the same
  // one.
  if (!settings_) settings_ = make<SettingsPanel>(&World::current().stage());
  settings_->toggle();
}

void InitTestUnit::keyChanged(const KeyEvent& event) {
  // Other keys leave the flag alone, so Ctrl counts as held until its own release arrives.
  if (event.key.code == KeyEvent::CONTROL) isControlHeld_ = event.type() == KeyEvent::DOWN;
}

/// A Ctrl-click shows which object takes the pointer, and traces where it and its parents are.
void InitTestUnit::clicked(const PointerEvent& event) {
  // Without Ctrl the click is left alone, so normal play is not disturbed.
  if (!isControlHeld_) return;
  const auto target = event.target().as<DisplayObject>();
  target->setAlpha(0.5);
  Utils::printParentsPositions(target);
}

}  // namespace bg
