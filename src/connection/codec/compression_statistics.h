#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/record.h"

#include <cstddef>
#include <cstdint>

namespace bg {

/// The cost and gain of compression since the app started, for the logs.
struct CompressionStatistics {
  std::int32_t time = 0;  ///< milliseconds
  std::int32_t bytesBeforeCompression = 0;
  std::int32_t bytesAfterCompression = 0;

  void add(std::size_t before, std::size_t after);
};
FIELDS(CompressionStatistics, time, bytesBeforeCompression, bytesAfterCompression)

/// One for each direction.
struct CompressionTotals {
  CompressionTotals();
  CompressionStatistics compressStat;
  CompressionStatistics uncompressStat;
};
inline const PerWorld<CompressionTotals> compressionTotals{};

/// Adds its lifetime to a statistic.
class CompressionTime {
 public:
  explicit CompressionTime(CompressionStatistics& statistics);
  ~CompressionTime();
  CompressionTime(const CompressionTime&) = delete;
  CompressionTime& operator=(const CompressionTime&) = delete;

 private:
  CompressionStatistics& statistics_;
  std::int64_t start_;
};

}  // namespace bg
