/*
 * Hands out the local edition's service and social adapter, each kept as one instance per world.
 */
#include "devtools/local/local_factory.h"

#include "devtools/local/local_service.h"
#include "runtime/core/per_world.h"

namespace bg {

Ref<LocalFacebook> LocalFacebook::getInstance() {
  static const PerWorld<LocalFacebook> instance;
  return &*instance;
}

Ref<IService> LocalFactory::getService() {
  return LocalService::getInstance();
}

}  // namespace bg
