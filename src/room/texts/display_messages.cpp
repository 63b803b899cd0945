#include "room/texts/display_messages.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"
#include "room/client/events.h"

namespace bg {

namespace {

const PerWorld<Logger> displayMessagesLog{"DISPLAY_MSG", 5};

void report(EnumMessage message, const Record& replacement) {
  if (message == EnumMessage::ConnectionClosed) {
    MyErrorHandler::sendReport("Java Server is not available");
  } else {
    MyErrorHandler::sendReport(
        "Passing a REPORT_ERROR display message= " + std::string(message.name()) +
        ", replacement= " + QDRJSON::logText(replacement));
  }
}

}  // namespace

std::int32_t DisplayMessages::show(EnumMessage message, const Record& replacement) {
  if (wasCritical_) return -1;
  const EnumDisplayMessageType type = message.getType();
  displayMessagesLog->info(message, replacement, type);
  const bool isReported = type == EnumDisplayMessageType::REPORT_ERROR;
  if (isReported) report(message, replacement);
  wasCritical_ = isReported || type == EnumDisplayMessageType::CRITICAL;
  if (type == EnumDisplayMessageType::NOT_SHOW) return -1;

  const std::int32_t id = ++lastId_;
  open_.push_back(id);
  if (type == EnumDisplayMessageType::AUTO_CLOSES) {
    ErrorHandler::myTimeout("AUTO_CLOSES", {this, [this, id] { close(id); }},
                            AUTO_CLOSE_MSG_IN_MILLI);
  }
  listeners_->pass(GotDisplayMessage{id, message, replacement, false});
  return id;
}

void DisplayMessages::close(std::int32_t messageId) {
  if (std::erase(open_, messageId) > 0) listeners_->pass(GotCloseDisplayMessage{messageId});
}

void DisplayMessages::closeAll() {
  if (wasCritical_) return;
  for (const std::int32_t id : std::vector(open_)) close(id);
}

}  // namespace bg
