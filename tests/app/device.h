#pragma once

#include "app/services/factory.h"

#include <map>

namespace bg {

/// Keeps files as a device does: what is there stays until it is removed.
class Device : public IFactory {
 public:
  class Files : public IStorage {
   public:
    bool has(const Text& url) override { return kept.contains(url); }
    Bytes read(const Text& url) override { return has(url) ? kept[url] : nullptr; }
    void write(const Text& url, const Bytes& bytes) override { kept.emplace(url, bytes); }
    void remove(const Text& url) override { kept.erase(url); }
    std::map<Text, Bytes> kept;
  };
  Ref<IStorage> getStorage() override { return files; }
  const Ref<Files> files = make<Files>();
};

}  // namespace bg
