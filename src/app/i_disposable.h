#pragma once

namespace bg {

/// Can be told to let go of all that it holds, and is not used afterwards.
class IDisposable {
 public:
  virtual ~IDisposable() = default;
  virtual void dispose() = 0;
};

}  // namespace bg
