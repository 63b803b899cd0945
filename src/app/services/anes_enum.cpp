/*
 * Reports on the app bus that a native extension was created or used, with its id.
 */
#include "app/services/anes_enum.h"

#include "app/app.h"

namespace bg {

void extensionCreated(const char* id) {
  App::dispatchEvent(AppEvent::ANE_CREATED, Dict{{"id", id}});
}

void extensionUsed(const char* id, std::string_view action) {
  App::dispatchEvent(AppEvent::ANE_USED, Dict{{"id", id}, {"action", Text(action)}});
}

}  // namespace bg
