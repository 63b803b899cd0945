/*
 * Checks how drawings are found by name, built into clips, placed inside each other and read again
 * after a change. ArtTest writes small drawings to a temporary folder and points Art to it, while
 * GameArtTest leaves the folder alone and goes through the drawings there for both devices.
 */
#include "runtime/art/art.h"

#include "runtime/display/text/text_field.h"
#include "runtime/storage/folder.h"
#include "tests/support/temp_folder.h"
#include "tests/support/world_test.h"

#include <string>

namespace bg {
namespace {

class ArtTest : public WorldTest {
 protected:
  ArtTest() { Art::setFolder(folder_.path); }

  void write(const std::string& name, const std::string& content) {
    // Each drawing is 40 by 20 with its origin 10 from the left and the top; the places expected
    // below follow from this.
    DiskFolder(folder_.path)
        .write(name, bytesOf("<svg viewBox='-10 -10 40 20'>" + content + "</svg>"));
  }

 private:
  const TempFolder folder_;
};

TEST_F(ArtTest, PrefersTheDrawingsOfTheDevice) {
  write("a.svg", "");
  write("phone/b.svg", "<g data-name='small'/>");
  write("tablet/b.svg", "<g data-name='large'/>");
  write("tablet/c.svg", "");
  // The phone's drawings are used until a device is set, so "c" is not listed yet, and "b" appears
  // once.
  EXPECT_EQ(Art::names(), (std::vector<Text>{"a", "b"}));
  EXPECT_TRUE(Art::create("b")->child("small"));
  Art::setDevice("tablet");
  EXPECT_EQ(Art::names(), (std::vector<Text>{"a", "b", "c"}));
  EXPECT_TRUE(Art::create("b")->child("large"));
  EXPECT_THROW(Art::create("d"), Error);
}

TEST_F(ArtTest, FitsOtherDrawingsIntoTheirBox) {
  write("Grün 1.svg", "<text data-name='label'>Label</text>");
  write("phone/popup.svg", R"(
      <image data-name='yes' data-text='Yes' xlink:href='../Gr%C3%BCn%201.svg'
        x='100' width='80' height='60'/>
      <image data-name='no' xlink:href='../Gr%C3%BCn%201.svg' preserveAspectRatio='none'
        width='80' height='60'/>)");
  const Ref<Clip> popup = Art::create("popup");
  const auto yes = popup->child<Clip>("yes");
  // 40 by 20 fits into 80 by 60 at twice its size and is 40 high, which leaves 10 above it. The
  // origin is thus at 100 + 20 and 10 + 20. Without the fixed ratio the scales are 2 and 3, so it
  // is at 20 and 30.
  EXPECT_EQ(yes->place(), (Point{120, 30}));
  EXPECT_EQ(yes->scaleY(), 2);
  EXPECT_EQ(yes->child<TextField>("label")->text(), "Yes");
  const auto no = popup->child<Clip>("no");
  EXPECT_EQ(no->place(), (Point{20, 30}));
  EXPECT_EQ(no->scaleY(), 3);
  EXPECT_EQ(no->child<TextField>("label")->text(), "Label");
}

TEST_F(ArtTest, ReadsAgainWhatHasChanged) {
  write("part.svg", "<g");
  write("whole.svg", "<image data-name='part' xlink:href='part.svg'/>");
  EXPECT_THROW(Art::create("whole"), Error);
  // A failed drawing does not count as changed. Only the new content of the part makes refresh()
  // return true, and the drawing that contains it is then built anew.
  EXPECT_FALSE(Art::refresh());
  write("part.svg", "<g data-name='new'/>");
  EXPECT_TRUE(Art::refresh());
  EXPECT_TRUE(Art::create("whole")->child<Clip>("part")->child("new"));
  EXPECT_FALSE(Art::refresh());

  // Now the two drawings contain each other, which must end in an error and not in endless
  // reading.
  write("part.svg", "<image xlink:href='whole.svg'/>");
  EXPECT_TRUE(Art::refresh());
  EXPECT_THROW(Art::create("whole"), Error);
}

class GameArtTest : public WorldTest {};

TEST_F(GameArtTest, IsAllFitToBeShown) {
  for (const char* device : {"phone", "tablet"}) {
    Art::setDevice(device);
    for (const Text& name : Art::names()) {
      try {
        // Errors are caught for each drawing, so one run names all the broken ones.
        Art::create(name)->contentBounds();
      } catch (const Error& error) {
        ADD_FAILURE() << error.message();
      }
    }
  }
}

}  // namespace
}  // namespace bg
