/*
 * Hands out the implementations behind the five service interfaces. Only getService() chooses at
 * run time; the others return a fixed class.
 */
#include "messenger/mobile_factory.h"

#include "app/edition/environment.h"
#include "messenger/billing/mobile_store.h"
#include "messenger/mirvo/mirvo.h"
#include "messenger/mirvo_assets.h"
#include "messenger/mobile_service.h"
#include "messenger/mobile_storage.h"

namespace bg {

Ref<IService> MobileFactory::getService() {
  // MirvoService is itself a MobileService and differs in its login request, so callers can treat
  // both alike.
  if (Environment::isMirvo()) return MirvoService::getInstance();
  return MobileService::getInstance();
}

Ref<ISocial> MobileFactory::getSocial() {
  return Mirvo::getInstance();
}

Ref<ICoinsStore> MobileFactory::getCoinsStore() {
  return MobileStore::getInstance();
}

Ref<IAssets> MobileFactory::getAssets() {
  return MirvoAssets::getInstance();
}

Ref<IStorage> MobileFactory::getStorage() {
  return MobileStorage::getInstance();
}

}  // namespace bg
