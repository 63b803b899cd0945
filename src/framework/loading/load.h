#pragma once

#include "framework/loading/rt3_loader.h"
#include "framework/timers/rt3_timer.h"
#include "runtime/network/http.h"

namespace bg {

/// One load with its retries, behind RT3_Loader. It keeps itself alive until it ends.
class Load final : public Object {
 public:
  Load(HttpRequest request, RT3_Loader::Handlers handlers);

 protected:
  void created() override;

 private:
  void begin();
  void progressed(const HttpEvent& event);
  void completed(const HttpEvent& event);
  void failed(const HttpEvent& event);
  void stalled();
  void end(const LoadEvent& event);
  void tryAnew();

  LoadEvent event(const char* type) const;

  const Text url_;       // the original address
  HttpRequest request_;  // each retry extends its address
  RT3_Loader::Handlers handlers_;
  std::int32_t retryCount_ = 0;
  Ref<HttpCall> call_;
  Ref<RT3_Timer> timer_;
};

}  // namespace bg
