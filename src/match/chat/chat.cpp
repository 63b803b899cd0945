/*
 * Connects the chat's input field, panels and history with the room. What the player types goes
 * from sendInput through censoring to the room; a line to display enters through out, which counts
 * it as unread if need be, shows it and logs it. Whether the player can write depends on the
 * enabled state, on a first focus that clears the hint, and on being neither a guest nor blocked.
 * setEnabled applies the state to all controls together, so changes should go through it.
 */
#include "match/chat/chat.h"

#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/services/kont_agent.h"
#include "app/shell.h"
#include "app/widgets/counter.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "framework/t.h"
#include "match/chat/chat_output.h"
#include "match/chat/emoticons_panel.h"
#include "match/chat/taunts_panel.h"
#include "model/match/game_event.h"
#include "model/session/ban_words.h"
#include "popups/notices/login_popup.h"
#include "room/client/room_logic.h"
#include "runtime/display/key_event.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_event.h"
#include "runtime/tween/tween.h"

#include <algorithm>

namespace bg {

namespace {

constexpr const char* EMOTICONS = "emoticons";
constexpr const char* TAUNTS = "taunts_panel";

constexpr std::size_t MAX_TYPED_CHARACTERS = 200;
constexpr std::int32_t MAX_UNREAD = 99;
constexpr double JUMP_HEIGHT = 4;
constexpr double JUMP_SECONDS = 0.2;

}  // namespace

Chat::Chat() : ui(assets()->newChat()), input_(ui.get<TextField>("input_field")) {
  add(ui.art());
  ui.button("send_btn", "Chat.sendBtn", {this, &Chat::sendInput});
  ui.button("emoticons_btn", "Chat.emoticonsBtn",
            {this, [this] { togglePanel(EMOTICONS, TAUNTS); }});
  ui.button("taunts_btn", "Chat.tauntsBtn", {this, [this] { togglePanel(TAUNTS, EMOTICONS); }});
  ui.own(make<EmoticonsPanel>(ui.get(EMOTICONS), this));
  ui.own(make<TauntsPanel>(ui.get(TAUNTS), this));

  output_ = ui.own(make<ChatOutput>(ui.get("chat_output")));
  ui.on(output_, ChatClickEvent::CLICK, {this, &Chat::historyToggled});
  unread_ = make<Counter>(ui.get("counter"));
  unread_->setPointerEnabled(false);
  unread_->setChildrenEnabled(false);
  // The resting height, remembered because a jump may be under way when the next one starts.
  unreadY_ = unread_->y();

  input_->setMaxLength(MAX_TYPED_CHARACTERS);
  input_->setMultiline(false);
  ui.on(input_, DisplayEvent::FOCUS_IN, {this, &Chat::inputFocused});
  ui.on(this, DisplayEvent::ADDED, {this, &Chat::addedToStage});
  setEnabled(!Globals->isGuest);
  if (Globals->isGuest) offerLogin();
  if (fromJson<bool>(T::custom("chat_is_blocked", false))) blockChat();
}

/// A guest who signs in stays one until the lobby opens.
void Chat::offerLogin() {
  input_->setLinkFormat({.size = 18, .bold = true, .colour = 0x0000FF});
  input_->setStyledText("<a href='event:loginEvent'>Login with " + Globals->SOCIAL_NAME +
                        " for chat</a>");
  ui.on(input_, TextEvent::LINK, {this, [] { Shell::instance()->openLoginPopup(); }});
  const auto signedIn = [this] {
    input_->setText(I18n::getVar("You can chat once back in the lobby"));
  };
  ui.on(social(), SocialEvent::LOGIN_SUCCESS, {this, signedIn});
  // The guest may have signed in before this chat was built, in which case the event will not come
  // again.
  if (LoginPopup::hasSignedIn()) signedIn();
}

void Chat::addedToStage() {
  ui.on(stage(), KeyEvent::UP, {this, &Chat::keyReleased});
}

void Chat::out(std::int32_t userId, const Text& userName, const Text& chatLine) {
  // The player's own lines are not news, and with the history open a new line is seen at once.
  if (userId != StaticConfig->my_user_id && !output_->isOpened()) countUnread();
  output_->out(userName, chatLine);
  CHAT_LOGGER->log(userId, userName, chatLine);
}

void Chat::countUnread() {
  unread_->setCount(std::min(unread_->count() + 1, MAX_UNREAD));
  cancelTweens(unread_);
  // Back to rest before each jump; otherwise lines in quick succession would start from wherever
  // the last jump had got to.
  unread_->setY(unreadY_);
  tween(unread_, {.y = unreadY_ - JUMP_HEIGHT}, JUMP_SECONDS);
  // Waits for the upward tween to end: 0.2 seconds up by 4, then 0.2 seconds down.
  tween(unread_, {.y = unreadY_}, JUMP_SECONDS, {.delay = JUMP_SECONDS});
}

void Chat::historyToggled(const ChatClickEvent& event) {
  if (event.isOpened) unread_->setCount(0);
}

/// The first focus clears the art's hint.
void Chat::inputFocused() {
  if (hadFocus_ || !isEnabled_) return;
  hadFocus_ = true;
  input_->setText("");
  ui.get<Button>("send_btn")->setEnabled(true);
}

void Chat::input(const Text& str) {
  stage()->setFocus(input_);  // first, or the first focus would clear what is appended
  // The caret goes to the end, so the text is appended to what is already typed.
  input_->setCaret(input_->text().size());
  input_->type(str);
}

void Chat::keyReleased(const KeyEvent& event) {
  if (event.key.code == KeyEvent::ENTER) sendInput();
}

void Chat::sendInput() {
  // Before the first focus the field still holds the hint, and while disabled it may hold a notice
  // such as "You are blocked". Neither may be sent as a line.
  if (!isEnabled_ || !hadFocus_ || input_->text().empty()) return;
  const Text line = input_->text() + "\n";
  input_->setText("");
  sendChat(line);
}

void Chat::sendChat(const Text& chatLine) {
  // Only typed lines are censored; a taunt is sent as the record it is.
  RoomLogic::SINGLETON()->doSendChat(BanWords::censor(chatLine));
  KontAgent::trackEvent("Chat", "Send Line");
}

void Chat::sendTaunt(const XML_taunt& taunt) {
  RoomLogic::SINGLETON()->doSendSerializable(taunt);
  KontAgent::trackEvent("Chat", "Send Taunt");
}

void Chat::togglePanel(const char* panel, const char* other) {
  ui.show(panel, !ui.get(panel)->visible());
  ui.hide(other);
}

void Chat::closeTaunts() {
  ui.hide(TAUNTS);
}

void Chat::blockChat() {
  // The message has to come before the flag, because disableInput does nothing once isBlocked_ is
  // set.
  disableInput(I18n::getVar("You are blocked"));
  isBlocked_ = true;
}

void Chat::disableInput(const Text& msg) {
  // Leaves a guest's login link and the blocked notice in place, which a new message would
  // overwrite.
  if (isBlocked_ || Globals->isGuest) return;
  setEnabled(false);
  input_->setText(msg);
}

void Chat::enableInput() {
  // A request to enable does not lift a block or a mute, nor does it let a guest write.
  if (isBlocked_ || *isMute || Globals->isGuest) return;
  input_->setText("");
  setEnabled(true);
}

/// Closes both panels too, through which a disabled chat could still be used.
void Chat::setEnabled(bool enabled) {
  isEnabled_ = enabled;
  input_->setEditable(enabled);
  // The send button also waits for the first focus, so enabling the chat does not make the hint
  // sendable. inputFocused switches the button on later.
  ui.get<Button>("send_btn")->setEnabled(enabled && hadFocus_);
  ui.get<Button>("emoticons_btn")->setEnabled(enabled);
  ui.get<Button>("taunts_btn")->setEnabled(enabled);
  ui.hide(EMOTICONS);
  ui.hide(TAUNTS);
}

void Chat::setWidth(double w) {
  back()->setWidth(w);
}

double Chat::getFooterHeight() const {
  return back()->height();
}

Ref<DisplayObject> Chat::back() const {
  return ui.get("back");
}

void Chat::dispose() {
  // A jump may still be running when the chat is disposed of.
  cancelTweens(unread_);
  ui.dispose();
}

}  // namespace bg
