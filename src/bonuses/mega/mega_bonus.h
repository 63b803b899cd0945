#pragma once

#include "bonuses/one_reply.h"

namespace bg {

class IMegaBonusGraphics;
class MegaBonusLogic;

/// The lobby's widget that gives free coins at intervals, in five stages of which the last is the
/// mega bonus. The game server keeps the stage and the time, and pushes the new balance.
class MegaBonus final : public Object, public IDisposable {
 public:
  static Ref<MegaBonus> getInstance();
  MegaBonus();
  ~MegaBonus() override;

  /// Starts the widget on a lobby screen. The panel is null outside the mobile edition.
  void init(const Ref<Container>& layer, const Ref<TextField>& tokensTF,
            const Ref<Container>& megaBonusPanel);
  /// Ends it with the screen. Replies that are still on their way are dropped.
  void dispose() override;

 private:
  void loadStage();
  void stageLoaded(const Value& reply);
  void collectStage();
  void stageCollected(const Value& reply);

  Controls ui;
  Ref<IMegaBonusGraphics> graphics_;
  Ref<MegaBonusLogic> logic_;
  Ref<OneReply> reply_;  // of the request in flight
};

}  // namespace bg
