#include "runtime/display/text/fonts.h"

#include "runtime/storage/art_folder.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>

#include <chrono>
#include <filesystem>
#include <iterator>
#include <memory>
#include <string>
#include <thread>

namespace bg {

namespace {

/// The system's configuration would scan all its fonts, which takes over half a second with a cold
/// cache. Emoji are fixed-size bitmaps, and need the rule to be scaled.
constexpr const char* configuration = R"(<fontconfig>
  <cachedir prefix="xdg">fontconfig</cachedir>
  <match target="font">
    <test name="outline"><bool>false</bool></test>
    <edit name="pixelsizefixupfactor"><divide>
      <name target="pattern">pixelsize</name><name target="font">pixelsize</name>
    </divide></edit>
    <edit name="matrix"><times>
      <name>matrix</name>
      <matrix>
        <name>pixelsizefixupfactor</name><double>0</double>
        <double>0</double><name>pixelsizefixupfactor</name>
      </matrix>
    </times></edit>
  </match>
</fontconfig>)";

/// The device's colour emoji.
constexpr const char* emoji[] = {"/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf",
                                 "/system/fonts/NotoColorEmoji.ttf"};

/// Pango searches fonts in threads that cannot be joined, and that hold the fonts for some
/// milliseconds more. A thread that still runs after a second is not one of them.
void awaitSearches() {
  const auto isAlone = [] {
    std::error_code unknown;
    const std::filesystem::directory_iterator threads("/proc/self/task", unknown);
    return std::distance(begin(threads), end(threads)) <= 1;
  };
  for (int attempt = 0; attempt < 1000 && !isAlone(); ++attempt) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

/// The libraries keep fonts in global data, which is freed only at exit.
struct Library {
  FcConfig* config = FcConfigCreate();
  PangoFontMap* map = nullptr;
  PangoContext* context = nullptr;

  Library() {
    const auto* rules = reinterpret_cast<const FcChar8*>(configuration);
    FcConfigParseAndLoadFromMemory(config, rules, FcTrue);
    const auto path = [](const std::string& name) {
      return reinterpret_cast<const FcChar8*>(name.c_str());
    };
    FcConfigAppFontAddDir(config, path((artFolder() / "fonts").string()));
    for (const char* file : emoji) {
      if (std::filesystem::exists(file)) FcConfigAppFontAddFile(config, path(file));
    }
    FcConfigSetCurrent(config);  // the font map uses the current configuration
    map = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);

    context = pango_font_map_create_context(map);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options);
    cairo_font_options_destroy(options);
    // So that lines break alike at every scale.
    pango_context_set_round_glyph_positions(context, FALSE);
  }

  ~Library() {
    awaitSearches();
    g_object_unref(context);
    g_object_unref(map);
    FcConfigDestroy(config);
    pango_cairo_font_map_set_default(nullptr);
#ifdef __SANITIZE_ADDRESS__  // avoids leak reports; otherwise a Pango thread may still use the
                             // fonts
    FcFini();
#endif
  }
};

const Library& fontLibrary() {
  static const Library fontLibrary;
  return fontLibrary;
}

}  // namespace

bool Fonts::covers(const Text& font, const Text& text) {
  FcPattern* wanted = FcPatternCreate();
  FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(font.c_str()));
  FcObjectSet* asked = FcObjectSetBuild(FC_CHARSET, nullptr);
  FcFontSet* found = FcFontList(fontLibrary().config, wanted, asked);
  FcCharSet* characters = nullptr;
  const bool there = found->nfont > 0 && FcPatternGetCharSet(found->fonts[0], FC_CHARSET, 0,
                                                             &characters) == FcResultMatch;
  bool all = there;
  for (const char* at = text.c_str(); all && *at != '\0'; at = g_utf8_find_next_char(at, nullptr)) {
    const gunichar character = g_utf8_get_char(at);
    all = g_unichar_iscntrl(character) || FcCharSetHasChar(characters, character);
  }
  FcFontSetDestroy(found);
  FcObjectSetDestroy(asked);
  FcPatternDestroy(wanted);
  return all;
}

_PangoContext* Fonts::context() {
  return fontLibrary().context;
}

}  // namespace bg
