/*
 * Keeps files in a map held per world, beside a running total of bytes written that decides when
 * everything is dropped.
 */
#include "app/loaders/cache.h"

#include "runtime/core/per_world.h"

#include <unordered_map>

namespace bg {

namespace {

struct Held {
  std::unordered_map<Text, Bytes> files;
  std::size_t written = 0;
};
const PerWorld<Held> held{};

}  // namespace

void Cache::write(const Text& key, const Bytes& bytes) {
  held->written += bytes.size();
  held->files.insert_or_assign(key, bytes);
  // Replacing the whole struct clears the files and the total together, so counting restarts from
  // zero.
  if (held->written > MAX_SIZE) *held = {};
}

Bytes Cache::read(const Text& key) {
  const auto found = held->files.find(key);
  return found == held->files.end() ? nullptr : found->second;
}

bool Cache::has(const Text& key) {
  return held->files.contains(key);
}

std::size_t Cache::getSize() {
  return held->written;
}

}  // namespace bg
