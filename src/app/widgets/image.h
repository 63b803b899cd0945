#pragma once

#include "app/i_disposable.h"
#include "app/loaders/x_loader.h"
#include "runtime/core/callback.h"
#include "runtime/display/container.h"

#include <optional>

namespace bg {

/// A picture loaded from an address. It stays empty if the load fails.
///
///     icon_ = make<Image>(item.iconUrl, Image::Options{.center = true, .width = 32, .height =
///     32});
class Image final : public Container, public IDisposable {
 public:
  /// Options that are not set keep their previous values.
  struct Options {
    Callback<Image&> onLoad;
    std::optional<bool> center;   ///< around 0,0
    std::optional<double> width;  ///< 0 or unset: the picture's own size
    std::optional<double> height;
  };
  explicit Image(const Text& url = {}, const Options& options = {});

  /// Does nothing without an address.
  void load(const Text& url, const Options& options = {});
  const Ref<DisplayObject>& content() const { return content_; }
  const Text& url() const { return url_; }

  void setWidth(double width) override;
  void setHeight(double height) override;
  void setSmoothing(bool smoothing);

  void dispose() override;

 private:
  void loaded();
  void fit();

  Ref<XLoader> loader_ = make<XLoader>();  // null once it was disposed
  Text url_;
  Callback<Image&> onLoad_;
  bool center_ = false;
  double width_ = 0;
  double height_ = 0;
  bool smoothing_ = true;
  Ref<DisplayObject> content_;
};

}  // namespace bg
