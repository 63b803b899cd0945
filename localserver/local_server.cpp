/*
 * Answers HTTP requests by handing each to the service with the longest matching path prefix. The
 * services sit in one list that add keeps sorted from the longest prefix to the shortest, so asked
 * can take the first match. Orders are services too: they run a callback with the query's values
 * and report success or refusal.
 */
#include "localserver/local_server.h"

#include "localserver/server_log.h"

#include <algorithm>

namespace bg::local {

namespace {

/// The path prefix of downloads, which maps to the folder of files.
constexpr std::string_view CONTENT = "/client/";

/// What the game opens in the device's browser.
constexpr std::pair<const char*, const char*> PAGES[] = {
    {"/stores/", "This page stands in for the app store."},
    {"/support", "This page stands in for the support desk."},
};

}  // namespace

LocalServer::LocalServer(const Setup& setup)
    : files_(make<FileServer>(setup.files)),
      http_(HttpServer::open({this, &LocalServer::asked}, setup.port)) {
  // Matches whatever begins with a slash, so it stays behind the longer prefixes and catches what
  // they leave.
  add("/", {files_, &FileServer::asked});
  add(CONTENT, {this, &LocalServer::askedForContent});
  for (const auto& [path, text] : PAGES) {
    add(path, {this, [page = text](const Ref<HttpExchange>& exchange) {
                 exchange->answer(HttpBody::text(page));
               }});
  }
  add("/Services/ErrorHandler.ashx", {this, &LocalServer::gotErrorReport});
}

void LocalServer::add(const Text& beginning, const Network::HttpHandler& service) {
  const auto place = std::find_if(services_.begin(), services_.end(), [&](const Service& other) {
    // Inserting before the first shorter prefix keeps equal lengths in order of arrival, so of two
    // services with the same prefix the earlier one answers.
    return other.beginning.size() < beginning.size();
  });
  services_.insert(place, {beginning, service});
}

void LocalServer::addOrder(const Text& name, const Callback<const Dict&>& order) {
  const auto serve = [this, path = "/" + name, order](const Ref<HttpExchange>& exchange) {
    // The prefix lets longer paths in as well: with an order named "faults", /faults.txt arrives
    // here too and is treated as a file.
    if (exchange->path() != path) return files_->asked(exchange);
    try {
      order(exchange->query());
    } catch (const Error& error) {
      return exchange->answer(HttpBody::text(error.message()), 400);
    }
    exchange->answer(HttpBody::text("ok"));
  };
  add("/" + name, {this, serve});
}

void LocalServer::asked(const Ref<HttpExchange>& exchange) {
  const auto service = std::find_if(services_.begin(), services_.end(), [&](const Service& each) {
    return exchange->path().starts_with(each.beginning);
  });
  if (service == services_.end()) return exchange->answer(HttpBody::text("No such path"), 404);
  service->handler(exchange);
}

/// Sounds are requested as .mp3 but stored as .ogg.
void LocalServer::askedForContent(const Ref<HttpExchange>& exchange) {
  // Keeps the prefix's last slash: /client/a/b.mp3 becomes /a/b.mp3 and then /a/b.ogg.
  std::filesystem::path path = exchange->path().substr(CONTENT.size() - 1);
  if (path.extension() == ".mp3") path.replace_extension(".ogg");
  files_->answer(exchange, path.string());
}

void LocalServer::gotErrorReport(const Ref<HttpExchange>& exchange) {
  const Dict report = exchange->form();
  logEvent("error report " + report["bug_id"].as<Text>() + ": " + report["err_message"].as<Text>());
  exchange->answer(HttpBody::text(""));
}

}  // namespace bg::local
