#pragma once

#include "app/services/i_social.h"

namespace bg {

/// Stands in for the messenger: signs a made-up player in, unless whoever drives the game from
/// outside has told it to give another answer.
class LocalMessenger final : public ISocial {
 public:
  LocalMessenger();

  void login() override;
  void logout() override { token_ = nullptr; }
  bool isSocialAuthenticated() override { return !token_.empty(); }
  Text getAccessToken() override { return token_; }

 private:
  void answer();

  Text answer_ = SocialEvent::LOGIN_SUCCESS;
  Text token_;
};

}  // namespace bg
