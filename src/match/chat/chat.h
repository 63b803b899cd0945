#pragma once

#include "app/i_disposable.h"
#include "app/widgets/controls.h"
#include "framework/logs/logger.h"

namespace bg {

class ChatClickEvent;
class ChatOutput;
class Counter;
class KeyEvent;
struct XML_taunt;

/// The chat panel along the bottom of the game view: the input line, its three buttons, the history
/// and the emoticons and taunts panels. Its point 0,0 is its lower left corner.
class Chat final : public Container, public IDisposable {
 public:
  /// The player has turned the chat off. The game screen clears it at its start.
  static inline const PerWorld<bool> isMute{false};
  /// The last lines shown in any match, for abuse reports: user id, user name, line.
  static inline const PerWorld<Logger> CHAT_LOGGER{"CHAT_LOGGER", 100};

  Chat();

  /// Shows a received line. Own lines, too, are shown only when the server delivers them.
  void out(std::int32_t userId, const Text& userName, const Text& chatLine);

  /// Censors a line and sends it.
  void sendChat(const Text& chatLine);
  void sendTaunt(const XML_taunt& taunt);
  /// Appends to the input line and gives it the keyboard focus.
  void input(const Text& str);
  void closeTaunts();

  /// Disables the input for the life of the panel.
  void blockChat();
  /// Shows `msg` in the input line, and disables typing and the buttons.
  void disableInput(const Text& msg);
  void enableInput();
  bool isEnabled() const { return isEnabled_; }

  /// Stretches the footer's background; nothing else is scaled.
  void setWidth(double w) override;
  double getFooterHeight() const;
  Ref<DisplayObject> back() const;

  void dispose() override;

 private:
  void offerLogin();
  void setEnabled(bool enabled);
  void addedToStage();
  void inputFocused();
  void keyReleased(const KeyEvent& event);
  void sendInput();
  void togglePanel(const char* panel, const char* other);
  void historyToggled(const ChatClickEvent& event);
  void countUnread();

  Controls ui;
  Ref<TextField> input_;
  Ref<ChatOutput> output_;
  Ref<Counter> unread_;
  double unreadY_ = 0;
  bool isEnabled_ = true;
  bool isBlocked_ = false;
  bool hadFocus_ = false;
};

}  // namespace bg
