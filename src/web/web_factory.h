#pragma once

#include "app/services/factory.h"

namespace bg {

/// The download cache of the web and local editions, which keeps nothing.
class WebStorage final : public IStorage {
 public:
  static Ref<WebStorage> getInstance();
};

/// The services of the web edition.
class WebFactory : public IFactory {
 public:
  static Ref<WebFactory> getInstance() { return make<WebFactory>(); }

  Ref<IService> getService() override;
  Ref<ISocial> getSocial() override;
  Ref<ICoinsStore> getCoinsStore() override;
  Ref<IAssets> getAssets() override;
  Ref<IStorage> getStorage() override;
};

}  // namespace bg
