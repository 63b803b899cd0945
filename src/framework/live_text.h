#pragma once

#include "framework/qdrjson.h"
#include "runtime/object.h"

namespace bg {

/// Logged once, it shows in every dump what holds by then:
///
///     log.info(make<LiveText>(&Profiler::table));
class LiveText final : public Object, public Printable {
 public:
  explicit LiveText(Text (*text)()) : text_(text) {}
  Text toString() const override { return text_(); }

 private:
  Text (*text_)();
};

}  // namespace bg
