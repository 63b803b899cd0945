/*
 * Plays the page around the app: a call is looked up by name among functions that the test has put
 * in a map.
 */
#pragma once

#include "app/services/java_script.h"

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace bg {

/// A hosting page that answers as scripted, and records its calls.
class ScriptedPage : public HostingPage {
 public:
  using Function = std::function<Value(const List<Value>&)>;

  Value call(std::string_view functionName, const List<Value>& arguments) override {
    // Recorded before the lookup, so a call to a missing function is listed too.
    calls.emplace_back(functionName, arguments);
    const auto found = functions.find(functionName);
    if (found == functions.end()) throw Error("The page has no such function");
    return found->second(arguments);
  }

  std::map<std::string, Function, std::less<>> functions;
  std::vector<std::pair<std::string, List<Value>>> calls;
};

}  // namespace bg
