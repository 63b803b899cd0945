/*
 * Routes chat lines to the panel and to the sender's bubble. Lines from the room enter through
 * got_chat() and the bot's own through botTurnStarted(); both end in show(), by way of showText()
 * where a sound goes with them. Chat::isMute and the kind of device decide whether anything is
 * shown, and the room is told when the mute changes.
 */
#include "match/screen/play/game_chat.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/helpers/utils.h"
#include "app/sounds/sound_manager.h"
#include "config/static_config.h"
#include "framework/texts.h"
#include "match/bot/bot_chat.h"
#include "room/client/room_logic.h"

namespace bg {

namespace {

/// In UTF-16 units: a little more than a player can type. A changed client can send any length.
constexpr std::size_t LONGEST_LINE = 250;

}  // namespace

// Each screen starts with the chat on: isMute is static and would otherwise carry over from the
// one before.
GameChat::GameChat(Ref<GameSession> shared) : ScreenPart(std::move(shared)) {
  *Chat::isMute = false;
  RoomLogic::SINGLETON()->doMuteTaunt(false);
  if (const Ref<ButtonRow> buttons = view().buttons()) {
    ui.on(buttons->disableChatBtn, PointerEvent::CLICK, {this, &GameChat::toggleMute});
  }
}

bool GameChat::isShown() {
  return !*Chat::isMute && !Environment::isPhone();
}

void GameChat::got_chat(const Got_chat& chat) {
  const Ref<RoomChannel> channel = RoomLogic::SINGLETON()->chatChannel();
  // Lines from the room's history are dropped, so that old ones do not pop up as new.
  if (!isShown() || channel->isHistoryChat(chat.time_stamp_milliseconds)) return;
  const Ref<User> sender = User::staticGet(chat.from_user_id);
  const bool isTyped = chat.chat_line.isList();
  // A list holds a kind and then the line itself; kinds other than the one for chat are ignored.
  // Any other value is taken as the line.
  if (isTyped && chat.chat_line[0] != Value(RoomChannel::CHAT_GRAPHICS_CHAT_LINE)) return;
  const Value& line = isTyped ? chat.chat_line[1] : chat.chat_line;
  if (line.isText()) {
    showText(sender, line.as<Text>());
    if (session->isSingle && sender->isMe())
      BotChat::getInstance()->shouldAnswer(session->turnNumber);
  } else if (line.kind() == Value::Kind::Record && line.as<Record>().is<XML_taunt>()) {
    show(sender, line.as<XML_taunt>().title);
  }
}

void GameChat::botTurnStarted() {
  if (StaticConfig->isUserFirstMatch() || Globals->isFirstBot) return;
  const Text line = BotChat::getInstance()->getChatLine(session->turnNumber);
  if (line.isNull()) return;
  // The line is picked now but the mute is tested when it is due, as the player may switch the
  // chat off in between.
  const auto answer = [this, line] {
    if (isShown()) showText(session->opUser, line);
  };
  ui.later(Utils::random(2, 10), {this, answer});
}

void GameChat::showText(const Ref<User>& sender, const Text& text) {
  show(sender, text);
  SoundManager::instance()->playSoundSfx("bg_chat_cue");
}

void GameChat::show(const Ref<User>& sender, const Text& received) {
  // Cut before both uses: of 300 units, the panel and the bubble get the same first 250.
  const Text line = StaticFunctions::firstUnits(received, LONGEST_LINE);
  view().chat()->out(sender->id, sender->name(), line);
  (sender->isMe() ? view().myBubble() : view().opBubble())->show(line);
}

void GameChat::toggleMute() {
  *Chat::isMute = !*Chat::isMute;
  RoomLogic::SINGLETON()->doMuteTaunt(*Chat::isMute);
  if (*Chat::isMute) {
    view().chat()->disableInput(I18n::getVar("Chat disabled"));
  } else {
    view().chat()->enableInput();
  }
}

}  // namespace bg
