#pragma once

#include "web/web_facebook.h"
#include "web/web_factory.h"

namespace bg {

/// The local edition's social adapter, which always counts as signed in.
class LocalFacebook final : public WebFacebook {
 public:
  static Ref<LocalFacebook> getInstance();
  bool isSocialAuthenticated() override { return true; }

 protected:
  const char* tokenFunction() const override { return "qdr.user.getAccessToken"; }
};

/// The services of the local development edition; art, cache and coin store are the web's.
class LocalFactory final : public WebFactory {
 public:
  static Ref<LocalFactory> getInstance() { return make<LocalFactory>(); }

  Ref<IService> getService() override;
  Ref<ISocial> getSocial() override { return LocalFacebook::getInstance(); }
};

}  // namespace bg
