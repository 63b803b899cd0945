#pragma once

#include "app/services/promise.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace bg {

/// One player's contacts in the messenger: remembered for a while, and requested only once for all
/// who ask at the same time.
class MirvoContacts final : public Object {
 public:
  static constexpr std::int64_t MV_FRIENDS_REQUEST_TIMEOUT = 300'000;

  /// Picks a caller's answer from all contacts.
  using Selection = std::function<List<Friend>(const std::vector<Friend>& all)>;
  /// Answers at once or keeps the promise. True when the caller must now send the request, and pass
  /// its outcome to `received` or `failed`.
  [[nodiscard]] bool ask(const Ref<Promise>& promise, Selection select);

  void received(const Value& reply);
  /// Tells all who wait that there is no answer.
  void failed();

 private:
  struct Caller {
    Ref<Promise> promise;
    Selection select;
  };
  void answer(const Caller& caller) const;

  std::vector<Friend> all_;
  std::optional<std::int64_t> receivedAt_;
  std::vector<Caller> waiting_;
};

}  // namespace bg
