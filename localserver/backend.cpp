#include "localserver/backend.h"

namespace bg::local {

Backend::Backend(const BackendOptions& options)
    : http(make<LocalServer>(LocalServer::Setup{options.httpPort, options.files})),
      game(make<GameServer>(options.tcpPort)),
      rooms(make<RoomServer>(game)) {
  game->addTo(*http);
}

}  // namespace bg::local
