/*
 * Checks the widgets that show pictures from the web, and the badge that shows a count. WebFiles
 * serves one picture and records what is asked for, and winding the clock lets the loads finish.
 * The tests compare what is shown before and after that moment, also when the widget was disposed
 * in between.
 */
#include "app/edition/globals.h"
#include "app/widgets/avatar.h"
#include "app/widgets/counter.h"
#include "app/widgets/image.h"
#include "runtime/art/art.h"
#include "runtime/display/pixels.h"
#include "tests/support/web_files.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class Pictures : public WorldTest {
 protected:
  // The picture is narrow and high, so a widget that keeps its proportions by mistake does not
  // fill a square.
  Pictures() { web_->files["/face.png"] = make<Pixels>(30, 90)->toPng(); }

  const Ref<WebFiles> web_ = make<WebFiles>();
};

TEST_F(Pictures, OfPlayersFillTheirFrame) {
  const Ref<Clip> art = Art::create("avatar_64");
  const auto holder = art->child<Container>("place_holder");
  const auto avatar = make<Avatar>(art, 64, 64);
  // What the holder shows before any load. A loaded picture has to replace it and not lie on top
  // of it.
  const Ref<DisplayObject> guest = holder->at(0);
  EXPECT_EQ(guest->bounds(), (Rect{-32, -32, 64, 64}));

  avatar->load(web_->url("/face.png"));
  clock().wind(1000);
  EXPECT_EQ(holder->size(), 1u);
  EXPECT_NE(holder->at(0), guest);
  EXPECT_EQ(holder->at(0)->bounds(), (Rect{-32, -32, 64, 64}));
  EXPECT_FALSE(art->child("default_avatar")->visible());

  const Ref<DisplayObject> face = holder->at(0);
  // This file is not served. The face of the previous player must not stay, so something else
  // takes its place.
  avatar->load(web_->url("/nobody.png"));
  clock().wind(1000);
  EXPECT_NE(holder->at(0), face);

  const std::size_t asked = web_->asked.size();
  // There is no player id between the two slashes, so no request may be made.
  avatar->load(Globals->FB_GRAPH_API_URL + "//picture?width=64");
  clock().wind(1000);
  EXPECT_EQ(web_->asked.size(), asked);
}

TEST_F(Pictures, AreIgnoredAfterDispose) {
  const Ref<Clip> art = Art::create("avatar_64");
  const auto avatar = make<Avatar>(art, 64, 64, web_->url("/face.png"));
  // Disposed before the clock moves, while the picture is still on its way. The second call must
  // do no harm.
  avatar->dispose();
  avatar->dispose();
  const auto image = make<Image>(web_->url("/face.png"));
  image->dispose();
  clock().wind(1000);
  EXPECT_EQ(art->child<Container>("place_holder")->size(), 0u);
  EXPECT_TRUE(art->child("default_avatar")->visible());
  EXPECT_EQ(image->size(), 0u);
}

TEST_F(Pictures, TakeTheSizeThatTheyAreGivenOrTheirOwn) {
  int loaded = 0;
  const auto count = make<Container>();
  // The width is known as 32 before the file arrives, so layout need not wait. With center set,
  // the content later starts at -16, half of 32 to the left and above.
  const Image::Options options{
      .onLoad = {count, [&] { ++loaded; }}, .center = true, .width = 32, .height = 32};
  const auto icon = make<Image>(web_->url("/face.png"), options);
  EXPECT_EQ(icon->width(), 32);
  const auto picture = make<Image>(web_->url("/face.png"));
  clock().wind(1000);
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(icon->content()->bounds(), (Rect{-16, -16, 32, 32}));
  // Without options the picture takes its own 30 x 90, and can still be resized afterwards.
  EXPECT_TRUE(picture->width() == 30 && picture->height() == 90);
  picture->setWidth(60);
  EXPECT_EQ(picture->content()->width(), 60);
}

TEST_F(Pictures, CountOnABadge) {
  const Ref<Clip> art = Art::create("badge");
  const auto counter = make<Counter>(art);
  EXPECT_FALSE(counter->visible());
  // One digit needs a background of 11 and two digits need 16. The 123 is expected at 16 too, so
  // the badge does not grow any further.
  for (const auto& [count, width] : {std::pair(9, 11.0), {10, 16.0}, {123, 16.0}}) {
    counter->setCount(count);
    EXPECT_TRUE(counter->visible());
    EXPECT_EQ(art->child("bck")->width(), width) << count;
  }
}

}  // namespace
}  // namespace bg
