/*
 * Presents the oldest entry of the pending achievements in Globals, with either a prize picture or
 * a message. The entry stays in that list while the popup is open and is removed in close(), which
 * a completed share also goes through. The list must therefore not be empty when init() runs.
 */
#include "social/leaderboard/achievement_popup.h"

#include "app/edition/environment.h"
#include "app/edition/globals.h"
#include "app/helpers/i18n.h"
#include "app/services/factory.h"
#include "app/shell.h"
#include "app/widgets/image.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "runtime/data/letter_case.h"
#include "social/leaderboard/leaderboard_records.h"

namespace bg {

namespace {

constexpr Point ACHIEVEMENT_PRIZE_PLACE{105, 15};

struct Achievement {
  std::int32_t position = 0;
  Value prize_id;
  Text message;
};
FIELDS(Achievement, position, prize_id, message)

}  // namespace

AchievementPopup::AchievementPopup() : Popup(assets()->newAchievementPopup()) {}

void AchievementPopup::init() {
  const auto achievement = fromJson<Achievement>(Globals->achievement.first());
  ui.text("titleField", upperCase(I18n::getVar("Daily leaderboard")));
  ui.text("positionField",
          "#" + std::to_string(achievement.position) + " " + I18n::getVar("position"));
  // A prize takes precedence over a message. With neither, the message field keeps what the art
  // contains.
  if (!achievement.prize_id.isNull()) {
    showPrize(fromJson<std::int32_t>(achievement.prize_id));
  } else if (!achievement.message.isNull()) {
    ui.text("messageField", achievement.message);
  }
  ui.button("close_btn", "achievementPopup.closeBtn", {this, &AchievementPopup::close});
  ui.button("share_btn", "achievementPopup.shareBtn", I18n::getVar("Share"),
            {this, &AchievementPopup::share})
      ->setVisible(!Environment::isMirvo());
}

void AchievementPopup::showPrize(std::int32_t prizeId) {
  const LeaderboardPrize prize = LeaderboardPrize::find(prizeId);
  const auto picture = ui.own(make<Image>(prize.large_image, Image::Options{.center = true}));
  const auto placeholder = ui.find<DisplayObject>("image");
  // Only phone art decides the place through its "image" object; elsewhere, or when that is
  // absent, the picture goes to 105, 15.
  picture->moveTo(placeholder && Environment::isPhone() ? placeholder->place()
                                                        : ACHIEVEMENT_PRIZE_PLACE);
  asset()->add(picture);
  ui.hide("messageField");
  // Stays null for an achievement without a prize, and share() passes it on as it is.
  story_ = StaticConfig->config->fb[std::string_view(prize.share_id)];
}

void AchievementPopup::share() {
  // A guest is sent to log in, while the popup stays open and the achievement stays pending.
  if (Globals->isGuest) return Shell::instance()->openLoginPopup();
  Globals->shareSource = ShareSource::CONGRATULATIONS;
  social()->shareTournamentWin(story_);
  close();
}

void AchievementPopup::close() {
  // Removes the entry that init() read, so nothing may take it from the front of the list in
  // between.
  std::vector<Value>& pending = Globals->achievement.edit();
  pending.erase(pending.begin());
  removeMyself();
}

}  // namespace bg
