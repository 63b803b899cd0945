/*
 * Keeps a registry of named on/off tests, with one entry per name, and mirrors it on a panel if
 * one is set. The registry and the panel are shared by all callers within a world. The panel has
 * to be set first: tests added earlier are still found by name but are not passed on to it, and
 * earlier buttons are dropped.
 */
#include "app/test_unit.h"

#include "runtime/per_world.h"

#include <map>

namespace bg {

namespace {

struct Shared {
  Ref<TestPanel> panel;
  std::map<std::string, Ref<TestInfo>, std::less<>> tests;
};
const PerWorld<Shared> shared;

}  // namespace

bool TestUnit::isActive(std::string_view name) {
  const Ref<TestInfo> test = getTest(name);
  return test && test->isActive;
}

void TestUnit::setActive(std::string_view name, bool value) {
  // An unknown name is ignored here and counts as inactive in isActive().
  if (const Ref<TestInfo> test = getTest(name)) test->isActive = value;
}

Ref<TestInfo> TestUnit::getTest(std::string_view name) {
  const auto found = shared->tests.find(name);
  return found == shared->tests.end() ? nullptr : found->second;
}

void TestUnit::setPanel(const Ref<TestPanel>& panel) {
  shared->panel = panel;
}

void TestUnit::addTest(const Text& testName, bool isActive, const Callback<>& turnOnFunc,
                       const Callback<>& turnOffFunc) {
  if (getTest(testName)) throw Error("Test Already exists !! name=" + testName);
  const auto info = make<TestInfo>(testName, isActive, turnOnFunc, turnOffFunc);
  shared->tests.emplace(testName, info);
  if (shared->panel) shared->panel->addTest(info);
}

void TestUnit::addButton(const Text& label, const Callback<>& onClick) {
  if (shared->panel) shared->panel->addButton(label, onClick);
}

}  // namespace bg
