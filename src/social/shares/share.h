#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <cstdint>
#include <vector>

namespace bg {

/// A story that the player may post after a match. The class keeps at most two pending ones: the
/// last win and the highest level reached.
class Share : public Object {
 public:
  static constexpr const char* LEVEL_UP = "LevelUp";
  static constexpr const char* WIN = "Win";

  static void addShare(const Ref<Share>& share);
  /// The level-up first.
  static std::vector<Ref<Share>> getSharesAsArray();
  static bool hasShares() { return !getSharesAsArray().empty(); }
  static void clearShares();

  const Text type;
  const Text text;

  /// Returns whether the story was posted. A guest is asked to sign in instead.
  virtual bool sendPost() { return false; }
  virtual Text getIconUrl() const { return ""; }

 protected:
  /// "$userName$" in the text stands for the player's name.
  Share(const char* itsType, const char* untranslatedText);
};

class ShareWin final : public Share {
 public:
  struct Match {
    std::int32_t winType = 1;  ///< 1 plain, 2 gammon, 3 backgammon
    bool isInvite = false;     ///< the table was opened by a sent invitation
    std::int32_t opponentId = 0;
  };
  explicit ShareWin(const Match& match);

  bool sendPost() override;
  Text getIconUrl() const override;

 private:
  Match match_;
};

class ShareLevelUp final : public Share {
 public:
  explicit ShareLevelUp(std::int32_t reached);

  const std::int32_t level;

  bool sendPost() override;
  Text getIconUrl() const override;
};

}  // namespace bg
