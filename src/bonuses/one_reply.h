#pragma once

#include "app/widgets/controls.h"
#include "runtime/data/value.h"

namespace bg {

/// Waits for the first of a request's two result events, for as long as somebody holds it.
class OneReply final : public Object {
 public:
  struct Outcomes {
    const char* loaded = nullptr;
    Callback<const Value&> onLoad;  ///< gets the reply
    const char* failed = nullptr;
    Callback<> onFail;
  };
  static Ref<OneReply> await(const Outcomes& outcomes);

 private:
  Controls listeners_;
};

}  // namespace bg
