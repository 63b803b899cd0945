#pragma once

/// The names of the daily bonus's sounds.
namespace bg::SlotSounds {

/// One for each reel. The slots mini-game registers its own under other names.
inline constexpr const char* ROLL[] = {"DailyRollSFX0", "DailyRollSFX1", "DailyRollSFX2"};
inline constexpr const char* NUMBERS_UP = "NumbersUpSFX";
inline constexpr const char* DAY = "DaySFX";
inline constexpr const char* LAST_DAY = "LastDaySFX";
inline constexpr const char* TOTAL_WIN = "TotalWinSFX";
inline constexpr const char* COIN = "CoinSFX";

void attach();
void play(const char* name);
void stopSounds();

}  // namespace bg::SlotSounds
