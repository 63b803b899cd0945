#pragma once

#include "app/debug/test_panel.h"

#include <vector>

namespace bg {

/// The developer panel: switches and buttons in their order of registration, in pages of two
/// columns.
class PagedTestPanel final : public TestPanel {
 public:
  PagedTestPanel();

  void addTest(const Ref<TestInfo>& info) override;
  void addButton(const Ref<Button>& btn) override;
  void render() override;

 private:
  Ref<Container> addPageButton(const Text& label, double x, int step);

  const Ref<Container> layer_ = make<Container>();
  Ref<Container> back_;
  Ref<Container> forward_;
  std::vector<Ref<DisplayObject>> entries_;
  int page_ = 0;
};

}  // namespace bg
