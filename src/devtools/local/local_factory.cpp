#include "devtools/local/local_factory.h"

#include "devtools/local/local_service.h"

namespace bg {

Ref<LocalFacebook> LocalFacebook::getInstance() {
  static const PerWorld<LocalFacebook> instance;
  return &*instance;
}

Ref<IService> LocalFactory::getService() {
  return LocalService::getInstance();
}

}  // namespace bg
