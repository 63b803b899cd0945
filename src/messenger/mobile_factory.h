#pragma once

#include "app/services/factory.h"

namespace bg {

/// The services of phones and tablets.
class MobileFactory : public IFactory {
 public:
  Ref<IService> getService() override;
  Ref<ISocial> getSocial() override;
  Ref<ICoinsStore> getCoinsStore() override;
  Ref<IAssets> getAssets() override;
  Ref<IStorage> getStorage() override;
};

}  // namespace bg
