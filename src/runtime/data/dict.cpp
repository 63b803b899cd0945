/*
 * Stores string keys with their values in insertion order behind a shared body. Lookups scan the
 * entries while there are few and use a hash index of positions once there are more, and each
 * change to the entries keeps that index in step. A null dictionary has no body, so access to its
 * contents throws, while copying it gives another null one.
 */
#include "runtime/data/dict.h"

#include "runtime/core/error.h"
#include "runtime/data/value.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace bg {

namespace {

/// Up to this size a linear search is faster than an index.
constexpr std::size_t SMALL = 12;

// Lookups return a reference, so a missing key needs a value that outlives the call.
const Value MISSING_VALUE;

}  // namespace

struct Dict::Body {
  std::vector<Entry> entries;
  std::unordered_map<std::string, std::size_t> places;  // empty while the object is small

  // Returns the entry's position, or the number of entries when the key is missing; callers test
  // for that.
  std::size_t find(std::string_view key) const {
    if (places.empty()) {
      const auto found = std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) {
        return std::string_view(entry.first) == key;
      });
      return static_cast<std::size_t>(found - entries.begin());
    }
    const auto found = places.find(std::string(key));
    return found == places.end() ? entries.size() : found->second;
  }

  // Rebuilds the index from scratch, or leaves it empty at up to 12 entries, which sends find back
  // to the linear search.
  void index() {
    places.clear();
    if (entries.size() <= SMALL) return;
    for (std::size_t i = 0; i < entries.size(); ++i) places.emplace(entries[i].first, i);
  }
};

Dict::Dict(std::initializer_list<Entry> entries) : Dict(make()) {
  for (const Entry& entry : entries) set(entry.first, entry.second);
}

Dict Dict::make() {
  Dict dict;
  dict.body_ = std::make_shared<Body>();
  return dict;
}

Dict::Body& Dict::body() const {
  if (body_ == nullptr) throw Error("Null object");
  return *body_;
}

std::size_t Dict::size() const {
  return body().entries.size();
}

bool Dict::has(std::string_view key) const {
  return body().find(key) < size();
}

const Value& Dict::operator[](std::string_view key) const {
  const std::size_t place = body().find(key);
  return place < size() ? body().entries[place].second : MISSING_VALUE;
}

// Adding or removing an entry can move the storage, so these pointers do not survive such a
// change.
const Dict::Entry* Dict::begin() const {
  return body().entries.data();
}
const Dict::Entry* Dict::end() const {
  return begin() + size();
}

void Dict::set(std::string_view key, Value value) {
  Body& all = body();
  const std::size_t place = all.find(key);
  if (place < all.entries.size()) {
    all.entries[place].second = std::move(value);
    return;
  }
  all.entries.emplace_back(key, std::move(value));
  if (all.places.empty()) {
    // Does nothing until the 13th entry, which indexes all 13 at once; later entries are added
    // singly.
    all.index();
  } else {
    // The failed search returned the old size, which is now the new entry's position.
    all.places.emplace(key, place);
  }
}

bool Dict::remove(std::string_view key) {
  Body& all = body();
  const std::size_t place = all.find(key);
  if (place == all.entries.size()) return false;
  all.entries.erase(all.entries.begin() + static_cast<std::ptrdiff_t>(place));
  // Entries behind the removed one moved down by one, so their stored positions are stale.
  all.index();
  return true;
}

Dict Dict::copy() const {
  if (isNull()) return {};
  Dict dict = make();
  *dict.body_ = body();
  return dict;
}

}  // namespace bg
