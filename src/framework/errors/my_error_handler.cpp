/*
 * Forwards static calls to the virtual methods of the plugged-in reporter and records incidents
 * with the current world. An incident is recorded even when no reporter is there to receive the
 * message.
 */
#include "framework/errors/my_error_handler.h"

#include "runtime/world/world.h"

namespace bg {

std::int32_t MyErrorHandler::sendReport(const Text& message, const Text& type,
                                        bool sendScreenShot) {
  // Fatal and uncaught errors are incidents already.
  if (type != THROW && type != UNCAUGHT) World::current().addIncident("[" + type + "] " + message);
  // DISABLE_ERROR_HANDLER is tested here alone; throwError and handleGlobalError reach the
  // reporter regardless of it.
  if (shared->DISABLE_ERROR_HANDLER || !shared->reporter) return -1;
  return shared->reporter->report(message, type, sendScreenShot);
}

void MyErrorHandler::throwError(const Text& message, bool needReload, bool sendScreenShot) {
  World::current().addIncident("[Throw] " + message);
  if (shared->reporter) shared->reporter->fatal(message, needReload, sendScreenShot);
}

void MyErrorHandler::handleGlobalError(const Error& error, const Text& type) {
  if (shared->reporter) shared->reporter->uncaught(error, type);
}

void MyErrorHandler::plugIn(const Ref<MyErrorHandler>& reporter) {
  shared->reporter = reporter;
  World::current().onError([](const Error& error) { handleGlobalError(error); });
}

}  // namespace bg
