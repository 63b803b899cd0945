#pragma once

#include "runtime/core/text.h"

#include <cstdint>
#include <vector>

namespace bg {

/// Running statistics of whole numbers, with a histogram of buckets of one width.
class StatGather final {
 public:
  StatGather(std::int32_t bucketSize, std::int32_t bucketsNum);

  /// Values out of range count in the first or last bucket.
  void add(std::int32_t stat);

  std::int32_t getCount() const { return count_; }
  std::int32_t getSum() const { return sum_; }
  std::int32_t getMax() const { return max_; }
  std::int32_t getMin() const { return min_; }
  std::int32_t getBucketSize() const { return bucketSize_; }
  std::int32_t getBucketsNum() const { return static_cast<std::int32_t>(buckets_.size()); }
  /// NaN without samples.
  double getAvg() const { return static_cast<double>(sum_) / count_; }
  /// Truncated to two decimals.
  Text getAvgStr() const;
  std::int32_t getBucketPercent(std::int32_t index) const;
  /// The shares of all buckets: "42% 14% 0%".
  Text getBuckets() const;
  Text toString() const;

 private:
  std::int32_t count_ = 0;
  std::int32_t sum_ = 0;
  std::int32_t max_ = INT32_MIN;
  std::int32_t min_ = INT32_MAX;
  std::int32_t bucketSize_;
  std::vector<std::int32_t> buckets_;
};

}  // namespace bg
