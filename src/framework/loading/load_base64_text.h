#pragma once

#include "framework/loading/rt3_loader.h"

namespace bg {

/// Loads XML or URL variables. On failure it retries through a proxy page of our server, which
/// answers in Base64. It keeps itself alive until it ends.
class LoadBase64Text final : public Object {
 public:
  /// The listener receives the XML, the variables as an object, or null.
  using Listener = Callback<const Value&>;
  LoadBase64Text(const Text& url, bool isXML, const Listener& listener)
      : url_(url), isXML_(isXML), listener_(listener) {}

  static constexpr std::int32_t RETRY_BASE64_ON_COUNT = 1;
  static constexpr const char* CONVERT_TO_BASE64_URL = "/shared/config/configXMLBase64.asp";

 protected:
  void created() override;

 private:
  void load();
  void loaded(const LoadEvent& event);
  void tell(const Value& result);
  Value parse(const Text& text) const;

  Text url_;
  bool isXML_;
  Listener listener_;
  std::int32_t retryCount_ = -1;
};

namespace General {

/// Loads URL variables through the above.
inline void loadURLVariables(const Text& url, const LoadBase64Text::Listener& listener) {
  make<LoadBase64Text>(url, false, listener);
}

}  // namespace General

}  // namespace bg
