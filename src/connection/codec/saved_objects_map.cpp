/*
 * Keeps the texts that both ends know by number. write counts the uses of a text and numbers it at
 * the third, read stores the numbers that the peer gives, and translate looks them up. The numbers
 * of both ends share one table, so a text numbered by either end can be sent as a number. Changes
 * made by write are noted in draft_ until a Draft keeps or undoes them.
 */
#include "connection/codec/saved_objects_map.h"

#include "framework/errors/assertions.h"
#include "framework/errors/my_error_handler.h"
#include "framework/logs/logger.h"
#include "framework/texts.h"

namespace bg {

namespace {

constexpr std::int32_t IDS = SavedObjectsMap::MAX_READ_ID - SavedObjectsMap::START_ID;
/// The approximate overhead of an entry, beside its text.
constexpr std::size_t ENTRY_BYTES = 200;

const PerWorld<Logger> saved{"SavedStrings", 20};
const PerWorld<Logger> savedObjectsErrors{"SavedObjectsMap-ERRORS", 5};

bool isLongEnough(const Text& s) {
  constexpr std::size_t MIN = SavedObjectsMap::MIN_STRING_LEN_TO_SAVE;
  constexpr std::size_t MOST_BYTES_OF_A_UNIT = 3;
  // A unit takes at most 3 bytes, so 15 bytes hold at least 5 units, while fewer than 5 bytes
  // can't. The units are counted only in between.
  return s.size() >= MIN * MOST_BYTES_OF_A_UNIT || (s.size() >= MIN && unitCount(s) >= MIN);
}

}  // namespace

SavedObjectsMap::SavedObjectsMap(End end) : end_(end) {}

void SavedObjectsMap::clear() {
  saved_ = 0;
  didWarn_ = false;
  texts_.clear();
  bytes_ = 0;
  uses_.clear();
  // The changes point into uses_, so they must not outlast its entries.
  draft_.clear();
}

std::optional<SavedObjectsMap::Answer> SavedObjectsMap::write(const Text& s) {
  if (!isLongEnough(s)) return std::nullopt;
  const bool isFull = saved_ == IDS;
  // A full map is only searched, so new texts no longer make it grow.
  const auto known = isFull ? uses_.find(s) : uses_.try_emplace(s).first;
  if (known != uses_.end() && known->second.id) return Answer{true, *known->second.id};
  if (isFull) {
    if (!std::exchange(didWarn_, true)) warnFull();
    return std::nullopt;
  }
  Use& use = known->second;
  const bool getsId = ++use.count >= SHOULD_SAVE_COUNT;
  draft_.push_back({&use, getsId});
  if (!getsId) return std::nullopt;
  // The client's end gives 50, 51 and so on up to 69, the server's -171 down to -190.
  const std::int32_t id = end_ == End::Client ? START_ID + saved_ : MIN_WRITE_ID + IDS - 1 - saved_;
  ++saved_;
  save(s, id);
  return Answer{false, id};
}

void SavedObjectsMap::read(const Text& s, std::int32_t id) {
  if (id == MIN_WRITE_ID) warnFull();
  // Drops the old entry of a reused number, so that bytes_ doesn't count both.
  forget(id);
  save(s, id);
  if (bytes_ > MAX_BYTES) throw Error("Too many texts were saved");
}

const Text& SavedObjectsMap::translate(std::int32_t id) const {
  const auto found = texts_.find(id);
  if (found == texts_.end()) {
    ErrorLog::log("Illegal id=", id, " id2save=", toString());
    StaticFunctions::throwError("SavdObjectsMap/translate illegal id");
  }
  return found->second;
}

void SavedObjectsMap::save(const Text& s, std::int32_t id) {
  texts_[id] = s;
  bytes_ += s.size() + ENTRY_BYTES;
  uses_[s].id = id;
  saved->info("#str=", s.size(), " id=", id);
}

void SavedObjectsMap::forget(std::int32_t id) {
  const auto found = texts_.find(id);
  if (found == texts_.end()) return;
  const auto use = uses_.find(found->second);
  // If both ends have numbered the text, its use holds the later number and has to keep it when
  // the older one goes.
  if (use != uses_.end() && use->second.id == id) {
    use->second.id.reset();
    if (use->second.count == 0) uses_.erase(use);
  }
  bytes_ -= found->second.size() + ENTRY_BYTES;
  texts_.erase(found);
}

void SavedObjectsMap::undo() {
  for (; !draft_.empty(); draft_.pop_back()) {
    const Change& change = draft_.back();
    --change.use->count;
    if (!change.gotId) continue;
    forget(*change.use->id);
    --saved_;
  }
}

void SavedObjectsMap::warnFull() const {
  savedObjectsErrors->warn("SAVED MAX NUMBER OF STRINGS", toString());
}

Text SavedObjectsMap::toString() const {
  std::vector<Text> entries;
  for (const auto& [id, text] : texts_) {
    entries.push_back(std::to_string(text.size()) + " bytes->" + std::to_string(id));
  }
  return "SavedObjectsMap: " + StaticFunctions::join(entries, ",");
}

SavedObjectsMap::Draft::~Draft() {
  if (map_) map_->undo();
}

void SavedObjectsMap::Draft::keep() {
  if (map_) map_->draft_.clear();
}

}  // namespace bg
