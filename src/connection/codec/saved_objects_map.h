#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"

#include <cstddef>
#include <cstdint>
#include <map>
#include <optional>
#include <unordered_map>
#include <vector>

namespace bg {

/// The string cache of a connection: texts that are sent as a number once both ends know them. Each
/// end numbers its frequent texts from its own range. A new connection starts with an empty cache.
class SavedObjectsMap final : public Object {
 public:
  static constexpr std::size_t MIN_STRING_LEN_TO_SAVE = 5;  ///< 16-bit units
  static constexpr std::int32_t SHOULD_SAVE_COUNT = 3;
  static constexpr std::int32_t START_ID = 50;
  static constexpr std::int32_t MAX_READ_ID = START_ID + 20;
  static constexpr std::int32_t MIN_WRITE_ID = -190;
  /// The limit on what the peer can make us cache.
  static constexpr std::size_t MAX_BYTES = 32u << 20;

  /// The client's end counts from START_ID up to MAX_READ_ID. The server's counts down from 20
  /// above MIN_WRITE_ID.
  enum class End { Client, Server };
  explicit SavedObjectsMap(End end = End::Client);
  void clear();

  struct Answer {
    bool isSaved;  ///< the other end knows it already
    std::int32_t id;
  };
  /// How to send a text; empty: as plain text.
  std::optional<Answer> write(const Text& s);
  /// Records the number that the peer has given a text.
  void read(const Text& s, std::int32_t id);
  const Text& translate(std::int32_t id) const;

  /// A transaction: entries written during its lifetime are rolled back unless it is kept, since
  /// the peer never sees an unsent buffer.
  class Draft {
   public:
    explicit Draft(const Ref<SavedObjectsMap>& map) : map_(map) {}
    ~Draft();
    Draft(const Draft&) = delete;
    Draft& operator=(const Draft&) = delete;
    void keep();

   private:
    Ref<SavedObjectsMap> map_;
  };

  /// Lists each number with the length of its text only, since some texts are secrets.
  Text toString() const;

 private:
  struct Use {
    std::int32_t count = 0;
    std::optional<std::int32_t> id;
  };
  struct Change {
    Use* use;
    bool gotId;
  };

  void save(const Text& s, std::int32_t id);
  void forget(std::int32_t id);
  void undo();
  void warnFull() const;

  const End end_;
  std::int32_t saved_ = 0;  ///< how many this end has numbered
  bool didWarn_ = false;
  std::map<std::int32_t, Text> texts_;
  std::size_t bytes_ = 0;
  std::unordered_map<Text, Use> uses_;
  std::vector<Change> draft_;
};

}  // namespace bg
