#pragma once

#include "app/widgets/controls.h"
#include "bonuses/daily/slot_records.h"

namespace bg {

class BGLoaderEvent;
class PrizeList;
class SlotMachineGraphics;
class Wheels;

/// The daily bonus: loads the configuration, the pictures and the spin count, then hosts the view.
/// It outlives its popups, so a second opening shows the last result. The game server decides and
/// credits every spin.
class SlotMachine final : public Container {
 public:
  static Ref<SlotMachine> getInstance();
  /// Drops the machine; the next one loads everything again.
  static void dispose();

  SlotMachine();
  ~SlotMachine() override;

  /// What each opening does: starts loading, or asks how many spins are left. A request that
  /// fails or stays unanswered is repeated; a load that does not get on raises CLOSE_SLOT.
  void init();
  void spin();
  /// Whether the server has answered a spin of this session.
  bool hasSpun() const { return lastSpin_ > 0; }

 private:
  void expectAnswer();
  void configLoaded(const BGLoaderEvent& result);
  void picturesLoaded();
  void gotSpins(const BGLoaderEvent& result);
  void askLater();
  void ask();
  void spinComplete(const BGLoaderEvent& result);
  void closed();
  void tearDown();

  Controls ui;
  Controls loading_;  // listens until the view is built
  bool isInited_ = false;
  SlotConfig config_;
  Ref<PrizeList> prizes_;
  Ref<Wheels> wheels_;
  Ref<SlotMachineGraphics> view_;
  double lastSpin_ = 0;   // when the server's last answer to one came
  Pending nextQuestion_;  // repeats a request
};

}  // namespace bg
