/*
 * Resolves addresses and starts HTTP loads, with a shared cache in front of the picture loads.
 * sendToURL() hands its request straight to a Load, while loadImage() and cacheImage() go through
 * Images, which answers from the cache, holds the request back during a pause, or joins it to a
 * running load of the same address. An ended load is cached as raw bytes, failed or not, and then
 * delivered to the requests that waited for it. Decoding happens only at delivery.
 */
#include "framework/loading/rt3_loader.h"

#include "framework/errors/assertions.h"
#include "framework/errors/my_error_handler.h"
#include "framework/loading/load.h"
#include "framework/t.h"
#include "framework/texts.h"
#include "runtime/art/art_file.h"
#include "runtime/data/bytes.h"
#include "runtime/data/letter_case.h"
#include "runtime/network/url.h"
#include "runtime/world/world.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

namespace bg {

namespace {

struct ImageRequest {
  Text url;
  RT3_Loader::Handlers handlers;
  bool justCache = false;
};

// Declared ahead because the constructor of Images needs its address, while its body reads
// `images`, which can only be defined after the class.
Text imagesText();

/// The cache of loaded and loading pictures.
class Images final : public Object {
 public:
  Images() { loader.live(&imagesText); }

  // A cached result is delivered even during a pause, which holds back only addresses that are not
  // cached yet. The first request for an address starts the load and supplies its progress
  // handler; later ones just join the list.
  void handle(const ImageRequest& request) {
    RT3_Loader::log->info("Started handling image: ", urlForLog(request.url));
    const auto known = cache.find(request.url);
    if (known != cache.end()) return deliver(request, LoadEvent(known->second));
    if (pauseQueue) {
      pauseQueue->push_back(request);
      return;
    }
    std::vector<ImageRequest>& requests = waiting[request.url];
    requests.push_back(request);
    if (requests.size() > 1) return;
    const RT3_Loader::Handler ended{this, &Images::ended};
    make<Load>(HttpRequest{request.url},
               RT3_Loader::Handlers{ended, ended, request.handlers.progress});
  }

  std::optional<std::vector<ImageRequest>> pauseQueue;
  std::map<Text, LoadEvent> cache;
  std::map<Text, std::vector<ImageRequest>> waiting;
  Logger loader{"RT3_Loader", 5};

 private:
  // Takes the list out before a handler runs, so a handler that asks for the same address again
  // finds the cache entry and cannot change the list being walked. The event's url must equal the
  // key that handle() used, or there is no list to take.
  void ended(const LoadEvent& event) {
    cache.emplace(event.url, event);
    const auto requests = waiting.extract(event.url);
    for (const ImageRequest& request : requests.mapped()) deliver(request, event);
  }

  // Works on its own copy of the event: decode() writes the picture or the error into it, while
  // the cache must keep the plain bytes for the next request.
  void deliver(const ImageRequest& request, LoadEvent event) {
    RT3_Loader::log->info("Loaded image: ", urlForLog(request.url), "ev=", event.toString());
    // A preload stops here undecoded, so bytes that are no picture are noticed only when a later
    // request wants to show them.
    if (request.justCache) return;
    const bool isLoaded = !event.isFailure() && decode(event);
    // An error in one handler must not keep the picture from the others.
    World::current().serve([&] {
      if (isLoaded) return request.handlers.success(event);
      if (request.handlers.failure) return request.handlers.failure(event);
      RT3_Loader::settings->imageFailedFunc(request.url);
      RT3_Loader::criticalError(event, request.url);
    });
  }

  static bool decode(LoadEvent& event) {
    try {
      event.picture = readArt(event.data, event.url);
    } catch (const Error& error) {
      event.type = LoadEvent::IO_ERROR;
      event.failure = error.message();
    }
    const bool isLoaded = static_cast<bool>(event.picture);
    RT3_Loader::log->info("COMPLETED handling image: ", urlForLog(event.url),
                          " isLoaded=", isLoaded, " ev=", event.toString());
    return isLoaded;
  }
};
const PerWorld<Images> images{};

// Computed anew at each dump through the live line. Failed loads are listed but add nothing to the
// total size, and "null" for the queue means that there is no pause.
Text imagesText() {
  std::vector<Text> cached;
  std::size_t size = 0;
  for (const auto& [url, event] : images->cache) {
    const bool isFailed = event.isFailure();
    if (!isFailed) size += event.data.size();
    cached.push_back(urlForLog(url) + (isFailed
                                           ? " (FAILED: " + event.toString() + ")"
                                           : " (size=" + std::to_string(event.data.size()) + ")"));
  }
  std::vector<Text> running;
  for (const auto& [url, requests] : images->waiting) {
    running.push_back(urlForLog(url) + " #queue=" + std::to_string(requests.size()));
  }
  std::vector<Text> paused;
  if (images->pauseQueue) {
    for (const ImageRequest& request : *images->pauseQueue)
      paused.push_back(urlForLog(request.url));
  }

  std::vector<Text> lines{std::to_string(cached.size()) + " images cached:"};
  lines.insert(lines.end(), cached.begin(), cached.end());
  lines.push_back("\t" + std::to_string(running.size()) + " images in queue:");
  lines.insert(lines.end(), running.begin(), running.end());
  return StaticFunctions::join(lines, "\n\t\t\t") +
         "\npauseQueue=" + (images->pauseQueue ? StaticFunctions::join(paused, ",") : "null") +
         " #totalSize=" + std::to_string(size);
}

void checkImageUrl(const Text& url) {
  General::assert_(!url.empty(), "can't load a blank image");
  if (!T::custom("strictMode", false).as<bool>()) return;
  General::assert_(url.find("preventCache") != url.npos || url.find('?') == url.npos,
                   "can't pass parameters to a loaded image", url);
  // Without a dot rfind() gives npos, and npos + 1 is 0, so the whole address is examined. The
  // ending may carry a query, hence the search inside it: "a.PNG?preventCache=7" gives
  // "png?preventcache=7", which contains "png".
  const Text type = lowerCase(url.substr(url.rfind('.') + 1));
  constexpr std::string_view TYPES[] = {"jpeg", "jpg", "vxf", "gif", "png"};
  General::assert_(std::any_of(std::begin(TYPES), std::end(TYPES),
                               [&](auto each) { return type.find(each) != type.npos; }),
                   "ileageal image type", url);
}

}  // namespace

bool LoadEvent::isFailure() const {
  // With the default MIN_LEN of 3, a complete answer of 3 bytes fails and one of 4 passes.
  return type != COMPLETE || data.size() <= RT3_Loader::settings->MIN_LEN;
}

Text LoadEvent::text() const {
  return validText(charsOf(data));
}

Text LoadEvent::toString() const {
  return "[" + type + " bytes=" + std::to_string(data.size()) +
         (failure.isNull() ? "" : " text=" + failure) + "]";
}

void RT3_Loader::sendToURL(const Dict& vars, const Text& method, const Text& url,
                           const Handlers& handlers) {
  HttpRequest request{.url = getURL(url)};
  log->info("sendToURL=", urlForLog(request.url));
  if (method == "GET") {
    request.query = vars;
  } else {
    request.body = HttpBody::form(vars);
    request.isRepeatable = true;  // a failed load is repeated anyway
  }
  make<Load>(request, handlers);
}

void RT3_Loader::loadImage(const Text& imageUrl, const Handlers& handlers) {
  checkImageUrl(imageUrl);
  // The resolved address is the cache key, so a relative and a full spelling of one picture share
  // one load.
  images->handle({getURL(imageUrl), handlers});
}

void RT3_Loader::cacheImage(const Text& imageUrl) {
  checkImageUrl(imageUrl);
  images->handle({getURL(imageUrl), {}, true});
}

void RT3_Loader::enterPause() {
  log->info("enterPause");
  if (!images->pauseQueue) images->pauseQueue.emplace();
}

void RT3_Loader::exitPause() {
  if (!images->pauseQueue) return;
  // The queue is taken away first, since handle() would otherwise put each request back into it.
  // If a handler starts a new pause meanwhile, the remaining uncached requests go into the new
  // queue.
  const auto held = *std::exchange(images->pauseQueue, std::nullopt);
  log->info("exitPause. #pauseQueue=", held.size());
  for (const ImageRequest& request : held) images->handle(request);
}

Text RT3_Loader::getURL(const Text& url) {
  if (url.starts_with("http://") || url.starts_with("https://")) return url;
  const Text& domain = settings->domainURL;
  if (!url.starts_with('/')) return domain + url;
  constexpr std::size_t SCHEME = 8;
  const std::size_t path = domain.find('/', SCHEME);
  General::assert_(path != domain.npos, "Illegal url or domain!", url, domain);
  return domain.substr(0, path) + url;
}

Text RT3_Loader::removeQueryString(const Text& url) {
  return url.substr(0, url.find('?'));
}

void RT3_Loader::criticalError(const LoadEvent& event, const Text& url) {
  const Text address = urlForLog(url);
  log->error(" Error loading URL: ", address);
  Text text = "null";
  if (event.type == LoadEvent::IO_ERROR) text = "critical IOErrorEvent" + event.toString();
  if (event.type == LoadEvent::SECURITY_ERROR) {
    text = "critical SecurityErrorEvent" + event.toString();
  }
  MyErrorHandler::throwError(text + ", url=" + address);
}

}  // namespace bg
