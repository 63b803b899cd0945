#pragma once

#include "runtime/core/error.h"
#include "runtime/core/per_world.h"
#include "runtime/world/clock.h"
#include "runtime/world/frames.h"
#include "runtime/world/random.h"

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace bg {

class Components;
class Device;
class Network;
class Sound;
class Stage;
class Storage;

/// One running app. Several can run in one process, each with its own copy of all PerWorld data.
class World {
 public:
  struct Setup {
    Clock& clock;
    Network* network = nullptr;           ///< null: no network
    std::filesystem::path files;          ///< storage and cache; empty: kept in memory only
    std::filesystem::path settings = {};  ///< overrides the game's settings.json
    std::uint64_t seed = 0;               ///< of all random numbers
    double width = 960;                   ///< of the stage, in pixels of the device
    double height = 640;
    double dpi = 326;
    bool visible = false;                  ///< opens a window
    bool windowGrows = false;              ///< with a desktop of more than 1080 lines
    std::size_t pictureMemory = 64 << 20;  ///< the limit of the raster cache, in bytes
  };

  /// Makes a world the current one for its lifetime.
  class Entered {
   public:
    explicit Entered(World& world);
    ~Entered();
    Entered(const Entered&) = delete;
    Entered& operator=(const Entered&) = delete;

   private:
    World* outer_;
  };

  explicit World(Setup setup);
  ~World();
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  /// The world whose code is running; throws when there is none.
  static World& current();
  /// The time on the current world's clock, in milliseconds since that clock was started.
  static std::int64_t now() { return current().clock().now(); }

  /// Runs code in this world; exceptions propagate to the caller.
  template <class Function>
  decltype(auto) run(Function&& function) {
    const Entered entered(*this);
    return std::forward<Function>(function)();
  }
  /// Runs one callback of the loop: an error ends it and reaches the hook.
  void serve(const std::function<void()>& step);

  using ErrorHook = std::function<void(const Error&)>;
  /// Adds a hook for uncaught errors. Without any hook they are printed.
  void onError(ErrorHook hook) { errorHooks_.push_back(std::move(hook)); }
  static void print(const Error& error);
  std::int32_t errorCount() const { return errors_; }

  /// Uncaught errors and error reports that nobody has accepted. They fail a test or a driven run.
  const std::vector<std::string>& incidents() const { return incidents_; }
  void addIncident(std::string incident);
  /// Accepts the incidents that contain the text; false when there is none.
  bool acceptIncidents(std::string_view text);

  const Setup& setup() const { return setup_; }
  Clock& clock() { return setup_.clock; }
  Frames& frames() { return frames_; }
  Random& random() { return random_; }
  Components& components();
  Device& device();
  Network& network();
  Stage& stage();
  Storage& storage();
  Sound& sound();

 private:
  friend void* detail::slot(std::size_t);
  friend void* detail::fillSlot(std::size_t, std::shared_ptr<void>);

  void report(const Error& error);

  Setup setup_;
  Random random_;
  Frames frames_;
  Ref<Components> components_;
  std::vector<ErrorHook> errorHooks_;
  std::int32_t errors_ = 0;
  std::vector<std::string> incidents_;
  std::vector<std::shared_ptr<void>> slots_;
  std::vector<std::size_t> filled_;  // in the order in which they were filled
};

}  // namespace bg
