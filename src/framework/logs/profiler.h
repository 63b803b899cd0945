#pragma once

#include "framework/logs/stat_gather.h"

#include <string_view>

namespace bg {

/// Measures named, nestable sections of code, and the time between the outermost ones. Its table is
/// part of every dump.
class Profiler final {
 public:
  static constexpr std::int32_t BUCKET_SIZE = 50;  ///< in milliseconds
  static constexpr std::int32_t BUCKET_NUM = 5;
  static constexpr std::size_t SHOW_TOP_X = 50;

  static void started(std::string_view name);
  /// Closes the innermost section of that name; those that were left open within it are dropped.
  static void ended(std::string_view name);

  template <class Function>
  static auto measure(std::string_view name, const Function& function) {
    const Section section(name);
    return function();
  }

  static StatGather createStatGather() { return {BUCKET_SIZE, BUCKET_NUM}; }
  static Text table();

 private:
  struct Section {
    explicit Section(std::string_view name) : name(name) { started(name); }
    ~Section() { ended(name); }
    std::string_view name;
  };
};

}  // namespace bg
