#pragma once

#include "runtime/network/server.h"
#include "runtime/storage/folder.h"

#include <filesystem>

namespace bg::local {

/// Answers with the files of a folder, and with nothing that lies outside it. A picture NAME.png
/// that is not there is drawn from NAME.vxf, at any size: NAME.png?width=40.
class FileServer : public Object {
 public:
  explicit FileServer(std::filesystem::path folder) : folder_(std::move(folder)) {}
  void asked(const Ref<HttpExchange>& exchange) { answer(exchange, exchange->path()); }
  /// Answers with another file than the requested one.
  void answer(const Ref<HttpExchange>& exchange, const Text& path);
  /// The file of a path that begins with "/"; null when there is none.
  Bytes find(const Text& path) const;

 private:
  DiskFolder folder_;
};

}  // namespace bg::local
