#pragma once

#include "runtime/display/clip.h"
#include "store/items/item.h"

#include <cstdint>

namespace bg {

struct ErrorEvent;
class XLoader;

/// Loads and shows one player's item of one category in a match. Dice and cups use this class as it
/// is, because the board takes over their clips.
class VirtualItem : public Container {
 public:
  /// Gets the view, and whether the item has loaded.
  using OnLoad = Callback<VirtualItem&, bool>;

  VirtualItem(const char* category, bool isOwn);
  ~VirtualItem() override;

  const bool isMine;

  /// Replaces a running load, whose callback is then not called. An id that is no catalogue item of
  /// the view's category fails at once.
  virtual void load(std::int32_t itemId, const OnLoad& onLoadHandler = {});
  /// Forgets the item and cancels its load; the clip stays wherever it is.
  virtual void remove();
  /// The same, and takes the clip off the view.
  void removeWithContent();

  /// Item::NONE while the view is empty.
  std::int32_t id() const { return item_ ? item_->id : Item::NONE; }
  const Ref<Item>& getItem() const { return item_; }
  const Ref<Clip>& getContent() const { return content_; }

 protected:
  /// Starts the clip, which has just been added.
  virtual void onSuccess();
  virtual void onFail(const Text& reason);
  virtual void playSound();
  /// Takes the clip off the view, unless the board has taken it.
  void removeContent();

 private:
  void loaded();
  void loadFailed(const ErrorEvent& error);
  void clicked();

  const char* const category_;
  const Ref<XLoader> loader_;
  Ref<Item> item_;
  Ref<Clip> content_;
  OnLoad onLoadHandler_;
};

using DiceItem = VirtualItem;
using Cup = VirtualItem;

}  // namespace bg
