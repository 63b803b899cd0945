#pragma once

#include "localserver/file_server.h"

namespace bg::local {

class LocalServer;

/// Serves the players' faces, /client/faces/m7.png and f7.png: the portraits of `art/players`, in
/// other colours for each number.
void addFaces(LocalServer& http);
/// Answers with the face of a name such as "m7".
void serveFace(const FileServer& files, const Ref<HttpExchange>& exchange, const std::string& name);

}  // namespace bg::local
