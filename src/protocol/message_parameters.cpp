/*
 * Treats a message as a plain list of values, using the field table of its type, so that callers
 * can read and fill it without knowing its class. It also logs trace lines from the server and
 * applies state entries to a dictionary.
 */
#include "protocol/message_parameters.h"

#include "framework/collections/object_dictionary.h"
#include "framework/errors/my_error_handler.h"
#include "framework/logs/logger.h"
#include "framework/texts.h"
#include "protocol/catalogue.h"

#include <algorithm>

namespace bg {

namespace StaticFunctions {

std::int32_t getFunctionId(const Record& message) {
  return message.type().id;
}

Text getMethodName(const Record& message) {
  return handlerName(message.type());
}

std::int32_t getMethodParametersNum(const Record& message) {
  return static_cast<std::int32_t>(message.type().fields().size());
}

List<Value> getMethodParameters(const Record& message) {
  List<Value> parameters = List<Value>::make();
  for (const Field& field : message.type().fields()) parameters.add(field.get(message.data()));
  return parameters;
}

void setMethodParameters(const Record& message, const List<Value>& parameters) {
  const auto fields = message.type().fields();
  // The shorter length wins: two parameters for three fields set the first two and leave the
  // third, and surplus parameters are ignored.
  const std::size_t count = std::min(fields.size(), parameters.size());
  for (std::size_t i = 0; i < count; ++i) fields[i].set(message.data(), parameters[i]);
}

}  // namespace StaticFunctions

void General::handleStoreInVexelTraces(const StoreInVexelTraces& traces) {
  static const PerWorld<Logger> log{"StoreInVexelTraces", 10};
  log->info(traces);
  if (!traces.shouldReportError) return;
  const Value& first = traces.obj[0];
  Text summary = first.isNull() ? "unknown" : StaticFunctions::textOf(first);
  const std::size_t blank = summary.find(' ');
  // Drops the first word and its blank, so "a b c" becomes "b c"; a text without a blank stays
  // whole.
  if (blank != summary.npos) summary.erase(0, blank + 1);
  MyErrorHandler::throwError("Java StoreInVexelTraces=" + summary, /*needReload=*/false);
}

void addEntry(ObjectDictionary& entries, const ServerEntry& entry) {
  // Both must be null: an entry with a null value but a list of users is stored.
  if (entry.value.isNull() && entry.visibleToUserIds.isNull()) {
    entries.remove(entry.key);
  } else {
    entries.put(entry.key, entry);
  }
}

}  // namespace bg
