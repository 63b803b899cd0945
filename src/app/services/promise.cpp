/*
 * Files each promise under a weak reference to its target, so that waiting for an answer does not
 * keep the target alive.
 */
#include "app/services/promise.h"

#include "runtime/core/per_world.h"

#include <utility>
#include <vector>

namespace bg {

namespace {

struct Filed {
  Weak<Object> target;
  Ref<Promise> promise;
};
const PerWorld<std::vector<Filed>> filed;

}  // namespace

Ref<Promise> Promise::addPromise(const Ref<Object>& target, const Answer& onSuccess,
                                 const Answer& onError) {
  // Entries of vanished targets are dropped here, so they do not pile up.
  std::erase_if(*filed, [](const Filed& each) { return each.target.gone(); });
  return filed->emplace_back(Filed{target, make<Promise>(onSuccess, onError)}).promise;
}

void Promise::cleanPromises(const Ref<Object>& target) {
  std::erase_if(*filed, [&](const Filed& each) {
    if (each.target.lock() != target) return false;
    // Others may still hold the promise, so erasing the entry alone would not silence it.
    each.promise->clean();
    return true;
  });
}

void Promise::success(const SocialEvent& answer) {
  // The copy survives if the callback cleans this promise.
  const Answer call = onSuccess_;
  call(answer);
}

void Promise::error(const SocialEvent& answer) {
  const Answer call = onError_;
  call(answer);
}

void Promise::clean() {
  onSuccess_ = {};
  onError_ = {};
}

}  // namespace bg
