/*
 * Forwards each getter of WebFactory to the getInstance of a concrete class, so the factory keeps
 * no service itself; WebStorage reaches its own instance through a function-local static holder,
 * built at the first call.
 */
#include "web/web_factory.h"

#include "model/api/web_service.h"
#include "web/web_coins_store.h"
#include "web/web_facebook.h"

namespace bg {

Ref<WebStorage> WebStorage::getInstance() {
  static const PerWorld<WebStorage> storage;
  return &*storage;
}

Ref<IService> WebFactory::getService() {
  return WebService::getInstance();
}

Ref<ISocial> WebFactory::getSocial() {
  return WebFacebook::getInstance();
}

Ref<ICoinsStore> WebFactory::getCoinsStore() {
  return WebCoinsStore::getInstance();
}

Ref<IAssets> WebFactory::getAssets() {
  return WebAssets::getInstance();
}

Ref<IStorage> WebFactory::getStorage() {
  return WebStorage::getInstance();
}

}  // namespace bg
