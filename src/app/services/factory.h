#pragma once

#include "app/services/i_assets.h"
#include "app/services/i_coins_store.h"
#include "app/services/i_service.h"
#include "app/services/i_social.h"
#include "app/services/i_storage.h"

namespace bg {

/// Gives out the services of one edition, the same object at each call. Those that an edition has
/// not filled do nothing.
class IFactory : public Object {
 public:
  virtual Ref<IService> getService();
  virtual Ref<ISocial> getSocial();
  virtual Ref<ICoinsStore> getCoinsStore();
  virtual Ref<IAssets> getAssets();
  virtual Ref<IStorage> getStorage();
};

/// The factory of the edition that runs.
class Factory final {
 public:
  /// The first one stays.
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
