#pragma once

#include "app/services/i_storage.h"
#include "runtime/data/dict.h"
#include "runtime/network/http.h"

namespace bg {

/// Keeps downloaded pictures, drawings and sounds on the device, so that a later start finds them.
/// Whatever fails is logged; the file is then downloaded as if it had never been there.
class MobileStorage final : public IStorage {
 public:
  static constexpr const char* VERSION = "1";
  /// Of all files together; one that would exceed it throws all others out.
  static constexpr double MAX_CACHE_SIZE = 200'000'000;
  /// The device keeps that much for itself.
  static constexpr std::int64_t MIN_SPACE_AVAILABLE = 200'000'000;

  static Ref<MobileStorage> getInstance();

  /// Reads which files are there.
  void init() override;
  /// Keeps that for the next start.
  void writeInfo() override;

  bool has(const Text& url) override;
  Bytes read(const Text& url) override;
  void write(const Text& url, const Bytes& bytes) override;
  void remove(const Text& url) override;
  void deleteAll() override;

 private:
  void readInfo();
  void startAnew();
  void fetchSound(const Text& url);
  void gotSound(const HttpEvent& event);
  void store(const Text& url, const Bytes& bytes);
  Text pathFor(const Text& url) const;

  Dict files_;  // paths by address; null until it is started
  double size_ = 0;
};

}  // namespace bg
