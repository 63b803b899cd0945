/*
 * Keeps one installed factory per world and falls back on offline services, built from the service
 * base classes, while none is installed.
 */
#include "app/services/factory.h"

#include "runtime/core/per_world.h"

namespace bg {

namespace {

const PerWorld<Ref<IFactory>> installed;

template <class Service>
Ref<Service> offline() {
  static const PerWorld<Service> service;
  return &*service;
}

}  // namespace

Ref<IService> OfflineFactory::getService() {
  return offline<IService>();
}

Ref<ISocial> OfflineFactory::getSocial() {
  return offline<ISocial>();
}

Ref<ICoinsStore> OfflineFactory::getCoinsStore() {
  throw Error("There is no coins store without an edition");
}

Ref<IAssets> OfflineFactory::getAssets() {
  return offline<IAssets>();
}

Ref<IStorage> OfflineFactory::getStorage() {
  return offline<IStorage>();
}

void Factory::create(const Ref<IFactory>& factory) {
  if (!*installed) *installed = factory;
}

Ref<IFactory> Factory::getInstance() {
  // The fallback is not stored in the slot, so a create() that comes after an early getInstance()
  // still takes effect.
  return *installed ? *installed : Ref<IFactory>(offline<OfflineFactory>());
}

}  // namespace bg
