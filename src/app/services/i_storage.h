#pragma once

#include "runtime/core/object.h"
#include "runtime/core/text.h"
#include "runtime/data/list.h"

namespace bg {

/// Keeps what the game has downloaded, each file under its address. This one keeps nothing, as in
/// the web edition.
class IStorage : public Object {
 public:
  /// Until then nothing is found.
  virtual void init();
  virtual void writeInfo();
  virtual bool has(const Text& url);
  /// Null when it is not there.
  virtual Bytes read(const Text& url);
  /// A sound is given without its bytes: the storage fetches it for the next time.
  virtual void write(const Text& url, const Bytes& bytes);
  /// Drops one that proved to be damaged.
  virtual void remove(const Text& url);
  virtual void deleteAll();
};

}  // namespace bg
