/*
 * Adds up the bytes before and after compression and the time spent, and gives the log a function
 * that writes both totals as text. CompressionTime measures its own lifetime: the constructor
 * notes the start and the destructor adds the difference.
 */
#include "connection/codec/compression_statistics.h"

#include "framework/logs/logger.h"
#include "framework/records/qdrjson.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

const PerWorld<Logger> compressionStatisticsLog{"CompressionStatistics", 5};

Text totalsText() {
  const CompressionTotals& totals = *compressionTotals;
  return "uncompressStat=" + QDRJSON::stringify(totals.uncompressStat) +
         " compressStat=" + QDRJSON::stringify(totals.compressStat);
}

}  // namespace

void CompressionStatistics::add(std::size_t before, std::size_t after) {
  bytesBeforeCompression += static_cast<std::int32_t>(before);
  bytesAfterCompression += static_cast<std::int32_t>(after);
}

CompressionTotals::CompressionTotals() {
  // Hands over the function, not a finished text.
  compressionStatisticsLog->live(&totalsText);
}

CompressionTime::CompressionTime(CompressionStatistics& statistics)
    : statistics_(statistics), start_(World::now()) {}

CompressionTime::~CompressionTime() {
  // Runs however the scope is left, so time that ends in an exception counts too.
  statistics_.time += static_cast<std::int32_t>(World::now() - start_);
}

}  // namespace bg
