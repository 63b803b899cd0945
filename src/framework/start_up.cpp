/*
 * Logs the revisions and starts the monitoring once per world, and applies settings given by name
 * from outside. The ways of passing a setting narrow down to one: launch parameters, objects and
 * "name=value" texts are split into name and text, the text is deserialised, and
 * performReflectionObject looks the name up in the fixed table. A name without an entry there is
 * logged and dropped.
 */
#include "framework/start_up.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/records/serializable_class.h"
#include "framework/rt3_vs_rt2.h"
#include "framework/texts.h"

#include <map>

namespace bg::StaticFunctions {

namespace {

constexpr std::string_view REFLECTION_PREFIX = "REFLECTION_";

/// The settings that may be set from outside, by full name: none so far. A server must never be
/// able to set any other.
const std::map<std::string_view, void (*)(const Value&)> SETTABLE{};

const PerWorld<Logger> reflectionLog{"REFLECTION", 100};

}  // namespace

Text getRevision() {
  return "g=" + std::to_string(GOOGLE_REVISION_NUMBER) +
         ",qdr=" + std::to_string(QUENDARI_REVISION_NUMBER);
}

void allowDomains() {
  static const PerWorld<bool> hasRun{false};
  // The exchange sets the flag and returns its old value, so later calls leave before a second
  // memory interval is started.
  if (std::exchange(*hasRun, true)) return;
  static const PerWorld<Logger> log{"REVISIONS", 5};
  log->live(&ErrorHandler::getOngoingTimers);
  ErrorHandler::startLogMemoryInterval();
  log->info("GOOGLE_REVISION_NUMBER=", GOOGLE_REVISION_NUMBER,
            " qdr=QUENDARI_REVISION_NUMBER=", QUENDARI_REVISION_NUMBER,
            " LAST_RAN_JAVA_DATE=", LAST_RAN_JAVA_DATE);
  log->info("Allowing all domains access to : ", ALLOW_DOMAINS, " sandbox type :", "none");
}

void performReflectionObject(const Text& fullName, const Value& value) {
  reflectionLog->info("Perform reflection for: ", fullName, "=", value);
  // Blanks around the name are ignored, but otherwise it must match an entry exactly.
  const auto setting = SETTABLE.find(trim(fullName));
  if (setting == SETTABLE.end()) {
    reflectionLog->warn("An error occurred while doing reflection:", fullName, " cannot be set");
    return;
  }
  setting->second(value);
}

void performReflectionString(const Text& fullName, const Text& value) {
  // The text is deserialised before the name is looked up, so this happens for names that cannot
  // be set as well.
  performReflectionObject(fullName, SerializableClass::deserializeString(value));
}

void performReflection(const Text& setting) {
  // The split is at the first equals sign, so the value may contain more: "a=b=c" sets "a" to
  // "b=c".
  const auto [name, value] = splitInTwo(setting, "=");
  performReflectionString(name, value);
}

void performReflectionFromObject(const Dict& parameters) {
  reflectionLog->info("performReflectionFromVexelVars=", parameters);
  for (const auto& [name, value] : parameters) {
    if (!name.starts_with(REFLECTION_PREFIX)) continue;
    performReflectionString(name.substr(REFLECTION_PREFIX.size()), value.as<Text>());
  }
}

void performReflectionFromVexelVars() {
  performReflectionFromObject(RT3_vs_RT2::getLoaderInfoParameters());
}

}  // namespace bg::StaticFunctions
