#pragma once

#include "runtime/network/http.h"

#include <cstddef>

namespace bg {

/// Loads several JSON files at once. A file that is missing, silent or no JSON counts as failed.
class MultipleLoader final : public EventDispatcher {
 public:
  /// Raised once, in a later step, when every file has arrived or failed.
  static constexpr const char* COMPLETE = "complete";

  /// Takes the address of each file under its key.
  explicit MultipleLoader(Dict urls) : urls_(std::move(urls)) {}

  void load();
  /// Whether the file has arrived, and holds that kind of value.
  bool has(const Text& key, Value::Kind kind) const { return files_[key].kind() == kind; }
  /// The parsed file, or the replacement for one that failed or holds another kind of value.
  Value getData(const Text& key, Value::Kind kind, const Value& replacement) const {
    return has(key, kind) ? files_[key] : replacement;
  }

 private:
  void got(const Text& key, const HttpAnswer& answer);
  void failed(const Text& key, std::int32_t status, const Text& reason);
  void finished(const Text& key, std::int32_t status, const Text& errorMsg);

  const Dict urls_;
  Dict files_ = Dict::make();
  std::size_t pending_ = 0;
};

}  // namespace bg
