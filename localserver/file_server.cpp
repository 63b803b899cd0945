/*
 * Looks up a path in one folder and answers with the bytes and a content type chosen by the
 * extension, or with 404. When a PNG is missing, the drawing of the same name is looked up and
 * rendered instead. Both lookups go through find, which turns an Error of the folder into null, so
 * a bad name ends in the same 404.
 */
#include "localserver/file_server.h"

#include "localserver/content/pictures.h"
#include "runtime/data/number.h"

#include <map>

namespace bg::local {

namespace {

Text typeOf(const std::filesystem::path& file) {
  static const std::map<std::string, const char*> types = {
      {".css", "text/css"},          {".gif", "image/gif"},     {".html", "text/html"},
      {".jpeg", "image/jpeg"},       {".jpg", "image/jpeg"},    {".js", "text/javascript"},
      {".json", "application/json"}, {".mp3", "audio/mpeg"},    {".ogg", "audio/ogg"},
      {".png", "image/png"},         {".svg", "image/svg+xml"}, {".txt", "text/plain"},
      {".vxf", "image/svg+xml"},     {".wav", "audio/wav"},     {".xml", "application/xml"},
  };
  // The case of letters counts: ".PNG" gets the default type.
  const auto found = types.find(file.extension().string());
  return found == types.end() ? "application/octet-stream" : found->second;
}

}  // namespace

void FileServer::answer(const Ref<HttpExchange>& exchange, const Text& path) {
  Bytes file = find(path);
  if (file.isNull() && path.ends_with(".png")) {
    const Bytes drawing =
        find(std::filesystem::path(path.c_str()).replace_extension(".vxf").string());
    const auto width = wrapToInt(parseNumber(exchange->query()["width"].as<Text>()).value_or(0));
    if (drawing) file = drawPng(drawing, {.width = width});
  }
  if (file.isNull()) return exchange->answer(HttpBody::text("No such file"), 404);
  exchange->answer({file, typeOf(path.c_str())});
}

Bytes FileServer::find(const Text& path) const {
  try {
    // The folder takes names without the leading slash: "/a/b.css" is read as "a/b.css".
    return folder_.read(std::string_view(path).substr(1));
  } catch (const Error&) {  // an invalid name, or a folder
    return nullptr;
  }
}

}  // namespace bg::local
