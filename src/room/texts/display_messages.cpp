/*
 * Decides from a message's type whether it is reported, shown, closed by a timer or kept as
 * critical, and passes the open and close events to the room's listeners. The open ids and the
 * critical message are the shared state: the first makes closing repeatable, the second blocks
 * show() until roomEntered().
 */
#include "room/texts/display_messages.h"

#include "framework/errors/assertions.h"
#include "framework/errors/error_handler.h"
#include "framework/errors/my_error_handler.h"

#include <algorithm>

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
  if (critical_) return -1;
  const EnumDisplayMessageType type = message.getType();
  displayMessagesLog->info(message, replacement, type);
  const bool isReported = type == EnumDisplayMessageType::REPORT_ERROR;
  if (isReported) report(message, replacement);
  if (type == EnumDisplayMessageType::NOT_SHOW) return -1;

  const std::int32_t id = ++lastId_;
  const GotDisplayMessage event{id, message, replacement, false};
  // Set before the listeners are told, so a show() called from their callback is already refused.
  if (isReported || type == EnumDisplayMessageType::CRITICAL) critical_ = event;
  open_.push_back(id);
  if (type == EnumDisplayMessageType::AUTO_CLOSES) {
    // If the message was closed before the timer fires, close() finds no id and passes no event.
    ErrorHandler::myTimeout("AUTO_CLOSES", {this, [this, id] { close(id); }},
                            AUTO_CLOSE_MSG_IN_MILLI);
  }
  listeners_->pass(event);
  return id;
}

void DisplayMessages::close(std::int32_t messageId) {
  if (std::erase(open_, messageId) > 0) listeners_->pass(GotCloseDisplayMessage{messageId});
}

void DisplayMessages::closeAll() {
  if (critical_) return;
  // Loops over a copy, because close() erases from open_.
  for (const std::int32_t id : std::vector(open_)) close(id);
}

void DisplayMessages::repeatTo(RoomGraphicsI& screen) const {
  // A critical message that was closed still blocks others, but is not repeated.
  if (critical_ && std::ranges::count(open_, critical_->message_id) > 0) {
    screen.passEvent(*critical_);
  }
}

void DisplayMessages::roomEntered() {
  if (critical_) close(std::exchange(critical_, std::nullopt)->message_id);
}

}  // namespace bg
