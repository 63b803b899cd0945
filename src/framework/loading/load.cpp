/*
 * Drives one request through its attempts until it succeeds or the retries run out. Each attempt
 * starts in begin, and its outcome, whether an answer, a failure, a stall or a refused send,
 * arrives in end. There the timer and call are torn down first; then either tryAnew schedules
 * another begin, or the object gives up its hold on itself and tells the handlers.
 */
#include "framework/loading/load.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/texts.h"
#include "framework/timers/listeners.h"
#include "runtime/network/url.h"
#include "runtime/world/keep_alive.h"

namespace bg {

namespace {

const PerWorld<Logger> progress{"Progress_LOG", 40};
const PerWorld<Logger> successes{"SUCCESS_RETRY", 10};

}  // namespace

Load::Load(HttpRequest request, RT3_Loader::Handlers handlers)
    : url_(request.url), request_(std::move(request)), handlers_(std::move(handlers)) {}

void Load::created() {
  // Keeps the object alive through the retry delays as well, when no call is running.
  KeepAlive::hold(this);
  begin();
}

void Load::begin() {
  RT3_Loader::log->info("trying to load : ", urlForLog(request_.url), " retryCount=", retryCount_);
  timer_ = make<RT3_Timer>("LoadFailTimer", RT3_Loader::settings->TIMEOUT_TIMER_MILLI);
  RT3_vs_RT2::myAddEventListener("failTimer", timer_, Timer::TICK, {this, &Load::stalled});
  try {
    call_ = request_.send();
  } catch (const Error& error) {
    // A refused send takes the same way through end as other failures, so it is retried too. The
    // event carries no data, since call_ is still null.
    LoadEvent refused = event(LoadEvent::SECURITY_ERROR);
    refused.failure = RT3_vs_RT2::error2String(error);
    return end(refused);
  }
  using RT3_vs_RT2::myAddEventListener;
  myAddEventListener("loadURL", call_, HttpEvent::PROGRESS, {this, &Load::progressed});
  myAddEventListener("loadURL", call_, HttpEvent::COMPLETE, {this, &Load::completed});
  myAddEventListener("loadURL", call_, HttpEvent::FAILED, {this, &Load::failed});
}

void Load::progressed(const HttpEvent&) {
  const LoadEvent soFar = event(LoadEvent::PROGRESS);
  progress->info("progress in:", urlForLog(request_.url), "ev=", soFar.toString());
  // Restarted on each progress event, so the timeout limits the silence between events and not the
  // whole duration.
  timer_->reset();
  timer_->start();
  handlers_.progress(soFar);
}

void Load::completed(const HttpEvent& http) {
  const std::int32_t status = http.answer.status;
  LoadEvent done = event(status < 400 ? LoadEvent::COMPLETE : LoadEvent::IO_ERROR);
  if (status >= 400) done.failure = "status " + std::to_string(status);
  end(done);
}

void Load::failed(const HttpEvent& http) {
  LoadEvent done = event(LoadEvent::IO_ERROR);
  done.failure = http.answer.failure;
  end(done);
}

void Load::stalled() {
  end(event(LoadEvent::STALLED));
}

void Load::end(const LoadEvent& event) {
  // Holds the object until the handlers return, because the release below may drop the last other
  // reference.
  const Ref<Load> self(this);
  timer_->stop();
  RT3_vs_RT2::myRemoveAllEventListeners("failTimer", timer_);
  if (const Ref<HttpCall> call = std::exchange(call_, nullptr)) {
    RT3_vs_RT2::myRemoveAllEventListeners("loadURL", call);
    call->cancel();
  }
  const RT3_Loader::Settings& settings = *RT3_Loader::settings;
  const bool isFailure = event.isFailure();
  // An answer that arrived in full can still count as a failure, which the event itself decides.
  if (isFailure && event.type == LoadEvent::COMPLETE) {
    RT3_Loader::log->info(
        "We loaded a String/ByteArray which are too small! so we retry to load the image again");
  }
  RT3_Loader::log->info("loaded url=", urlForLog(request_.url), " isFailure=", isFailure,
                        " event=", event.toString(), " len=", event.data.size());

  // The counter grows on failures only. With imageLoadingRetry at 3, the first two failures lead
  // to a new attempt and the third is final.
  if (isFailure && ++retryCount_ < settings.imageLoadingRetry) return tryAnew();
  KeepAlive::release(self);
  if (isFailure) {
    return handlers_.failure ? handlers_.failure(event) : RT3_Loader::criticalError(event, url_);
  }
  if (retryCount_ > 0) {
    successes->info("Retry mechanism worked for url=", urlForLog(request_.url));
  }
  handlers_.success(event);
}

// Gives the address a new random parameter so that a cached answer is not reused. First "img.png"
// becomes "img.png?preventCache=17&"; the next retry drops the last "&" and yields
// "img.png?preventCache=17&preventCache=42&".
void Load::tryAnew() {
  Text& url = request_.url;
  if (url.ends_with('&')) url.pop_back();
  url += url.find('?') == url.npos ? "?" : "&";
  url += "preventCache=" + std::to_string(StaticFunctions::random(0, INT32_MAX)) + "&";
  const std::int32_t delay = RT3_Loader::settings->RETRY_DELAY_MILLI;
  RT3_Loader::log->info("We retry to load the url=", urlForLog(url), "retry delay is", delay);
  ErrorHandler::myTimeout("RetryDelay", {this, &Load::begin}, delay);
}

LoadEvent Load::event(const char* type) const {
  return {type, url_, call_ ? call_->answer().body : Bytes::make()};
}

}  // namespace bg
