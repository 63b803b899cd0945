/*
 * Tracks which world is running on a thread and keeps that world's data, errors and incidents.
 * Code enters through run, which lets exceptions pass, or through serve, which reports them to the
 * hooks. PerWorld data lives in numbered slots that are looked up in the current world.
 */
#include "runtime/world/world.h"

#include "runtime/inject/components.h"

#include <iostream>

namespace bg {

namespace {

thread_local World* currentWorld = nullptr;

}  // namespace

// Remembers the outer world, so that entries can nest and each exit restores the one before.
World::Entered::Entered(World& world) : outer_(std::exchange(currentWorld, &world)) {}
World::Entered::~Entered() {
  currentWorld = outer_;
}

World::World(Setup setup)
    : setup_(std::move(setup)),
      random_(setup_.seed),
      frames_(*this),
      components_(make<Components>()) {}

World::~World() {
  run([this] {
    components_->close();
    // Values go in reverse order of filling, while this world is still current. One that is filled
    // by a destructor meanwhile is picked up by the same loop.
    while (!filled_.empty()) {
      const std::size_t index = filled_.back();
      filled_.pop_back();
      // The slot is emptied before the value's destructor runs.
      std::exchange(slots_[index], nullptr).reset();
    }
  });
  clock().forget(*this);
}

World& World::current() {
  if (currentWorld == nullptr) throw Error("No world is running");
  return *currentWorld;
}

void World::serve(const std::function<void()>& step) {
  const Entered entered(*this);
  try {
    step();
  } catch (const Error& error) {
    report(error);
  } catch (const std::exception& error) {
    report(Error(error.what()));
  }
}

Components& World::components() {
  return *components_;
}

void World::addIncident(std::string incident) {
  constexpr std::size_t LIMIT = 100;  // an error in every frame must not fill the memory
  // Later incidents are dropped, though errors_ still counts each reported error.
  if (incidents_.size() < LIMIT) incidents_.push_back(std::move(incident));
}

bool World::acceptIncidents(std::string_view text) {
  const auto matches = [&](const std::string& each) { return each.find(text) != each.npos; };
  return std::erase_if(incidents_, matches) > 0;
}

void World::report(const Error& error) {
  ++errors_;
  addIncident("[Uncaught] " + std::string(error.what()));
  if (errorHooks_.empty()) print(error);
  // Copied because a hook may add another one.
  const std::vector<ErrorHook> hooks = errorHooks_;
  for (const ErrorHook& hook : hooks) {
    try {
      hook(error);
    } catch (const std::exception& worse) {
      print(Error(worse.what()));  // reporting it again could recurse forever
    }
  }
}

void World::print(const Error& error) {
  std::cerr << error.kind() << ": " << error.what() << std::endl;
}

namespace detail {

std::size_t newSlot() {
  // Shared by all worlds: an index means the same value everywhere, while its content differs per
  // world.
  static std::size_t slots = 0;
  return slots++;
}

void* slot(std::size_t index) {
  const auto& slots = World::current().slots_;
  return index < slots.size() ? slots[index].get() : nullptr;
}

void* fillSlot(std::size_t index, std::shared_ptr<void> value) {
  World& world = World::current();
  if (index >= world.slots_.size()) world.slots_.resize(index + 1);
  if (world.slots_[index]) throw Error("A class-wide value was used while it was being made");
  world.filled_.push_back(index);
  return (world.slots_[index] = std::move(value)).get();
}

}  // namespace detail

}  // namespace bg
