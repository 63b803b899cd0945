#include "shell/state_load.h"

#include "app/edition/globals.h"
#include "app/screens/state_machine.h"
#include "app/services/factory.h"
#include "runtime/display/text/text_field.h"

namespace bg {

void StateLoad::init() {
  StateBase::init();
  const Ref<IFactory> factory = Factory::getInstance();
  const Ref<Clip> asset = factory->getAssets()->newLoadingScreen();
  if (const auto txt = asset->child<TextField>("txt")) txt->setText("Loading");
  asset->child<Container>("progress_bar")->child("fill")->setScaleX(1);
  add(asset);

  const Ref<ISocial> social = factory->getSocial();
  if (Globals->isGuest || !social->getAccessToken().empty()) return;
  social->logout();
  stateMachine()->setState(Screens::LOGIN);
}

}  // namespace bg
