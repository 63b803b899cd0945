#pragma once

namespace bg::local {

class LocalServer;

/// Serves the pictures of shared stories, /client/icons/Share/Won_x2.jpg and Level_12.jpg: a
/// drawing of `art/icons/Share` with that number in it.
void addShareIcons(LocalServer& http);

}  // namespace bg::local
