#pragma once

#include "app/services/i_assets.h"
#include "app/services/i_coins_store.h"
#include "app/services/i_service.h"
#include "app/services/i_social.h"
#include "app/services/i_storage.h"

namespace bg {

/// Gives out the services of one edition, the same object at each call.
class IFactory : public Object {
 public:
  virtual Ref<IService> getService() = 0;
  virtual Ref<ISocial> getSocial() = 0;
  virtual Ref<ICoinsStore> getCoinsStore() = 0;
  virtual Ref<IAssets> getAssets() = 0;
  virtual Ref<IStorage> getStorage() = 0;
};

/// For tools and tests that run without an edition: the art, and services that reach nothing.
class OfflineFactory : public IFactory {
 public:
  Ref<IService> getService() override;
  Ref<ISocial> getSocial() override;
  /// An Error: nothing can be bought without an edition.
  Ref<ICoinsStore> getCoinsStore() override;
  Ref<IAssets> getAssets() override;
  Ref<IStorage> getStorage() override;
};

/// Holds the factory of the running edition.
class Factory final {
 public:
  /// Only the first call has an effect.
  static void create(const Ref<IFactory>& factory);
  static Ref<IFactory> getInstance();
};

inline Ref<IAssets> assets() {
  return Factory::getInstance()->getAssets();
}
inline Ref<IService> service() {
  return Factory::getInstance()->getService();
}
inline Ref<ISocial> social() {
  return Factory::getInstance()->getSocial();
}

}  // namespace bg
