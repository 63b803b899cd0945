#pragma once

namespace bg::SocialSetup {

/// Registers the gift and invitation popups, and lets the web edition show the moved-up notice.
void start();
/// Drops the friends bar and the pending shares of the session.
void reset();

}  // namespace bg::SocialSetup
