/*
 * Plays a roll on whatever dice art is installed and then shows the uses left. `setAsset` must
 * come before `roll`, which starts the playback; `step` follows it, sets the pips near the end and
 * finishes with rings, pointer and callback. `isSpecial_`, worked out from the art's name, decides
 * whether resting dice take clicks.
 */
#include "match/board/dice_graphics.h"

#include "app/sounds/sound_manager.h"
#include "model/sounds.h"
#include "runtime/art/art.h"
#include "runtime/display/pointer_event.h"
#include "runtime/world/world.h"
#include "store/items/item.h"
#include "store/items/store_container.h"

#include <algorithm>
#include <array>
#include <filesystem>

namespace bg {

namespace {

constexpr const char* WHITE_DICE = "white_dice";
constexpr const char* RED_DICE = "red_dice";

bool isStandard(const Clip& art) {
  // Folder and extension are cut off, so only the bare symbol name counts.
  const std::string name = std::filesystem::path(std::string(art.symbolName())).stem();
  return name == WHITE_DICE || name == RED_DICE;
}

/// The uses left of the bigger and of the smaller die, 0 to 2 each.
std::array<std::int32_t, 2> usesLeft(const CurrMove& move) {
  if (move.dices.isDouble()) {
    // The bigger die's ring empties first: 4 moves left give {2, 2}, 3 give {1, 2}, 2 give {0, 2}
    // and 1 gives {0, 1}.
    const std::int32_t left = move.getDoubleRemain();
    return {std::max(left - 2, 0), std::min(left, 2)};
  }
  if (move.mustUseBothDice) return {move.getDiceRemain(1), move.getDiceRemain(2)};
  // Only one die is to be played here, so the other one shows no use.
  return {move.mustUseBigDice ? 1 : 0, move.mustUseBigDice ? 0 : 1};
}

void playRollSound(const Clip& art) {
  if (art.label() == "lightning")
    return SoundManager::instance()->playSoundSfx("lightning_dice_01");
  const auto& sounds = Sounds::rollSounds();
  // Without this, a location with no roll sounds would ask for a random pick out of none.
  if (sounds.empty()) return;
  const std::int32_t pick =
      World::current().random().below(static_cast<std::int32_t>(sounds.size()));
  SoundManager::instance()->playSoundSfx(sounds[static_cast<std::size_t>(pick)]);
}

}  // namespace

Ref<Clip> DiceGraphics::standardArt(bool isWhite) {
  return Art::create(isWhite ? WHITE_DICE : RED_DICE);
}

DiceGraphics::DiceGraphics() : ring1_(Art::create("ring")), ring2_(Art::create("ring")) {
  ring1_->moveTo(72, 20);
  ring2_->moveTo(164, 40);
  const Ref<Clip> hitArea = Art::create("dice_hit_area");
  hitArea->setX(46);
  hitArea->setVisible(false);
  // The rings must be added first: `setAsset` puts the art at index 2, directly above them.
  for (const Ref<Clip>& child : {ring1_, ring2_, hitArea}) add(child);
  setHitArea(hitArea);
  setChildrenEnabled(false);
  setTakesPointer(true);
  listen(PointerEvent::CLICK, {this, &DiceGraphics::clicked});
}

void DiceGraphics::setAsset(const Ref<Clip>& art) {
  constexpr std::size_t ABOVE_RINGS = 2;
  if (asset_) asset_->detach();
  asset_ = art;
  addAt(art, ABOVE_RINGS);
  isSpecial_ = !isStandard(*art);
  art->stopAt(TOTAL_FRAMES);
  // The pips are clips of their own, which have to be held still until `step` picks their frame.
  for (const char* dots : {"dots1", "dots2"}) art->child<Clip>(dots)->stop();
  ring1_->setVisible(false);
  ring2_->setVisible(false);
}

void DiceGraphics::roll(const Ref<const CurrMove>& currMove, const Callback<>& onRollComplete) {
  isDotsSet_ = false;
  currMove_ = currMove;
  onRollComplete_ = onRollComplete;
  setTakesPointer(false);
  playback_->play(asset_, {this, &DiceGraphics::step});
  playRollSound(*asset_);
}

void DiceGraphics::step() {
  // Tests for the frame or later, so the pips are set even if the playback passes over frame 23
  // itself. A roll of 6 and 4 stops `dots1` at 6 and `dots2` at 4.
  if (currMove_ && !isDotsSet_ && asset_->frame() >= DOTS_FRAME) {
    isDotsSet_ = true;
    asset_->child<Clip>("dots1")->stopAt(currMove_->dices.biggerDice);
    asset_->child<Clip>("dots2")->stopAt(currMove_->dices.smallerDice);
  }
  if (playback_->isPlaying()) return;
  setRings(currMove_);
  setTakesPointer(isSpecial_);
  // Comes last, so that the listener finds the rings and the pointer already settled.
  onRollComplete_();
}

void DiceGraphics::setRings(const Ref<const CurrMove>& currMove) {
  static constexpr std::array FRAMES{"none", "half", "full"};
  // The opponent's rings stay hidden, as `setAsset` left them.
  if (!isMine) return;
  const auto [bigger, smaller] = currMove ? usesLeft(*currMove) : std::array{0, 0};
  for (const auto& [ring, uses] : {std::pair{ring1_, bigger}, std::pair{ring2_, smaller}}) {
    // `at` throws for more than two uses, which `FRAMES` has no entry for.
    ring->stopAt(FRAMES.at(static_cast<std::size_t>(uses)));
    ring->setVisible(currMove != nullptr);
  }
}

void DiceGraphics::dispose() {
  stop();
  unlisten(PointerEvent::CLICK, {this, &DiceGraphics::clicked});
  removeAll();
}

void DiceGraphics::setTakesPointer(bool takes) {
  setPointerEnabled(takes);
  setHandCursor(takes);
}

void DiceGraphics::clicked() {
  if (isSpecial_) StoreContainer::INSTANCE()->openOn(ItemCategory::DICE);
}

}  // namespace bg
