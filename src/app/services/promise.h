#pragma once

#include "app/services/social_event.h"
#include "runtime/core/callback.h"

namespace bg {

/// The callbacks for an answer of the social network. A view registers its promises under itself
/// and cleans them when it closes, so that no late answer reaches it.
///
///     const auto promise = Promise::addPromise(this, {this, &FriendsPopup::gotFriends});
///     social->getFriends(true, true, promise);
class Promise final : public Object {
 public:
  using Answer = Callback<const SocialEvent&>;

  explicit Promise(Answer onSuccess = {}, Answer onError = {})
      : onSuccess_(std::move(onSuccess)), onError_(std::move(onError)) {}

  static Ref<Promise> addPromise(const Ref<Object>& target, const Answer& onSuccess = {},
                                 const Answer& onError = {});
  static void cleanPromises(const Ref<Object>& target);

  void success(const SocialEvent& answer);
  void error(const SocialEvent& answer);
  /// Drops both callbacks.
  void clean();

 private:
  Answer onSuccess_;
  Answer onError_;
};

}  // namespace bg
