#pragma once

namespace bg::local {

class LocalServer;

/// Serves the players' faces, /client/faces/m7.png and f7.png: the portraits of `art/players`, in
/// other colours for each number.
void addFaces(LocalServer& http);

}  // namespace bg::local
