/*
 * Loads a text and parses it as XML or URL variables, falling back to a proxy that returns it in
 * Base64. Both a failed request and unparsable content lead back to load, which counts the
 * attempts: direct ones first, then one through the proxy, then a null result. Whatever the
 * outcome, tell ends the object's hold on itself and informs the listener.
 */
#include "framework/loading/load_base64_text.h"

#include "framework/errors/assertions.h"
#include "framework/loading/url_variables.h"
#include "framework/records/xml_serializer.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/base64.h"
#include "runtime/network/url.h"
#include "runtime/world/keep_alive.h"

#include <string_view>

namespace bg {

namespace {

const PerWorld<Logger> loadBase64TextLog{"LoadingWithBase64", 10};

}  // namespace

void LoadBase64Text::created() {
  KeepAlive::hold(this);
  load();
}

void LoadBase64Text::load() {
  ++retryCount_;
  const bool isBase64 = retryCount_ == RETRY_BASE64_ON_COUNT;
  loadBase64TextLog->info("start load ", urlForLog(url_), isBase64 ? "with" : "without",
                          " BASE64! retryCount=", retryCount_);
  if (retryCount_ > RETRY_BASE64_ON_COUNT) return tell({});
  const Text proxy = RT3_Loader::settings->domainURL + CONVERT_TO_BASE64_URL;
  // The original address travels as a form-encoded parameter, so that its own "?" and "&" are not
  // read as part of the proxy's query.
  const Text address = isBase64 ? proxy + "?" + formText({{"url", url_}}) : url_;
  if (isBase64) loadBase64TextLog->info("Loading using base64: ", proxy, "?url=", urlForLog(url_));
  RT3_Loader::sendToURL(Dict::make(), "POST", address,
                        {{this, &LoadBase64Text::loaded}, {this, &LoadBase64Text::load}, {}});
}

void LoadBase64Text::loaded(const LoadEvent& event) {
  Value result;
  try {
    result = parse(event.text());
  } catch (const Error& error) {
    loadBase64TextLog->info("An error occurred while loading: ", urlForLog(url_),
                            " isXML (or URLVariables)=", isXML_, error.message());
    return load();
  }
  if (retryCount_ == RETRY_BASE64_ON_COUNT) loadBase64TextLog->info("Succeeded with BASE64!");
  // Outside the try block, so that an error thrown by the listener is not mistaken for bad content
  // and does not start another load.
  tell(result);
}

Value LoadBase64Text::parse(const Text& text) const {
  Text content = text;
  if (retryCount_ == RETRY_BASE64_ON_COUNT) {
    constexpr std::string_view MARK = "BASE64";
    // A missing mark throws, which loaded catches like a parse error. With the mark, "BASE64SGk="
    // loses its first six characters and "SGk=" decodes to "Hi".
    General::assert_(text.starts_with(MARK), "In BASE64 the str must start with 'BASE64' ! str=",
                     StaticFunctions::cutString(text, 200));
    content = validText(charsOf(base64Bytes(text.substr(MARK.size()))));
  }
  if (isXML_) return RT3_vs_RT2::xml_create(content);
  return RT3_vs_RT2::createURLVariables(content);
}

void LoadBase64Text::tell(const Value& result) {
  const Ref<LoadBase64Text> self(this);
  KeepAlive::release(self);
  try {
    listener_(result);
  } catch (const Error& error) {
    // An error over a null result goes to the caller. After any other result the listener is
    // called a second time, with null, so it must cope with two calls.
    if (result.isNull()) throw;
    General::alwaysTrace("success in loading XML,but rubbish data err=",
                         RT3_vs_RT2::error2String(error));
    listener_(nullptr);
  }
}

}  // namespace bg
