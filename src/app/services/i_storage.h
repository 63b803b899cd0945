#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"
#include "runtime/data/list.h"

namespace bg {

/// The download cache, keyed by address. This base class keeps nothing.
class IStorage : public Object {
 public:
  /// The cache is empty until this is called.
  virtual void init();
  virtual void writeInfo();
  virtual bool has(const Text& url);
  /// Null when the file is not cached.
  virtual Bytes read(const Text& url);
  virtual void write(const Text& url, const Bytes& bytes);
  /// Removes a damaged file.
  virtual void remove(const Text& url);
  virtual void deleteAll();
};

}  // namespace bg
