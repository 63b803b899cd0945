/*
 * Checks how a single SVG drawing becomes a clip: which elements turn into children, how texts and
 * frames are read, what is drawn, and which files are refused. Most tests pass a piece of SVG to
 * read(), create a clip from the symbol and look at its children by name. Others draw the clip
 * into Pixels or show it on the stage of the test's world and compare colours. The last test goes
 * through a table of bad drawings and the words expected in their errors.
 */
#include "runtime/art/art_file.h"
#include "runtime/art/art_symbol.h"
#include "runtime/display/pixels.h"
#include "runtime/display/stage.h"
#include "runtime/display/text/text_field.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>
#include <librsvg/rsvg.h>

#include <string>

namespace bg {
namespace {

using ::testing::HasSubstr;

// The view box puts the origin in the middle of a 100 by 100 drawing. The name given here must
// turn up in error messages, which the last test checks.
Ref<ArtSymbol> read(const std::string& content, const std::string& attributes = "") {
  return ArtSymbol::read(
      bytesOf("<svg viewBox='-50 -50 100 100' " + attributes + ">" + content + "</svg>"),
      "test.vxf");
}

class SymbolTest : public WorldTest {};

TEST_F(SymbolTest, MakesTheChildrenThatAreNamed) {
  const Ref<Clip> clip = read(R"(
      <rect width='9' height='9'/><circle r='3'/>
      <g data-name='box' transform='translate(10 -5) rotate(30) scale(-2 2)' opacity='0.5'>
        <rect data-name='face' width='4' height='2'/>
      </g>
      <g transform='translate(3)'>
        <g><path data-name='line' transform='scale(2)' d='M0 0h5v5z'/></g>
      </g>
      <rect width='9' height='9'/>)")
                             ->create();
  ASSERT_EQ(clip->size(), 4u);  // the shapes around the children are one picture each

  const auto box = clip->child<Container>("box");
  EXPECT_EQ(box->place(), (Point{10, -5}));
  EXPECT_NEAR(box->rotation(), 30, 1e-9);
  EXPECT_NEAR(box->scaleX(), -2, 1e-9);
  EXPECT_NEAR(box->scaleY(), 2, 1e-9);
  EXPECT_EQ(box->alpha(), 0.5);
  EXPECT_EQ(box->child("face")->width(), 4);
  // The groups around the line have no name, so they make no child, and their shift goes into the
  // line: 5 by 5 at twice its size, starting at 3.
  EXPECT_EQ(clip->child("line")->bounds(), (Rect{3, 0, 10, 10}));
}

TEST_F(SymbolTest, ReadsWhatDrawingProgramsSave) {
  const Ref<Clip> clip = read(R"(
      <sodipodi:namedview><inkscape:grid/></sodipodi:namedview><metadata><rdf:RDF/></metadata>
      <g inkscape:label='Layer 1' transform='matrix(0,2,-2,0,10,20)'>
        <text data-name='title' clip-path='none' x='5' y='9'
          style="fill:#ff0000;font-size:16px;font-family:'Rubik'"
          ><tspan sodipodi:role='line' x='5' y='9' style='stroke-width:0.26'>Hello</tspan></text>
        <rect data-name='box' style='opacity:0.5;stroke:none;marker:none' width='4' height='2'/>
      </g>)",
                              "width='18mm' height='60mm' xml:space='preserve'")
                             ->create();
  const auto title = clip->child<TextField>("title");
  EXPECT_EQ(title->text(), "Hello");
  EXPECT_EQ(title->format().colour, 0xFF0000u);
  // The matrix is a quarter turn at twice the size, shifted by 10 and 20. The box has no place of
  // its own, so it sits exactly at that shift.
  EXPECT_EQ(title->rotation(), 90);
  EXPECT_EQ(clip->child("box")->place(), (Point{10, 20}));
  EXPECT_EQ(clip->child("box")->alpha(), 0.5);
}

TEST_F(SymbolTest, StylesAndPlacesATextAsItsFirstLetter) {
  const Ref<Clip> clip = read(R"(
      <text data-name='selected' x='5' y='9' font-family='Rubik' font-size='16' fill='#0000ff'
        ><tspan style='font-weight:bold;font-size:20px;font-family:Fredoka;fill:#00ff00'>Go</tspan>
        <tspan style='fill:#ff0000'>on</tspan></text>
      <text data-name='boxed' transform='translate(-9,-9)' x='70' style='shape-inside:url(#box)'
        ><tspan x='20' y='30'><tspan style='text-anchor:middle'>Go</tspan></tspan
        ><tspan x='15' y='50'>on</tspan></text>)")
                             ->create();
  // The innermost tspan around the first letter wins over the attributes of the text, and the red
  // of the second word is ignored.
  const TextFormat format = clip->child<TextField>("selected")->format();
  EXPECT_EQ(format.font, "Fredoka");
  EXPECT_EQ(format.size, 20);
  EXPECT_EQ(format.bold, true);
  EXPECT_EQ(format.colour, 0x00FF00u);
  const auto boxed = clip->child<TextField>("boxed");
  // The x of 20 at the first letter replaces the 70 of the text, and the group's shift takes 9
  // off. In the same way the baseline is 30 - 9 = 21. Size 12 applies because none is given.
  EXPECT_EQ(boxed->x(), 11);
  EXPECT_EQ(boxed->format().size, 12);
  EXPECT_DOUBLE_EQ(boxed->y() + boxed->baseline(), 21);
}

TEST_F(SymbolTest, PlacesTextsByBaselineAndAnchor) {
  const Ref<Clip> clip = read(R"(
      <g font-family='Rubik' font-size='20' fill='#123456' transform='translate(0 5)'>
        <text data-name='left' x='1' y='2' data-width='50'>A</text>
        <text data-name='middle' x='1' y='2' text-anchor='middle'> A
           B </text>
        <text data-name='right' x='1' y='2' text-anchor='end' data-width='50'>A</text>
        <text data-name='many' x='1' y='2' data-width='50' data-height='80' data-lines='many'
          ><tspan x='1'>One</tspan><tspan x='1' dy='24'>two</tspan></text>
        <text data-name='joined' x='1' y='2' data-width='50' data-height='80' data-lines='many'
          ><tspan x='1' dy='0 0 0 24'>Onetwo</tspan></text>
        <text data-name='boxed' data-width='50' data-height='80' data-lines='many'
          ><tspan x='1' y='2'>One</tspan><tspan x='1' y='26'>two</tspan></text>
        <text data-name='inkscape' x='1' y='-22' data-width='50' data-height='80' data-lines='many'
          ><tspan sodipodi:role='line' x='9' y='100'/><tspan sodipodi:role='line' x='9' y='124'
          >One</tspan><tspan sodipodi:role='line' x='9' y='148'>two</tspan></text>
      </g>)")
                             ->create();
  const auto left = clip->child<TextField>("left");
  EXPECT_EQ(left->x(), 1);
  // The baseline is the text's y of 2 plus the group's shift of 5.
  EXPECT_DOUBLE_EQ(left->y() + left->baseline(), 7);
  EXPECT_EQ(left->format().colour, 0x123456u);
  const auto middle = clip->child<TextField>("middle");
  EXPECT_EQ(middle->text(), "A B");
  // The text has no width of its own here, so its measured middle must lie on the anchor at 1.
  // Line breaks and runs of spaces in the source have shrunk to one space.
  EXPECT_NEAR(middle->x() + middle->textWidth() / 2, 1, 1e-6);
  // Anchored at its end, the box of width 50 reaches from -49 to 1.
  EXPECT_EQ(clip->child("right")->x(), -49);

  const auto many = clip->child<TextField>("many");
  EXPECT_EQ(many->text(), "One two");
  const double drawn = left->textHeight() + 24;
  EXPECT_NEAR(many->bounds().centre().y, left->y() + drawn / 2, 1e-6);
  // Three other ways to write the same two lines: a shift of the fourth letter, a place on each
  // tspan, and lines as Inkscape saves them. In the last one the first line is empty, so the
  // text's y of -22 puts "One" 24 lower at 2, and the tspans' own numbers do not count.
  EXPECT_EQ(clip->child("joined")->place(), many->place());
  EXPECT_EQ(clip->child("boxed")->place(), many->place());
  EXPECT_EQ(clip->child("inkscape")->place(), many->place());
}

TEST_F(SymbolTest, KeepsAChildAcrossItsFrames) {
  const Ref<Clip> clip = read(R"(
      <rect data-name='back' width='1' height='1'/>
      <g data-frames='1-4' data-label='up' data-tween='true'>
        <rect width='5' height='5'/>
        <rect data-name='knob' transform='translate(10)' width='9' height='9'/>
        <text data-name='label' fill='#ffffff'>Go</text>
      </g>
      <g data-frames='5' data-label='down' style='display:none'>
        <circle r='5'/>
        <rect data-name='knob' transform='translate(18)' width='9' height='9'/>
        <text data-name='label' fill='#000000'>Go</text>
      </g>
      <rect data-name='front' width='1' height='1'/>)")
                             ->create();
  const auto names = [&] {
    std::string all;
    for (const Ref<DisplayObject>& child : clip->children()) {
      // A dash stands for a child without a name, here the picture of the shapes in the frame.
      all += (child->name().empty() ? "-" : child->name()) + " ";
    }
    return all;
  };
  EXPECT_EQ(clip->frameCount(), 5);
  EXPECT_EQ(names(), "back - knob label front ");
  const Ref<DisplayObject> knob = clip->child("knob");
  const auto label = clip->child<TextField>("label");
  // A text set by code must outlast a change of frame, while the colour still follows the drawing.
  label->setText("Weiter");

  clip->stopAt(3);
  // The knob moves from 10 in frame 1 to 18 in frame 5, so after two of four steps it is at 14.
  EXPECT_EQ(knob->x(), 14);
  clip->stopAt("down");
  EXPECT_EQ(names(), "back - knob label front ");
  // The frames share one knob object, so a reference taken earlier stays valid. That the second
  // group is hidden in the file does not hide its frame.
  EXPECT_EQ(clip->child("knob"), knob);
  EXPECT_EQ(knob->x(), 18);
  EXPECT_EQ(label->text(), "Weiter");
  EXPECT_EQ(label->format().colour, 0u);
  clip->stopAt("up");
  EXPECT_EQ(label->format().colour, 0xFFFFFFu);
}

TEST_F(SymbolTest, PlaysByItselfWhenTheDrawingSaysSo) {
  const std::string frames = "<g data-frames='1'/><g data-frames='2'/><g data-frames='3'/>";
  const Ref<Clip> still = read(frames)->create();
  const Ref<Clip> loop = read(frames, "data-play='loop'")->create();
  const Ref<Clip> once = read(frames, "data-play='once'")->create();
  // Long enough for three frames: the clip that plays once has stopped at its last one, while the
  // loop goes on.
  clock().wind(100);
  EXPECT_EQ(still->frame(), 1);
  EXPECT_TRUE(loop->playing());
  EXPECT_EQ(once->frame(), 3);
  EXPECT_FALSE(once->playing());
}

TEST_F(SymbolTest, ADownloadSharesThePicturesOfARecentEqualOne) {
  const auto download = [](const std::string& content) {
    const Bytes file = bytesOf("<svg viewBox='0 0 9 9'>" + content + "<circle r='3'/></svg>");
    // Nothing in the file has a name, so its shapes are one picture, the first child.
    return readArt(file, "board.vxf").as<Clip>()->at(0);
  };
  const Ref<DisplayObject> first = download("");
  EXPECT_NE(download("<circle r='4'/>")->source(), first->source());
  EXPECT_EQ(download("")->source(), first->source());
  // A big file pushes the earlier pictures out, so an equal download afterwards gets a new one. At
  // 1.5 million characters it still stays below the limit of 2 MB for a file.
  download(std::string(1'500'000, ' '));
  EXPECT_NE(download("")->source(), first->source());
}

TEST_F(SymbolTest, MeasuresByTheArea) {
  const Ref<Clip> clip = read(R"(
      <circle r='40'/><rect data-area='true' x='-10' y='-5' width='20' height='10'/>
      <rect data-name='_mask' data-area='true' transform='translate(5 5)' width='30' height='7'/>
      )")
                             ->create();
  // The marked area replaces the circle's extent of 80 by 80 and is not a child itself. The two
  // children are the circle's picture and the mask, which takes its bounds from its own area.
  EXPECT_EQ(clip->bounds(), (Rect{-10, -5, 20, 10}));
  EXPECT_EQ(clip->child("_mask")->bounds(), (Rect{5, 5, 30, 7}));
  EXPECT_EQ(clip->size(), 2u);
}

TEST_F(SymbolTest, DrawsWhatADrawingProgramShows) {
  const Ref<Clip> clip = read(R"(
      <defs>
        <linearGradient id='ends'><stop stop-color='#00f'/></linearGradient>
        <clipPath id='half'><rect x='-50' y='-50' width='50' height='100'/></clipPath>
        <g id='dot'><circle r='5'/></g>
        <circle id='spot' r='5'/>
      </defs>
      <rect x='-90' y='-50' width='200' height='30' style='fill:url(#ends)' fill='#f00'/>
      <g fill='#f00' clip-path='url(#half)'>
        <rect x='-50' y='-10' width='100' height='10' transform='translate(0 10)'/>
      </g>
      <g transform='translate(20 0)' opacity='0.5'><rect width='10' height='10' fill='#0f0'/></g>
      <g fill='#0f0'>
        <use xlink:href='#dot' x='-25' y='40'/><use xlink:href='#dot' data-name='dot' x='25' y='40'/>
        <use xlink:href='#spot' data-name='spot' x='25' y='25'/>
      </g>
      <g display='none'><rect x='-50' y='-50' width='100' height='100'/></g>)")
                             ->create();
  const auto pixels = make<Pixels>(100, 100);
  // Moves the origin to the middle of the pixels; at() adds the same 50, so the checks use the
  // drawing's coordinates.
  pixels->draw(*clip, Matrix::of({50, 50}));
  const auto at = [&](int x, int y) { return pixels->at(x + 50, y + 50); };
  // The fill in the style wins over the red attribute, and a gradient with a single stop gives a
  // plain colour.
  EXPECT_EQ(at(-49, -40), 0xFF0000FFu);
  EXPECT_EQ(at(-10, 5), 0xFFFF0000u);
  // The clip path belongs to the group and ends at x 0, so the right half of the bar stays empty.
  EXPECT_EQ(at(10, 5), 0u);
  // Half opacity is an alpha of 128.
  EXPECT_EQ(at(25, 5) >> 24, 128u);
  EXPECT_EQ(at(-25, 40), 0xFF00FF00u);
  EXPECT_EQ(at(25, 40), 0xFF00FF00u);
  EXPECT_EQ(at(25, 25), 0xFF00FF00u);
  // From the top edge at -50 down to the lowest dot, whose centre is at 40 and whose radius is 5.
  // The hidden group would have made the height 100.
  EXPECT_EQ(clip->contentBounds(), (Rect{-50, -50, 100, 95}));  // the view cuts the rest off
}

TEST_F(SymbolTest, RepeatsAGroupWithATextAlsoByACloneOfItsClone) {
  const Ref<Clip> clip = read(R"(
      <g id='a' data-name='a'><text data-name='label' x='1'>Go</text></g>
      <use id='b' data-name='b' xlink:href='#a' transform='translate(0,5)'/>
      <use data-name='c' xlink:href='#b' transform='translate(0,5)'/>)")
                             ->create();
  // The copy named "c" contains the copy named "b" as a child, so the two shifts of 5 add up to
  // 10.
  const auto inner = clip->child<Clip>("c")->child<Clip>("b");
  EXPECT_EQ(inner->child<TextField>("label")->text(), "Go");
  EXPECT_EQ(clip->child("c")->y() + inner->y(), 10);
}

TEST_F(SymbolTest, ShowsAPointedCornerToItsEnd) {
  const Ref<Clip> clip = read(R"(
      <path data-name='spike' d='M-20 -2L0 0L-20 2' fill='none' stroke='#000' stroke-width='4'
        stroke-miterlimit='20'/>)")
                             ->create();
  // The two edges meet at a sharp angle, so with half the stroke width of 2 the tip lies about 20
  // beyond the point at 0. The raised miter limit keeps the tip, and bounds taken from the path
  // alone would cut it off.
  EXPECT_NEAR(clip->child("spike")->bounds().right(), 20, 0.5);
}

TEST_F(SymbolTest, DrawsGradientsWithoutCoordinatesAndPlainLinks) {
  const auto pixels = make<Pixels>(50, 1);
  pixels->draw(*read(R"svg(
      <defs>
        <linearGradient id='g' gradientUnits='userSpaceOnUse'>
          <stop stop-color='#000'/><stop offset='1' stop-color='#00f'/>
        </linearGradient>
        <rect id='r' width='50' height='9' fill='url(#g)'/>
      </defs>
      <use href='#r'/>)svg")
                    ->create());
  // Without coordinates the gradient runs over the full 100 units of the view, not over the 50 of
  // the shape. At x 25 the blue is a quarter of 255, about 0x40. The whole pixel can be compared
  // with a tolerance, because blue is its lowest byte.
  EXPECT_NEAR(pixels->at(25, 0), 0xFF000040, 2) << "a quarter of the viewBox's width";
}

/// Shows a clip at ten times its size, whose pictures are then drawn in bands.
void showLarge(const Ref<Clip>& clip) {
  Stage& stage = World::current().stage();
  stage.resize(1000, 1000);
  // The drawing of 100 units, centred on its origin, then fills the stage exactly.
  clip->moveTo(500, 500);
  clip->setScale(10);
  stage.add(clip);
}

TEST_F(SymbolTest, ALargePictureHasNoSeams) {
  const Ref<Clip> clip = read(R"svg(
      <defs>
        <linearGradient id='g' x2='1' y2='1'>
          <stop stop-color='#000'/><stop offset='1' stop-color='#0ff'/>
        </linearGradient>
      </defs>
      <rect x='-50' y='-50' width='100' height='100' fill='url(#g)'/>
      <path d='M-40 -45L30 43M-45 0L45 1' stroke='#f00' stroke-width='0.7'/>
      <circle r='33' fill='#fff' fill-opacity='0.4'/>)svg")
                             ->create();
  showLarge(clip);
  const Ref<Pixels> shown = world().stage().picture();
  const auto whole = make<Pixels>(1000, 1000);
  // Drawn in one go with the same matrix, for comparison with what the stage shows.
  whole->draw(*clip, clip->matrix());
  int difference = 0;
  for (int y = 0; y < 1000; ++y) {
    for (int x = 0; x < 1000; ++x) {
      // Blue, green and red of the pixel. A difference of 1 is allowed for rounding; a seam
      // between two bands would stand out more.
      for (const int shift : {0, 8, 16}) {
        const auto part = [&](const Ref<Pixels>& each) {
          return static_cast<int>(each->at(x, y) >> shift & 0xFF);
        };
        difference = std::max(difference, std::abs(part(shown) - part(whole)));
      }
    }
  }
  EXPECT_LE(difference, 1);
}

TEST_F(SymbolTest, APictureThatCannotBeDrawnIsReportedOnceAndLeftOut) {
  // The clip path is scaled to nothing. The rectangle after it is a child of its own and must
  // still appear.
  const Ref<ArtSymbol> symbol = read(R"svg(
      <clipPath id='c' transform='scale(0)'><rect width='9' height='9'/></clipPath>
      <rect width='99' height='99' clip-path='url(#c)'/>
      <rect data-name='after' width='9' height='9' fill='#f00'/>)svg");
  showLarge(symbol->create());
  for (int frame = 0; frame < 3; ++frame) {
    // Asks for a new picture in each of the three rounds, so a fault reported again and again
    // would be noticed. The point at 504 lies inside the red rectangle, which starts at 500.
    world().stage().invalidate();
    EXPECT_EQ(world().stage().picture()->at(504, 504), 0xFFFF0000);
    clock().wind(100);
  }
  // Later versions of librsvg draw past this fault.
  if (!LIBRSVG_CHECK_VERSION(2, 55, 0)) {
    EXPECT_THAT(expectError(), HasSubstr("cannot be shown"));
  }
}

TEST_F(SymbolTest, RefusesWhatIsBrokenEndlessOrDangerous) {
  const auto repeated = [](int times, const std::string& text) {
    std::string all;
    for (int i = 0; i < times; ++i) all += text;
    return all;
  };
  std::string bomb = "<rect id='b0' width='9' height='9'/>";
  // Each group repeats the one before it ten times, so a few lines of text stand for a thousand
  // million rectangles. The drawing must be refused by counting, not by building it.
  for (int i = 0; i < 9; ++i) {
    const std::string use = "<use xlink:href='#b" + std::to_string(i) + "'/>";
    bomb += "<g id='b" + std::to_string(i + 1) + "'>" + repeated(10, use) + "</g>";
  }
  // Content to be refused, and a part of the message that must say why. The sizes are meant to hit
  // one limit each: 100,000 nested groups take about 700,000 characters and stay below 2 MB, while
  // 300,000 times nine characters are 2.7 million and exceed it.
  const struct {
    std::string content;
    const char* why;
  } cases[] = {
      {"<g", "is broken"},
      {bomb, "too many elements"},
      {repeated(100'000, "<g>") + repeated(100'000, "</g>"), "nested too deeply"},
      {repeated(300'000, "<g/> <g/>"), "larger than 2 MB"},
      {"<g id='a'><use xlink:href='#a'/></g>", "in itself"},
      {repeated(3000, "<rect width='1000' height='1000'/>"), "draws too much"},
      {"<path id='a' d='M0 0" + repeated(100'000, "h0") + "'/>" +
           repeated(100, "<use xlink:href='#a'/>"),
       "draws too much"},
      {"<linearGradient>" + repeated(200, "<stop/>") + "</linearGradient>", "too many stops"},
      {"<path stroke='red' stroke-dasharray='.01' d='M0 0H9999'/>", "dashes"},
      {"<filter id='f'/>", "<filter>"},
      {"<defs><filter id='f'/></defs>", "Clean Up"},
      {"<rect style='filter:url(#f)'/>", "uses filter"},
      {"<rect id='a' opacity='.5'/><use xlink:href='#a'/>", "shape with an opacity"},
      {"<clipPath clipPathUnits='objectBoundingBox'/>", "objectBoundingBox"},
      {"<rect style='visibility:hidden'/>", "uses visibility"},
      {"<rect fill='currentColor'/>", "uses currentColor"},
      {"<use href='other.svg#b'/>", "outside"},
      {"<script/>", "<script>"},
      {"<rect fill='&#1;'/>", "broken character"},
      {"<path d='M0 0L1e9 0'/>", "beyond"},
      {"<path d='M0 0J5'/>", "unknown command"},
      {"<rect width='nan'/>", "lacks a number"},
      {"<rect width='5cm'/>", "measures in cm"},
      {"<g transform='" + repeated(90, "scale(1)") + "'/>", "too long"},
      {"<g transform='scale(999)'><g transform='scale(999)'/></g>", "too large"},
      {"<text font-size='5000'>A</text>", "giant font"},
      {"<rect fill='url(http://x.test/a.svg#b)'/>", "outside"},
      {"<use xlink:href='other.svg#b'/>", "outside"},
      {"<image xlink:href='/etc/passwd'/>", "outside"},
      {"<image xlink:href='data:image/png;base64," + repeated(300, "A") + "'/>", "beside it"},
      {"<text id='a'>A</text><use xlink:href='#a'/>", "make it a copy"},
      {"<defs><image id='a'/></defs><use id='b' xlink:href='#a'/><use xlink:href='#b'/>",
       "make it a copy"},
      {"<text><tspan font-size='5000'>A</tspan></text>", "giant font"},
      {"<g data-name='a' transform='skewX(9)'/>", "skews"},
      {"<g clip-path='url(#a)'><text>A</text></g>", "clips a child"},
      {"<text clip-path='url(#a)'>A</text>", "clips a child"},
      {"<image clip-path='url(#a)' xlink:href='a.jpg'/>", "crop the picture"},
      {"<g id='a'><text>A</text></g><use xlink:href='#a' clip-path='url(#b)'/>", "clips a child"},
      {"<g data-frames='5-2'/>", "frames"},
      {"<g data-frames='1' data-sound='../sounds/bg_mouse_click'/>", "no sound of the game"},
      {"<g data-frames='1' data-sound='" + repeated(250, "\xFF") + "'/>", "no sound of the game"},
      {"<g id='a' data-frames='1' data-sound='bg_mouse_click'/>" +
           repeated(20, "<use xlink:href='#a'/>"),
       "too many sounds"},
      {"<text id='a'>" + repeated(300, "W") + "</text>" + repeated(10, "<use xlink:href='#a'/>"),
       "too much text"},
      {"<g data-text='" + repeated(3000, "W") + "'/>", "too much text"},
  };
  for (const auto& each : cases) {
    try {
      read(each.content);
      // Reached only if nothing was thrown. Some contents are huge, so the message shows just
      // their beginning.
      ADD_FAILURE() << "Accepted: " << each.content.substr(0, 80);
    } catch (const Error& error) {
      EXPECT_THAT(error.message(), HasSubstr(each.why));
      EXPECT_THAT(error.message(), HasSubstr("test.vxf"));
    }
  }
  // A file without content is an error, too, and not an empty drawing.
  EXPECT_THROW(ArtSymbol::read(Bytes::make(), "empty"), Error);
}

}  // namespace
}  // namespace bg
