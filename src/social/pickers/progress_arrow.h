#pragma once

#include "app/widgets/controls.h"
#include "runtime/data/value.h"

namespace bg {

/// Hands a batch of gifts or invitations to the hosting page, and shows its progress until the page
/// confirms it. The confirmation bubbles up from the clip as FreeGiftsPopupEvent::ON_BATCH_SENT.
class ProgressArrow final : public Object {
 public:
  /// `items` is the word for what is sent: "gifts" or "requests".
  ProgressArrow(const Ref<Container>& clip, const Ref<DisplayObject>& line, const Text& items);

  /// Sends the payload, with its list "to" cut to one batch.
  void sendData(Dict payload);

 private:
  void confirmed(const Value& names);
  void showProgress();

  Controls ui;
  const Ref<DisplayObject> line_;
  std::size_t sent_ = 0;
  std::size_t total_ = 0;
};

}  // namespace bg
