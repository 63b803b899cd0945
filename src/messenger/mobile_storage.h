#pragma once

#include "app/services/i_storage.h"
#include "runtime/data/dict.h"

namespace bg {

/// The download cache for pictures, drawings and sounds, which persists across runs. Failures are
/// logged, and the file is then downloaded again.
class MobileStorage final : public IStorage {
 public:
  static constexpr const char* VERSION = "1";
  /// The limit for all files together; a file that would exceed it empties the cache.
  static constexpr double MAX_CACHE_SIZE = 200'000'000;
  /// The free space that is left to the device.
  static constexpr std::int64_t MIN_SPACE_AVAILABLE = 200'000'000;

  static Ref<MobileStorage> getInstance();

  /// Reads the index.
  void init() override;
  /// Writes the index for the next start.
  void writeInfo() override;

  bool has(const Text& url) override;
  Bytes read(const Text& url) override;
  void write(const Text& url, const Bytes& bytes) override;
  void remove(const Text& url) override;
  void deleteAll() override;

 private:
  void readInfo();
  void startAnew();
  void store(const Text& url, const Bytes& bytes);
  void drop(const Text& url);
  Text pathFor(const Text& url) const;

  Dict files_;  // paths by address; null before init()
  double size_ = 0;
};

}  // namespace bg
