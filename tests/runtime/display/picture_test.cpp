/*
 * Draws small scenes and compares single pixels, or whole PNG files, with what the scene should
 * give. The stage tests cover blending, masks, partial redraws, oversized pictures and the reuse
 * of rasters, which are drawn once and then moved or stretched. Counted sources show when art is
 * really drawn. The Pixels tests work on bitmaps directly: channel copies, blur, and files that
 * are read back or refused. Colours are 0xRRGGBB when filling and 0xAARRGGBB when read from a
 * picture.
 */
#include "runtime/display/picture.h"

#include "runtime/display/drawing.h"
#include "runtime/display/pixels.h"
#include "runtime/display/render/renderer.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "runtime/formats/base64.h"
#include "tests/support/world_test.h"

namespace bg {
namespace {

class StagePicture : public WorldTest {
 protected:
  // The member initialiser of stage_ runs before this body, so the reference is already bound
  // here.
  StagePicture() { stage_.resize(200, 150); }

  static Ref<Container> box(const Rect& rect, std::uint32_t colour, double alpha = 1) {
    const auto made = make<Container>();
    made->drawing()->fill(colour, alpha).rect(rect);
    return made;
  }
  /// The same stage, drawn from nothing.
  Ref<Pixels> wholePicture() {
    // A change of size discards what was drawn before. Going to 201 and back is needed because the
    // size has to differ for that to happen.
    stage_.resize(201, 150);
    stage_.resize(200, 150);
    return stage_.picture();
  }

  Stage& stage_ = world().stage();
};

TEST_F(StagePicture, ShowsPlacesOrderFadingAndMasks) {
  stage_.add(box({0, 0, 200, 150}, 0xFFFFFF));
  const auto faded = box({0, 0, 50, 50}, 0xFF0000);
  faded->setAlpha(0.5);
  // The place is rounded to whole pixels: column 10 is fully covered and 9 not at all.
  // Half-transparent red over white leaves blue near 0x80; with a column only 60% covered it would
  // be about 0xB3.
  faded->moveTo(10.4, 10);
  stage_.add(faded);
  const auto masked = box({0, 0, 50, 50}, 0x0000FF);
  // The mask is black, yet blue shows through it: its shape counts, not its colour.
  const auto mask = box({100, 100, 10, 10}, 0);
  stage_.add(mask);
  stage_.add(masked);
  masked->moveTo(80, 80);
  masked->setMask(mask);
  const Ref<Pixels> picture = stage_.picture();
  EXPECT_EQ(picture->at(9, 20), 0xFFFFFFFF);
  EXPECT_EQ(picture->at(10, 20) & 0xFFFF0000, 0xFFFF0000);
  EXPECT_NEAR(picture->at(10, 20) & 0xFF, 0x80, 2);
  EXPECT_EQ(picture->at(105, 105), 0xFF0000FF);
  // This point lies inside the masked square, which covers 80 to 130, but outside the mask at 100
  // to 110, so the white background remains.
  EXPECT_EQ(picture->at(95, 95), 0xFFFFFFFF);
}

TEST_F(StagePicture, OfOneObjectLeavesTheOthersOutAndTheScreenIntact) {
  const auto layer = make<Container>();
  layer->moveTo(100, 50);
  layer->setScale(2);
  const auto red = box({0, 0, 10, 10}, 0xFF0000);
  layer->add(red);
  stage_.add(layer);
  stage_.add(box({0, 0, 200, 150}, 0x0000FF));
  // The second pass repeats the check after picture() has drawn a frame, when kept rasters can be
  // used instead of fresh drawing.
  for (const char* when : {"before the first frame", "from the rasters"}) {
    const Ref<Pixels> alone = stage_.pictureOf(*red);
    EXPECT_EQ(alone->bounds(), (Rect{0, 0, 200, 150})) << when;
    // Scaled by 2 and moved to (100, 50), the square ends before x = 120 and y = 70, so (119, 69)
    // is its last pixel. The blue box above it must not appear.
    EXPECT_EQ(alone->at(119, 69), 0xFFFF0000) << when;
    EXPECT_EQ(alone->at(120, 69) & 0xFFFFFF, 0u) << when;
    EXPECT_EQ(stage_.picture()->at(5, 5), 0xFF0000FF) << when;
  }
}

TEST_F(StagePicture, ThrowsWhenThePictureCannotBeSaved) {
  // On Linux this device can be opened, but writing to it fails as if the disk were full, so the
  // error has to be noticed while writing or closing.
  EXPECT_THROW(stage_.save("/dev/full"), Error);
}

// Only the part that has changed is drawn, whatever has changed.
TEST_F(StagePicture, PartialRedrawEqualsAFullOne) {
  Random& random = world().random();
  stage_.add(box({0, 0, 200, 150}, 0x205030));
  const auto mask = box({50, 30, 80, 80}, 0);
  const auto layer = make<Container>();
  stage_.add(layer);
  stage_.add(mask);
  const auto clock = make<TextField>("0", TextFormat{.size = 20, .colour = 0xFFFFFF});
  layer->add(clock);
  // The boxes are centred on their own origin, so they turn and scale about their middle. Being
  // translucent, they also reveal a wrong order or an area painted twice.
  for (int i = 0; i < 12; ++i) layer->add(box({-9, -9, 18, 18}, 0x111111U * (i + 3), 0.7));
  for (int step = 0; step < 60; ++step) {
    // The layer has 13 children, the text field and twelve boxes, and toTop() keeps changing which
    // index means which.
    const Ref<DisplayObject> object = layer->at(random.below(13));
    switch (random.below(7)) {
      case 0:
        object->toTop();
        break;
      case 1:
        object->setVisible(!object->visible());
        break;
      case 2:
        object->setRotation(random.below(360));
        break;
      case 3:
        object->setScale(0.5 + random.next());
        break;
      case 4:
        // One mask is shared by several objects at a time, and it stands outside the layer.
        object->setMask(object->mask() ? nullptr : mask);
        break;
      case 5:
        clock->setText(std::to_string(step));
        break;
      default:
        // Places run from -10 to 209 across and -10 to 159 down, so objects also cross the edges
        // of the stage.
        object->moveTo(random.below(220) - 10, random.below(170) - 10);
    }
    // Must be taken before wholePicture(), which throws away the very state that the partial
    // redraw builds on.
    const Bytes now = stage_.picture()->toPng();
    ASSERT_EQ(now.items(), wholePicture()->toPng().items()) << "after step " << step;
  }
}

// Of a large picture, only what lies on the stage is drawn at first.
TEST_F(StagePicture, ALargeBackgroundCanMove) {
  const auto background = make<Container>();
  background->drawing()->fill(0xFF0000).rect({0, 0, 1000, 1000});
  background->drawing()->fill(0x0000FF).rect({1000, 0, 1000, 1000});
  stage_.add(background);
  EXPECT_EQ(stage_.picture()->at(199, 149), 0xFFFF0000);
  background->setX(-900);
  // Stage column 100 now shows background column 1000, where blue begins. That part was off the
  // stage in the first picture and has to be drawn now.
  EXPECT_EQ(stage_.picture()->at(99, 0), 0xFFFF0000);
  EXPECT_EQ(stage_.picture()->at(100, 149), 0xFF0000FF);
  background->moveTo(0, 0);
  background->setScale(0.1);
  // At a tenth of its size the background covers 200 by 100, with the colours meeting at x = 100.
  // Row 110 lies below it and shows the stage's black.
  EXPECT_EQ(stage_.picture()->at(90, 90), 0xFFFF0000);
  EXPECT_EQ(stage_.picture()->at(190, 90), 0xFF0000FF);
  EXPECT_EQ(stage_.picture()->at(100, 110), 0xFF000000);
}

// No texture is larger than 4096 pixels, and some GPUs take only smaller ones.
TEST_F(StagePicture, PicturesLargerThanATextureStayInPlaceAndSharp) {
  const auto strip = make<Container>();
  strip->drawing()->fill(0xFF0000).rect({0, 0, 9000, 20}).fill(0x0000FF).rect({1100, 0, 1, 20});
  // Carries on with the blue fill set last, from 1150 to the end at 9000. With the strip at -1000,
  // the thin line falls on stage column 100 and this part starts at 150.
  strip->drawing()->rect({1150, 0, 7850, 20});
  strip->setX(-1000);
  stage_.add(strip);
  {
    const Screen wide({7000, 20}, nullptr);  // even what lies on it is too large
    // The visible part is 7000 wide, so it must be drawn smaller to fit into 4096 and stretched
    // when shown.
    const auto raster = Rasters(wide.renderer()).draw(*strip->source(), {}, {{1000, 0, 7000, 20}});
    EXPECT_LE(raster->box.width, 4096);
    const Ref<Pixels> shrunk = Renderer(stage_, wide).pictureOf(*strip);
    // Checked five pixels to either side of the edge at 150, because a shrunken raster blurs it.
    // The thin line at 100 may be lost at this size and is not checked.
    EXPECT_EQ(shrunk->at(145, 10), 0xFFFF0000);
    EXPECT_EQ(shrunk->at(155, 10), 0xFF0000FF);
  }
  // On the 200-pixel stage the visible part fits a texture at full size, so even the line one
  // pixel wide has to be exact.
  const Ref<Pixels> sharp = stage_.picture();
  EXPECT_EQ(sharp->at(99, 10), 0xFFFF0000);
  EXPECT_EQ(sharp->at(100, 10), 0xFF0000FF);
  EXPECT_EQ(sharp->at(101, 10), 0xFFFF0000);
}

// White on white stays white, also while it is stretched and turned: no dark rings at its edges.
TEST_F(StagePicture, HasNoRingsAroundSoftEdges) {
  stage_.add(box({0, 0, 200, 150}, 0xFFFFFF));
  const auto disc = make<Container>();
  disc->drawing()->fill(0xFFFFFF, 0.8).circle({0, 0}, 20);
  disc->moveTo(100, 75);
  stage_.add(disc);
  Renderer renderer(stage_, Screen({200, 150}, nullptr));
  for (int step = 0; step < 4; ++step) {
    disc->setScale(1 + 0.1 * step);
    disc->setRotation(10 * step);
    renderer.draw();
    // The first step draws the disc afresh. Later steps only stretch and turn that raster, and
    // rough() tells so.
    EXPECT_EQ(renderer.rough(), step > 0);
    const Ref<Pixels> picture = renderer.picture();
    // At its largest scale, 1.3, the disc reaches from 74 to 126, so this row crosses both soft
    // edges in every step. Transparent pixels mixed in as black would darken them below 0xF8.
    for (std::int32_t x = 60; x < 140; ++x) {
      ASSERT_GE(picture->at(x, 75) & 0xFF, 0xF8U) << "at " << x << " in step " << step;
    }
  }
}

/// Counts how often it is drawn.
class Counted : public PictureSource {
 public:
  Rect bounds() const override { return {0, 0, 100, 100}; }
  void draw(Canvas& canvas) const override {
    ++drawn;
    make<Drawing>()->fill(0xFF0000).roundRect(bounds(), 10).draw(canvas);
  }
  // Mutable because draw() is const, and the count has to change there.
  mutable int drawn = 0;
};

TEST(PictureMemory, KeepsWhatWasDrawnUntilItsBoundIsReached) {
  HandClock clock;
  // Room for exactly two pictures of 100 by 100 at four bytes a pixel. This test builds its own
  // world because the bound is set on construction; the clock is declared first so that it
  // outlives it.
  World world({.clock = clock, .pictureMemory = 2 * 100 * 100 * 4});
  const World::Entered inside(world);
  const std::vector<Ref<Counted>> sources{make<Counted>(), make<Counted>(), make<Counted>()};
  const auto show = [&](std::size_t source) {
    world.stage().removeAll();
    // Five pictures of one source share a single raster, so showing them raises the count by one
    // at most.
    for (int i = 0; i < 5; ++i) world.stage().add(make<Picture>(sources[source]));
    world.stage().picture();
    return sources[source]->drawn;
  };
  EXPECT_EQ(show(0), 1);
  EXPECT_EQ(show(1), 1);
  EXPECT_EQ(show(0), 1);
  // The third source exceeds the bound and pushes out source 1, since source 0 was shown more
  // recently. That is why 0 stays at one drawing below and 1 needs a second.
  EXPECT_EQ(show(2), 1);
  EXPECT_EQ(show(0), 1);
  EXPECT_EQ(show(1), 2);  // was not used for the longest time
}

TEST_F(StagePicture, DoesNotDrawArtToHitAContainerWithAnArea) {
  const auto art = make<Counted>();
  const auto board = make<Container>();
  board->add(make<Picture>(art));
  board->setArea(art->bounds());
  stage_.add(board);
  // The area answers the hit test for the whole container, so the board is found rather than the
  // picture in it, and the art need not be drawn.
  EXPECT_EQ(stage_.objectAt({50, 50}), board);
  EXPECT_EQ(art->drawn, 0);
}

class PixelsTest : public WorldTest {};

TEST_F(PixelsTest, CutsADiscIntoAnOverlay) {
  const auto disc = make<Drawing>();
  // Red is full in the corners and zero inside the disc, which turns into the overlay's opacity:
  // the disc becomes a hole.
  disc->fill(0xFF0000).rect({0, 0, 20, 20}).fill(0).circle({10, 10}, 10);
  const auto square = make<Pixels>(20, 20);
  square->draw(*make<Picture>(disc));
  const auto overlay = make<Pixels>(50, 50, 0xFF000000);
  // The overlay ends at column 50, so only the left ten columns of the square fit and the rest is
  // cut off. Overlay pixel (49, 20) takes square pixel (9, 10), inside the disc.
  overlay->copyChannel(*square, square->bounds(), {40, 10}, Pixels::Channel::Red,
                       Pixels::Channel::Alpha);
  EXPECT_EQ(overlay->at(49, 20), 0U);
  EXPECT_EQ(overlay->at(40, 10), 0xFF000000);
  EXPECT_EQ(overlay->at(20, 20), 0xFF000000);
}

TEST_F(PixelsTest, SurvivesFilesAndRefusesBadOnes) {
  const auto pixels = make<Pixels>(3, 2, 0x80FF8000);
  pixels->set(2, 1, 0xFF0000FF);
  const Bytes png = pixels->toPng();
  const Ref<Pixels> back = Pixels::read(png, "a.png");
  EXPECT_EQ(back->at(0, 0), pixels->at(0, 0));
  EXPECT_EQ(back->at(2, 1), 0xFF0000FF);
  // JPEG has no alpha and loses detail, so only the size is compared.
  EXPECT_EQ(Pixels::read(pixels->toJpeg(), "a.jpg")->width(), 3);

  const Bytes gif{'G', 'I', 'F', '8', '9', 'a', 1, 0, 1, 0, 0x80, 0, 0, 0xFF, 0, 0, 0,  0,
                  0,   ',', 0,   0,   0,   0,   1, 0, 1, 0, 0,    2, 2, 0x44, 1, 0, ';'};
  EXPECT_EQ(Pixels::read(gif, "a.gif")->at(0, 0), 0xFFFF0000);

  const Ref<Pixels> grey =
      Pixels::read(base64Bytes("iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAAAAADRSSBWAAAAAnRSTlMAQABP"
                               "jKgAAAALSURBVHicY3BoAAABAwDB1CHg+gAAAABJRU5ErkJggg=="),
                   "grey.png");
  EXPECT_EQ(grey->at(0, 0), 0u) << "the transparent shade";
  EXPECT_EQ(grey->at(1, 0), 0xFF808080);

  // Drops the given number of bytes from the end, as in a file that was not written completely.
  const auto cut = [](const Bytes& file, std::ptrdiff_t lost) {
    return Bytes(std::vector<std::uint8_t>(file.begin(), file.end() - lost));
  };
  const Bytes endsInAChunk =
      base64Bytes("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAAAHRFWHQ=");
  std::vector<std::uint8_t> huge = png.items();
  // Byte 16 of a PNG is the highest of its width, so the header now claims 0x7F000003 pixels
  // instead of 3. Reading must refuse this, not try to make room for it.
  huge[16] = 0x7F;
  std::vector<std::uint8_t> largerThanItsScreen = gif.items();
  largerThanItsScreen[25] = 0x7F;
  std::vector<std::uint8_t> endless = pixels->toJpeg().items();
  // Puts 200 further start-of-scan markers before the closing two-byte marker, so the reader has
  // to give up on a file that keeps announcing more scans.
  for (int pass = 0; pass < 200; ++pass) endless.insert(endless.end() - 2, {0xFF, 0xDA});
  for (const Bytes& bad : {cut(png, 20), cut(pixels->toJpeg(), 4), cut(gif, 2), endsInAChunk,
                           Bytes(huge), Bytes(largerThanItsScreen), Bytes(endless),
                           make<Pixels>(4097, 1)->toPng(), Bytes::make()}) {
    try {
      Pixels::read(bad, "bad.png");
      ADD_FAILURE() << "was read";
    } catch (const Error& error) {
      // The message has to name the file, so that a player's report or a log tells which one is
      // broken.
      EXPECT_NE(error.message().find("bad.png"), std::string::npos);
    }
  }
}

TEST_F(PixelsTest, BlurSpreadsAndKeepsTheSum) {
  const auto pixels = make<Pixels>(9, 9);
  pixels->set(4, 4, 0xFFFFFFFF);
  pixels->blur(0, 4);
  // A size of 4 reaches two pixels each way, five in all, and 255 / 5 = 51. Rows 2 to 6 share the
  // value; row 7 and the neighbouring column get nothing, as the blur across is 0.
  EXPECT_EQ(pixels->at(4, 2) >> 24, 51U);
  EXPECT_EQ(pixels->at(4, 6) >> 24, 51U);
  EXPECT_EQ(pixels->at(4, 7) >> 24, 0U);
  EXPECT_EQ(pixels->at(3, 4) >> 24, 0U);
}

}  // namespace
}  // namespace bg
