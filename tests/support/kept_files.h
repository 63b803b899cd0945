#pragma once

#include "app/services/factory.h"

#include <map>

namespace bg {

/// Keeps downloaded files as a device does: what is there stays until it is removed.
class KeptFiles : public IStorage {
 public:
  bool has(const Text& url) override { return files.contains(url); }
  Bytes read(const Text& url) override { return has(url) ? files[url] : nullptr; }
  void write(const Text& url, const Bytes& bytes) override { files.emplace(url, bytes); }
  void remove(const Text& url) override { files.erase(url); }

  std::map<Text, Bytes> files;
};

/// An edition that has nothing but such a storage.
class KeepingFactory : public OfflineFactory {
 public:
  Ref<IStorage> getStorage() override { return kept; }

  const Ref<KeptFiles> kept = make<KeptFiles>();
};

}  // namespace bg
