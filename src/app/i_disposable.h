#pragma once

namespace bg {

/// An object that releases its resources on dispose(), and is not used afterwards.
class IDisposable {
 public:
  virtual ~IDisposable() = default;
  virtual void dispose() = 0;
};

}  // namespace bg
