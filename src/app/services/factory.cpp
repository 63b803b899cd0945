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

Ref<IService> IFactory::getService() {
  return quiet<IService>();
}

Ref<ISocial> IFactory::getSocial() {
  return quiet<ISocial>();
}

Ref<ICoinsStore> IFactory::getCoinsStore() {
  return quiet<ICoinsStore>();
}

Ref<IAssets> IFactory::getAssets() {
  return quiet<IAssets>();
}

Ref<IStorage> IFactory::getStorage() {
  return quiet<IStorage>();
}

void Factory::create(const Ref<IFactory>& factory) {
  if (!*installed) *installed = factory;
}

Ref<IFactory> Factory::getInstance() {
  return *installed ? *installed : quiet<IFactory>();
}

}  // namespace bg
