#pragma once

#include "app/widgets/controls.h"

#include <cstdint>

namespace bg {

/// Offers to share a run of wins. A game adds it over its window; it removes itself.
class WinsInRowMessage final : public Container, public IDisposable {
 public:
  /// How the wins of one game are shared.
  struct Story {
    const char* pageFunction;
    const char* entry;  ///< of the configuration's "shareWinsInRow"
    const char* category;
    const char* action;
  };
  static constexpr Story BLACK_JACK{"qdr.feeds.postBJWins", "blackJack", "Mini_BlackJack",
                                    "Share_Win"};
  static constexpr Story HIGH_OR_LOW{"qdr.feeds.postHolWinsInARow", "highOrLow", "Mini_HiLo",
                                     "Share_WinsInRow"};
  static constexpr Story SLOTS{"qdr.feeds.postSlotsWinsInARow", "slots", "Mini_Slots",
                               "Share_WinsInRow"};

  /// Whether a run has reached the configured length, of which 0 means never. The messenger edition
  /// never shows the popup.
  static bool isDue(std::int32_t winsInRow, std::int32_t publishWinInRow);

  /// `onLeave` runs once. Sets the share source.
  WinsInRowMessage(std::int32_t count, const Callback<>& onLeave, const Story& story);
  /// Removes the message from its panel.
  void dispose() override;

 private:
  void close();
  void share();
  void post() const;

  Controls ui;
  const std::int32_t count_;
  Callback<> onLeave_;
  const Story story_;
};

}  // namespace bg
