/*
 * Holds at most one bonus until it can be shown. The bonus of the day and the messages for invited
 * friends fill the same slot, and showing the popup empties it.
 */
#include "match/screen/ending/special_bonus.h"

#include "app/helpers/i18n.h"
#include "app/helpers/static_gui.h"
#include "app/services/factory.h"
#include "app/sounds/sound_manager.h"
#include "model/player/my_messages.h"

namespace bg {

SpecialBonus::SpecialBonus(Ref<GameSession> shared) : ScreenPart(std::move(shared)) {
  ui.on(MyMessages::INSTANCE(), UserMessageEvent::GOT_NEW_MESSAGES,
        {this, &SpecialBonus::gotNewMessages});
}

void SpecialBonus::gotBonusOfTheDay(double amount) {
  pending_ = {"A special one time bonus for the day!", amount};
}

void SpecialBonus::gotNewMessages() {
  const Ref<MyMessages> messages = MyMessages::INSTANCE();
  for (const Ref<UserMessage>& message : messages->getMessages()) {
    const auto invite = message.as<BonusMessageInviteFriend>();
    if (!invite) continue;
    pending_ = {"For each friend you invite there is a special bonus!",
                static_cast<double>(invite->bonus)};
    // During a match the bonus shows at once; otherwise it stays in the slot until ScreenExit asks
    // for it.
    if (session->isGameInProgress) showSpecialBonusPopup();
    messages->deleteBonusMessage(invite);
  }
}

void SpecialBonus::showSpecialBonusPopup(const Callback<>& onClose) {
  // A bonus has to be pending, since value() throws on an empty optional. The slot is emptied
  // before the popup opens, so onClose may run a chain that tests isPending() without looping.
  const Bonus bonus = std::exchange(pending_, std::nullopt).value();
  const Dict texts{{"title", I18n::getVar("Special Bonus")},
                   {"txt2", "$" + StaticGUI::commaNum(bonus.amount)},
                   {"txt1", I18n::getVar(bonus.text)}};
  const auto popup = make<GeneralPopup>(
      assets()->newSpecialBonusPopup(),
      GeneralPopupOptions{.texts = texts, .onClose = onClose, .withClose = true});
  popup->type = PopupType::SPECIAL_BONUS;
  view().msmMeta()->showPopup(popup, dimAndPopIn());
  SoundManager::instance()->playSoundSfx("bg_invite_bonus_cue");
}

}  // namespace bg
