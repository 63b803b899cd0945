/*
 * Builds the lines of the chat and takes banned words out of those that carry text. The factories
 * for chats, web invitations and debug messages pass through filtered, which compiles the pattern
 * from the settings on first use and keeps it per world. Invitations and info messages have empty
 * content and skip the filter.
 */
#include "room/texts/chat_line.h"

#include "framework/logs/logger.h"
#include "framework/t.h"
#include "runtime/data/bytes.h"
#include "runtime/formats/base64.h"
#include "runtime/formats/reg_exp.h"
#include "runtime/world/world.h"

#include <optional>

namespace bg {

namespace {

const PerWorld<Logger> chatLineLog{"ChatLine", 10};

// isRead with no banned_words_regexp means that the pattern was invalid; without isRead the
// settings had none so far.
struct Filter {
  bool isRead = false;
  std::optional<RegExp> banned_words_regexp;
};
const PerWorld<Filter> filter{};

/// Compiles the filter once the settings have one. An invalid pattern filters nothing.
void readFilter() {
  // The plain pattern takes precedence; the base64 one is read only when it is null.
  Text pattern = T::custom("banned_words_regexp").as<Text>();
  if (pattern.isNull()) {
    const auto encoded = T::custom("banned_words_base64_regexp").as<Text>();
    // isRead stays false here, so the next line looks for a pattern again.
    if (encoded.isNull()) return;
    pattern = ChatLine::base64ToString(encoded);
  }
  // Set before compiling, so that an invalid pattern is tried and logged once and not for each
  // chat line.
  filter->isRead = true;
  try {
    filter->banned_words_regexp =
        RegExp(pattern, T::custom("banned_words_regexp_flags", "gi").as<Text>());
  } catch (const Error& error) {
    chatLineLog->error("The pattern for banned words cannot be used: ", error.message());
  }
}

Text withoutBannedWords(const Text& text) {
  if (!filter->isRead) readFilter();
  if (!filter->banned_words_regexp) return text;
  const auto replacement = T::custom("banned_words_replacement", "***").as<Text>();
  try {
    return filter->banned_words_regexp->replace(text, replacement);
  } catch (const Error& error) {
    // A line crafted to defeat the filter is not shown.
    chatLineLog->error("A chat line cannot be filtered: ", error.message());
    // The whole line is replaced, because the part that was banned is unknown.
    return replacement;
  }
}

ChatLine filtered(ChatLine line) {
  // Content of another kind than text passes unchanged.
  if (line.line.isText()) line.line = withoutBannedWords(line.line.as<Text>());
  return line;
}

Date now() {
  return World::current().clock().date();
}

}  // namespace

ChatLine ChatLine::createChat(const Ref<User>& from, bool isPrivate, const Value& content,
                              Date date, bool isHistory, std::int32_t timeStamp) {
  return filtered({from, isPrivate ? ChatLineType::PRIVATE_CHAT : ChatLineType::PUBLIC_CHAT, date,
                   isHistory, timeStamp, content});
}

ChatLine ChatLine::createWebInvite(const Ref<User>& from, const Text& text) {
  // Lines made here take the current time and -1 as timeStamp, while createChat and createInvite
  // receive both from the caller.
  return filtered({from, ChatLineType::WEB_INVITATION, now(), false, -1, text});
}

ChatLine ChatLine::createInvite(ChatLineType type, const Ref<User>& from, Date date,
                                std::int32_t timeStamp) {
  return {from, type, date, false, timeStamp, {}};
}

ChatLine ChatLine::createInfoMessage(ChatLineType type, const Ref<User>& user) {
  return {user, type, now(), false, -1, {}};
}

ChatLine ChatLine::createDebugMessage(const Text& text) {
  return filtered({nullptr, ChatLineType::DEBUG, now(), false, -1, text});
}

Text ChatLine::base64ToString(const Text& base64) {
  // The decoded bytes become characters first, and validText then works on the resulting text.
  return validText(charsOf(base64Bytes(base64)));
}

}  // namespace bg
