/*
 * Turns errors into reports and posts them as a form to the error URL. fatal() and uncaught()
 * first store a trace in stackTrace_ and then pass the error on with sendReport(); report() drops
 * types it has seen, adds the traces and perhaps a screenshot, and hands the result to post(),
 * which fills the form. post() is static and reads none of the reporter's state, so it can send
 * without the check for repeats. reset() opens the reporter for a new session.
 */
#include "model/error_reporter.h"

#include "app/debug/bg_console.h"
#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/loaders/my_url_loader.h"
#include "app/services/java_script.h"
#include "framework/errors/error_handler.h"
#include "framework/texts.h"
#include "runtime/data/bytes.h"
#include "runtime/data/date.h"
#include "runtime/device/device.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/formats/base64.h"
#include "runtime/formats/compression.h"
#include "runtime/world/world.h"

namespace bg {

namespace {

constexpr const char* FORM_VERSION = "1.2";
constexpr std::int32_t MAX_ID = 10'000'000;

const PerWorld<Logger> errorReporterLog{"MyErrorHandler", 20};

// Counts in the units of toUnits(), not in bytes. A text shorter than the length comes back whole.
Text cut(const Text& text, std::size_t length) {
  return fromUnits(toUnits(text).substr(0, length));
}

/// The developers' tools read raw DEFLATE data: no header and no checksum.
Text packed(const Text& text) {
  // The two cuts need a stream of at least 6 bytes. Of a stream of 100 bytes, the 94 from index 2
  // to 95 remain.
  constexpr std::ptrdiff_t HEADER = 2;
  constexpr std::ptrdiff_t CHECKSUM = 4;
  const std::vector<std::uint8_t> stream = compress(bytesOf(text).items());
  return base64Text(
      Bytes(std::vector<std::uint8_t>(stream.begin() + HEADER, stream.end() - CHECKSUM)));
}

// An answer that is not text becomes an empty one, so a page without a usable answer does not keep
// the form from being filled.
Text askPage(const char* function) {
  const Value answer = JavaScript::call(function);
  return answer.isText() ? answer.as<Text>() : "";
}

Text domain() {
  const Text address = askPage("window.location.href.toString");
  return address.empty() ? "[No Domain]" : cut(address, 50);
}

/// The error's message, and below it the error zones that are open.
Text traceOf(const Text& message) {
  // Trimming also removes the line break that is left at the end when there are no stack traces to
  // add.
  return StaticFunctions::trim(message + "\n" + ErrorHandler::getStackTraces());
}

/// The stage as a JPEG in Base64. It bypasses the renderer, in which the error may have occurred.
Text screenshot() {
  constexpr std::int32_t QUALITY = 15;
  const Stage& stage = World::current().stage();
  try {
    const auto pixels = make<Pixels>(static_cast<std::int32_t>(stage.stageWidth()),
                                     static_cast<std::int32_t>(stage.stageHeight()));
    pixels->draw(stage);
    return base64Text(pixels->toJpeg(QUALITY));
  } catch (const Error&) {
    return "";  // the report matters more than its picture
  }
}

}  // namespace

// Without clearing isFatal_, fatal() would return at once in the new session. The last trace stays
// until the next error replaces it.
void ErrorReporter::reset() {
  reported_.clear();
  isFatal_ = false;
}

std::int32_t ErrorReporter::report(const Text& message, const Text& type, bool sendScreenShot) {
  // Only the type is compared, so a second error of the same type is dropped even with another
  // message. The type is recorded before sending, and -1 stands for "not sent".
  if (!reported_.insert(type).second) return -1;
  const Text typed = "[" + type + "] " + message;
  errorReporterLog->error("sending report...");
  errorReporterLog->error("type= ", type);
  errorReporterLog->error("error= ", typed);

  // The trace is the one that fatal() or uncaught() stored last, and is empty before the first. On
  // mobile no picture is taken, even when one was asked for.
  return post({.message = typed,
               .log = StaticFunctions::getTraces(),
               .stackTrace = stackTrace_,
               .screenshot = sendScreenShot && !Environment::isMobile() ? screenshot() : ""});
}

std::int32_t ErrorReporter::post(const Report& report) {
  // The id is drawn here and not given by the server, so it can be returned without waiting for a
  // reply. Nothing checks whether it was used before.
  const std::int32_t id = StaticFunctions::random(1, MAX_ID);
  const Device& device = World::current().device();
  Dict form{{"v", FORM_VERSION},
            {"game", "Backgammon"},
            {"bug_id", id},
            {"user_id", Globals->userId},
            {"err_message", cut(report.message, 300)},
            {"vxf_url", Globals->rootUrl},
            {"log", packed(report.log)},
            {"stacktrace", report.stackTrace},
            {"date", dateText(World::current().clock().date())},
            {"player", cut(device.system(), 50)},
            {"capabilites", device.description()},
            {"device", Environment::isWebOrLocal() ? "Web" : Environment::getDeviceName()},
            {"domain", domain()},
            {"browser", askPage("qdr.util.getBrowser")},
            {"app_version", Environment::getVersion()},
            {"device_name", Environment::device()},
            {"os_version", Environment::os()}};
  // Null leaves the field out; an empty picture, as after a failed capture, is still sent as a
  // field.
  if (!report.screenshot.isNull()) form.set("screenshot", report.screenshot);
  MyURLLoader::load(form, "POST", Globals->errorUrl, {});
  return id;
}

void ErrorReporter::fatal(const Text& message, bool needReload, bool sendScreenShot) {
  // Sets the flag and tests its old value in one step. A later fatal error returns here, before it
  // could replace the first one's trace or show a second message.
  if (std::exchange(isFatal_, true)) return;
  // Must come before sendReport(), because report() takes the trace from this field.
  stackTrace_ = traceOf(message);
  errorReporterLog->error(stackTrace_);
  // The report is sent first, since its result is the id that is shown.
  showError_(sendReport(message, THROW, sendScreenShot), needReload);
}

/// Nothing is shown, and the game continues.
void ErrorReporter::uncaught(const Error& error, const Text& type) {
  // isFatal_ is neither read nor set here, so a fatal error can still be shown after this one.
  stackTrace_ = traceOf(error.message());
  errorReporterLog->error(stackTrace_);
  if (Environment::isMobile()) BgConsole::print(stackTrace_, "Error");
  sendReport(error.message(), type);
}

}  // namespace bg
