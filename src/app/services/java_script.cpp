/*
 * Traffic in both directions runs through one record per world: calls to the page use the stored
 * page, and calls from it look up a callback by name. An Error from a page function ends as a log
 * line and a null result, whereas callApp throws to its caller when the name is unknown. setPage
 * has to come before addCallback, which ignores a registration while there is no page.
 */
#include "app/services/java_script.h"

#include <map>
#include <string>

namespace bg {

namespace {

struct Bridge {
  Ref<HostingPage> page;
  std::map<std::string, JavaScript::PageCallback, std::less<>> callbacks;
};
const PerWorld<Bridge> bridge;
const PerWorld<Logger> javaScriptLog{"JavaScript", 100};

}  // namespace

bool JavaScript::available() {
  return static_cast<bool>(bridge->page);
}

Value JavaScript::parameter(std::string_view name) {
  return available() ? bridge->page->parameter(name) : Value();
}

Value JavaScript::callPage(std::string_view functionName, const List<Value>& arguments) {
  if (!available()) return {};
  javaScriptLog->info(functionName, arguments);
  try {
    return bridge->page->call(functionName, arguments);
  } catch (const Error& error) {
    javaScriptLog->warn(functionName, " failed: ", error.message());
    return {};
  }
}

void JavaScript::addCallback(std::string_view functionName, const PageCallback& closure) {
  if (available()) bridge->callbacks.insert_or_assign(std::string(functionName), closure);
}

void JavaScript::removeCallback(std::string_view functionName) {
  const auto found = bridge->callbacks.find(functionName);
  if (found != bridge->callbacks.end()) bridge->callbacks.erase(found);
}

void JavaScript::setPage(const Ref<HostingPage>& page) {
  bridge->page = page;
}

bool JavaScript::hasCallback(std::string_view functionName) {
  const auto found = bridge->callbacks.find(functionName);
  // An entry that reports dead() counts as absent here, although callApp would still find it.
  return found != bridge->callbacks.end() && !found->second.dead();
}

void JavaScript::callApp(std::string_view functionName, const Value& first, const Value& second) {
  const auto found = bridge->callbacks.find(functionName);
  if (found == bridge->callbacks.end()) throw Error("The app has no " + std::string(functionName));
  // The copy keeps the callback intact while it runs, even if it removes or replaces its own map
  // entry.
  const PageCallback callback = found->second;
  callback(first, second);
}

}  // namespace bg
