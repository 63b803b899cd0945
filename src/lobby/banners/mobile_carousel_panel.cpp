/*
 * Turns the configured banners into a stack of pictures of which one is visible at a time, with a
 * dot for each. The constructor collects the frames and loads their pictures one after another;
 * only when the queue is empty do the arrows and the timer start to work. From then on `showFrame`
 * alone changes `current_`, called directly by the timer and through `goTo` by the player. A tap
 * acts on the type of the current banner, and an advert is also taken out of the rotation until
 * `testShowAds` puts it back.
 */
#include "lobby/banners/mobile_carousel_panel.h"

#include "app/app.h"
#include "app/edition/globals.h"
#include "app/screens/screens.h"
#include "app/services/purchase_source.h"
#include "app/services/tracking.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"
#include "minigames/hub/mini_game_container.h"
#include "minigames/hub/mini_games.h"
#include "runtime/input/input.h"
#include "runtime/world/world.h"
#include "store/coins/store_ids_enum.h"

#include <algorithm>
#include <utility>

namespace bg {

namespace {

const PerWorld<Logger> mobileCarouselPanelLog{"MobileCarouselPanel", 20};

constexpr double PICTURE_SCALE = 0.68;
/// Nobody reacts to a new banner sooner, in milliseconds: an earlier press is meant for the last
/// one.
constexpr std::int64_t REACTION_TIME = 400;
constexpr const char* ANALYTICS_TYPE = "Mobile Banner";

void openMiniGame(const Text& bannerId) {
  static constexpr std::pair<const char*, const char*> GAMES[]{{"hol", MiniGames::HIGH_LOW},
                                                               {"blackjack", MiniGames::BLACK_JACK},
                                                               {"slots", MiniGames::SLOTS}};
  // An id that is not in the table opens nothing.
  for (const auto& [id, game] : GAMES) {
    if (bannerId == id) MiniGameContainer::getInstance()->openMiniGame(game);
  }
}

}  // namespace

MobileCarouselPanel::MobileCarouselPanel(const Ref<Container>& asset)
    : SpriteWrapper(asset), ui(asset) {
  // The size is added before 1 is taken away because the index is unsigned. With three frames,
  // going left from 0 gives 2, which `showFrame` keeps as it is.
  ui.button("left_btn", "lobbyFooter.carouselPanel.btnLeft",
            {this, [this] { goTo(current_ + frames_.size() - 1); }})
      ->setEnabled(false);
  ui.button("right_btn", "lobbyFooter.carouselPanel.btnRight",
            {this, [this] { goTo(current_ + 1); }})
      ->setEnabled(false);
  // A tap beside an arrow or a dot must not open the banner, which may start a match.
  ui.get<Button>("left_btn")->growHitArea(2, 40, 20);
  ui.get<Button>("right_btn")->growHitArea(40, 14, 20);
  // The bounds are read before the larger area is added, so they cover the dots alone. The area
  // goes in at index 0, behind the dots.
  const Rect dots = ui.get("points")->contentBounds();
  const auto aroundDots = make<Container>();
  aroundDots->setArea(Rect{dots.x - 20, dots.y - 10, dots.width + 40, dots.height + 20});
  ui.get("points")->addAt(aroundDots, 0);
  // Measured while no banner picture has been added yet, since a picture could shift the centre.
  pictureCentre_ = ui.get("image")->contentBounds().centre();

  const auto config = fromJson<BannersConfig>(StaticConfig->config->carousel);
  takeFrames(config);
  layOutDots();
  // Without frames nothing is listened to or loaded, and the arrows stay disabled.
  if (frames_.empty()) return;

  ui.on(ui.get("image"), PointerEvent::CLICK, {this, &MobileCarouselPanel::bannerTapped});
  ui.on(ui.get("points"), PointerEvent::CLICK, {this, &MobileCarouselPanel::dotsTapped});
  if (config.rotation > 0) {
    // A rotation of 5 seconds gives 5000 milliseconds. The timer is only made here; `loadNext`
    // starts it once the pictures are done.
    timer_ = make<Timer>(config.rotation * 1000.0);
    ui.on(timer_, Timer::TICK, {this, [this] {
                                  // Calls `showFrame` rather than `goTo`, which would restart the
                                  // timer and clear `lastTurn_`.
                                  showFrame(current_ + 1);
                                  lastTurn_ = World::now();
                                }});
  }
  ui.on(loader_, XLoader::COMPLETE, {this, &MobileCarouselPanel::pictureLoaded});
  // A failure takes the same path as a success, so one bad picture does not hold up the rest of
  // the queue.
  ui.on(loader_, XLoader::ERROR, {this, &MobileCarouselPanel::pictureLoaded});
  // The copies share their picture containers with `frames_`. A picture added through the queue
  // therefore shows in the panel, and the queue stays valid if `frames_` changes meanwhile.
  toLoad_ = frames_;
  loadNext();
}

void MobileCarouselPanel::takeFrames(const BannersConfig& config) {
  if (config.frames.isNull()) return;
  const bool skipsBoards = Screens::currentStateIs(Screens::TOURNAMENT_LOBBY);
  for (const MobileCarouselData& banner : config.frames) {
    if (skipsBoards && banner.type == MobileCarouselType::BOARD) continue;
    // Asking for the adapter starts billing, so that it is ready for the tap.
    if (banner.type == MobileCarouselType::PURCHASE_OFFER) Factory::getInstance()->getCoinsStore();
    const Frame& frame = frames_.emplace_back(Frame{banner});
    frame.picture->setVisible(false);
    ui.get("image")->add(frame.picture);
    // The limit counts accepted banners only, so a skipped board does not use up one of the five
    // places.
    if (frames_.size() == TOTAL_FRAMES_COUNT) return;
  }
}

Ref<Container> MobileCarouselPanel::dot(std::size_t index) const {
  return ui.get("points/point" + std::to_string(index + 1));
}

void MobileCarouselPanel::layOutDots() {
  const int count = static_cast<int>(frames_.size());
  // Each dot sits in the middle of an equal slot. With a width of 200, four frames and dots 10
  // wide, the slot is 50 and the dots go to 20, 70, 120 and 170. The lower bound of 1 avoids a
  // division by zero when there are no frames.
  const int slot = static_cast<int>(ui.get("points")->contentBounds().width) / std::max(count, 1);
  const int halfDot = static_cast<int>(dot(0)->width() / 2);
  for (std::size_t i = 0; i < TOTAL_FRAMES_COUNT; ++i) {
    dot(i)->setVisible(i < frames_.size());
    dot(i)->setX(slot * static_cast<int>(i) + slot / 2 - halfDot);
    // All markers are cleared, so a caller that changes the frames must show one afterwards to
    // mark its dot again.
    dot(i)->child("active")->setVisible(false);
  }
}

/// Chooses the nearest dot.
void MobileCarouselPanel::dotsTapped(const PointerEvent& event) {
  if (frames_.empty()) return;
  const Ref<Container> dots = ui.get("points");
  const double part = dots->globalToLocal(event.place).x / dots->contentBounds().width;
  const auto count = static_cast<double>(frames_.size());
  // With four frames a tap at 0.6 of the width gives 2.4 and so frame 2. The clamp handles taps in
  // the margin around the dots: 1.05 gives 4.2, which becomes 3, and a negative part becomes 0.
  goTo(static_cast<std::size_t>(std::clamp(part * count, 0.0, count - 1)));
}

void MobileCarouselPanel::loadNext() {
  // A banner without a URL is dropped from the queue only. It stays in `frames_`, with an empty
  // picture.
  std::erase_if(toLoad_, [](const Frame& frame) { return frame.banner.url.empty(); });
  if (!toLoad_.empty()) return loader_->load(toLoad_.front().banner.url);
  ui.get<Button>("left_btn")->setEnabled(true);
  ui.get<Button>("right_btn")->setEnabled(true);
  showFrame(current_);
  if (timer_) timer_->start();
}

/// A frame whose picture has failed stays in the rotation without one.
void MobileCarouselPanel::pictureLoaded() {
  if (const Ref<DisplayObject> content = loader_->content()) {
    content->setScale(PICTURE_SCALE);
    content->moveTo(pictureCentre_ - content->bounds().centre());
    toLoad_.front().picture->add(content);
  }
  // The first entry is the one that was loading. It goes after its picture has been used and
  // before `loadNext`, which would otherwise request the same URL again.
  toLoad_.erase(toLoad_.begin());
  loadNext();
}

void MobileCarouselPanel::showFrame(std::size_t index) {
  if (frames_.empty()) return;
  // The index may lie past the end: with five frames, 5 shows frame 0.
  current_ = index % frames_.size();
  for (std::size_t i = 0; i < frames_.size(); ++i) {
    frames_[i].picture->setVisible(i == current_);
    dot(i)->child("active")->setVisible(i == current_);
  }
}

void MobileCarouselPanel::goTo(std::size_t index) {
  showFrame(index);
  // The player asked for this turn, so a tap right after it counts at once.
  lastTurn_.reset();
  if (!timer_) return;
  timer_->stop();
  if (!frames_.empty()) timer_->start();
}

/// A swipe over the banner is no tap: players expect it to turn the banners, not to start a match.
void MobileCarouselPanel::bannerTapped() {
  if (frames_.empty() || Input::current().hasMoved()) return;
  // If the timer turned the banners at 10,000, a press at 10,300 is ignored and one at 10,400
  // counts.
  if (lastTurn_ && Input::current().earliestPress() < *lastTurn_ + REACTION_TIME) return;
  // A copy, because `removeAdvert` erases the frame and would leave a reference dangling.
  const MobileCarouselData banner = frames_[current_].banner;
  mobileCarouselPanelLog->info("banner click: ", banner.type, " ", banner.id);
  if (banner.type == MobileCarouselType::BOARD) {
    App::dispatchEvent(AppEvent::OPEN_CAROUSEL_LOCATION, banner.id);
    KontAgent::trackEvent(ANALYTICS_TYPE, "Boards banner Clicks");
  } else if (banner.type == MobileCarouselType::STORE) {
    App::openCoinsStore();
    trackBoth(ANALYTICS_TYPE, "Buy Panel banner Clicks");
  } else if (banner.type == MobileCarouselType::PURCHASE_OFFER) {
    // Set before the purchase starts, so that the source is already known while it runs.
    Globals->purchaseSource = PurchaseSource::CAROUSEL_BANNER;
    Factory::getInstance()->getCoinsStore()->purchaseProduct(
        banner.id, 1, Dict{{"id", StoreIDsEnum::CAROUSEL_PANEL}});
    trackBoth(ANALYTICS_TYPE, "Purchase banner Clicks");
  } else if (banner.type == MobileCarouselType::MINIGAME) {
    openMiniGame(banner.id);
    KontAgent::trackEvent(ANALYTICS_TYPE, "Mini Games banner Clicks");
  } else if (banner.type == MobileCarouselType::ADS) {
    removeAdvert();
    KontAgent::trackEvent(ANALYTICS_TYPE, "Ads banner Clicks");
    App::dispatchEvent(AppEvent::ADS_BANNER_CLICKED);
  }
}

void MobileCarouselPanel::removeAdvert() {
  const auto found = std::ranges::find_if(
      frames_, [](const Frame& frame) { return frame.banner.type == MobileCarouselType::ADS; });
  if (found == frames_.end()) return;
  advertIndex_ = static_cast<std::size_t>(found - frames_.begin());
  // The frame and its index are saved before the erase, which invalidates `found`. The copy still
  // shares the picture, which stays in the container, hidden.
  advert_ = *found;
  advert_->picture->setVisible(false);
  frames_.erase(found);
  // The dots are spread anew first, because this clears the markers and `goTo` then sets the right
  // one. If no frame is left, `goTo` shows nothing and leaves the timer stopped.
  layOutDots();
  goTo(current_ + 1 < frames_.size() ? current_ + 1 : 0);
}

void MobileCarouselPanel::testShowAds() {
  if (!advert_) return;
  // The saved index is at most the present size, so the advert can also go back at the very end.
  frames_.insert(frames_.begin() + static_cast<std::ptrdiff_t>(advertIndex_), *advert_);
  advert_.reset();
  layOutDots();
  goTo(current_ + 1);
}

void MobileCarouselPanel::dispose() {
  ui.dispose();
  if (timer_) timer_->stop();
}

}  // namespace bg
