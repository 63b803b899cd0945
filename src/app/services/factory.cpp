#include "app/services/factory.h"

#include "runtime/core/per_world.h"

namespace bg {

namespace {

const PerWorld<Ref<IFactory>> installed;

template <class Service>
Ref<Service> quiet() {
  static const PerWorld<Service> service;
  return &*service;
}

}  // namespace

Ref<IService> OfflineFactory::getService() {
  return quiet<IService>();
}

Ref<ISocial> OfflineFactory::getSocial() {
  return quiet<ISocial>();
}

Ref<ICoinsStore> OfflineFactory::getCoinsStore() {
  throw Error("There is no coins store without an edition");
}

Ref<IAssets> OfflineFactory::getAssets() {
  return quiet<IAssets>();
}

Ref<IStorage> OfflineFactory::getStorage() {
  return quiet<IStorage>();
}

void Factory::create(const Ref<IFactory>& factory) {
  if (!*installed) *installed = factory;
}

Ref<IFactory> Factory::getInstance() {
  return *installed ? *installed : Ref<IFactory>(quiet<OfflineFactory>());
}

}  // namespace bg
