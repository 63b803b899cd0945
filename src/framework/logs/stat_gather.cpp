/*
 * Folds samples into running totals and a histogram without keeping the samples, then derives
 * averages, shares and log text from them on request.
 */
#include "framework/logs/stat_gather.h"

#include "framework/texts.h"
#include "runtime/data/number.h"

#include <algorithm>

namespace bg {

StatGather::StatGather(std::int32_t bucketSize, std::int32_t bucketsNum)
    : bucketSize_(bucketSize), buckets_(static_cast<std::size_t>(bucketsNum)) {}

void StatGather::add(std::int32_t stat) {
  ++count_;
  // Adding in double avoids signed overflow, which is undefined; wrapToInt() brings the result
  // back to 32 bits.
  sum_ = wrapToInt(static_cast<double>(sum_) + stat);
  max_ = std::max(max_, stat);
  min_ = std::min(min_, stat);
  // With width 50, a sample of 120 falls in bucket 2; with five buckets, 1000 gives 20 and is
  // clamped to 4.
  ++buckets_[static_cast<std::size_t>(std::clamp(stat / bucketSize_, 0, getBucketsNum() - 1))];
}

Text StatGather::getAvgStr() const {
  return numberText(wrapToInt(getAvg() * 100) / 100.0);
}

std::int32_t StatGather::getBucketPercent(std::int32_t index) const {
  if (count_ == 0) return 0;
  // Widened to 64 bits, since samples * 100 passes the 32-bit range from 21,474,837 samples on.
  // Shares are truncated: 1 of 3 gives 33.
  const std::int64_t samples = buckets_.at(static_cast<std::size_t>(index));
  return static_cast<std::int32_t>(samples * 100 / count_);
}

Text StatGather::getBuckets() const {
  std::vector<Text> shares;
  for (std::int32_t i = 0; i < getBucketsNum(); ++i) {
    shares.push_back(std::to_string(getBucketPercent(i)) + "%");
  }
  return StaticFunctions::join(shares, " ");
}

Text StatGather::toString() const {
  std::vector<Text> counts;
  for (const std::int32_t bucket : buckets_) counts.push_back(std::to_string(bucket));
  return "avg=" + getAvgStr() + " min=" + std::to_string(min_) + " max=" + std::to_string(max_) +
         " count=" + std::to_string(count_) + " bucketSize=" + std::to_string(bucketSize_) +
         " buckets=" + StaticFunctions::join(counts, ", ");
}

}  // namespace bg
