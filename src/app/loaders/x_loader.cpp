/*
 * Gets art bytes from a cache or the network, decodes them and reports the outcome as an event.
 * Both sources meet in decode(), and every problem goes through failed(), which either fetches
 * again or gives up.
 */
#include "app/loaders/x_loader.h"

#include "app/helpers/utils.h"
#include "app/loaders/cache.h"
#include "app/loaders/http_status.h"
#include "app/services/factory.h"
#include "framework/logs/logger.h"
#include "runtime/art/art_file.h"
#include "runtime/network/url.h"
#include "runtime/tween/delayed_call.h"
#include "runtime/world/keep_alive.h"

namespace bg {

namespace {

constexpr std::int32_t MAX_FETCHES = 2;

const PerWorld<Logger> xLoaderLog{"XLoader", 20};

Ref<IStorage> storage() {
  return Factory::getInstance()->getStorage();
}

Bytes readCached(const Text& url) {
  if (Cache::has(url)) return Cache::read(url);
  return storage()->has(url) ? storage()->read(url) : nullptr;
}

}  // namespace

void XLoader::load(const Text& url) {
  close();
  KeepAlive::hold(this);
  originalURL_ = url_ = url;
  fetches_ = 0;
  content_ = nullptr;
  bytes_ = readCached(url);
  if (bytes_.isNull() || bytes_.empty()) return fetch();
  // Cached bytes are decoded in a later step too, so a listener added right after load() still
  // hears the result.
  decoding_ = callLater(0, {this, &XLoader::decode});
}

void XLoader::close() {
  decoding_.cancel();
  if (const Ref<HttpCall> call = std::exchange(call_, nullptr)) call->cancel();
  KeepAlive::release(this);
}

void XLoader::fetch() {
  ++fetches_;
  call_ = HttpRequest{.url = url_, .mayQueue = !isAwaited_}.send({this, &XLoader::got});
  call_->listen(HttpEvent::PROGRESS, {this, [this] { dispatch(Event(PROGRESS)); }});
}

void XLoader::got(const HttpAnswer& answer) {
  if (!answer.failure.isNull()) return failed(answer.failure);
  if (HttpStatus::isFail(answer.status)) return failed("status " + std::to_string(answer.status));
  bytes_ = answer.body;
  decode();
}

void XLoader::decode() {
  try {
    content_ = readArt(bytes_, urlForLog(originalURL_));
  } catch (const Error& error) {
    return failed(error.message());
  }
  // Stored only after decoding worked, and under the original address, so a file that came through
  // a "nocache" retry is found next time.
  Cache::write(originalURL_, bytes_);
  storage()->write(originalURL_, bytes_);
  // Closed before the event, because a listener may call load() again and a later close() would
  // cancel that load.
  close();
  dispatch(Event(COMPLETE));
}

void XLoader::failed(const Text& why) {
  // Remove a damaged file, or it would fail again at every start.
  if (fetches_ == 0) storage()->remove(originalURL_);
  // A damaged cached file arrives here with fetches_ at 0 and still gets two requests; a failed
  // first request has 1 and gets one more; at 2 the load ends.
  if (fetches_ < MAX_FETCHES) {
    url_ = Utils::addQueryParam(originalURL_, "nocache", Utils::random(0, INT32_MAX));
    return fetch();
  }
  xLoaderLog->error("failed to load url=", urlForLog(url_), " ", why);
  close();
  dispatch(ErrorEvent(ERROR, "XLoader failed to load"));
}

}  // namespace bg
