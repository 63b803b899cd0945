#include "runtime/display/text/fonts.h"

#include "runtime/storage/art_folder.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

#include <chrono>
#include <filesystem>
#include <iterator>
#include <optional>
#include <string>
#include <thread>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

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

/// The folders of all the fonts of the device.
constexpr const char* deviceFolders[] = {"/usr/share/fonts", "/system/fonts"};

/// Debian keeps a cache of what its fonts hold. These families come right behind the ones that are
/// asked for, which are "emoji" and "monospace" where Pango draws an emoji or a box for a letter
/// that no font has. Otherwise a font of the device would take a heart's colour.
constexpr const char* deviceConfiguration = R"(<fontconfig>
  <cachedir>/var/cache/fontconfig</cachedir>
  <match target="pattern">
    <edit name="family" mode="append_last" binding="strong">
      <string>Rubik</string><string>Noto Color Emoji</string><string>DejaVu Sans</string>
    </edit>
  </match>
</fontconfig>)";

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

const FcChar8* asFontconfig(const std::string& text) {
  return reinterpret_cast<const FcChar8*>(text.c_str());
}

FcConfig* readGameFonts() {
  FcConfig* config = FcConfigCreate();
  FcConfigParseAndLoadFromMemory(config, asFontconfig(configuration), FcTrue);
  FcConfigAppFontAddDir(config, asFontconfig((artFolder() / "fonts").string()));
#ifdef __SANITIZE_ADDRESS__
  const __lsan::ScopedDisabler disabler;  // Pango 1.58 never lets go of an emoji font
#endif
  for (const char* file : emoji) {
    if (std::filesystem::exists(file)) FcConfigAppFontAddFile(config, asFontconfig(file));
  }
  return config;
}

FcConfig* readDeviceFonts() {
  FcConfig* config = readGameFonts();
  FcConfigParseAndLoadFromMemory(config, asFontconfig(deviceConfiguration), FcTrue);
  for (const char* folder : deviceFolders) FcConfigAppFontAddDir(config, asFontconfig(folder));
  return config;
}

/// Fonts, and the context that lays texts out with them.
struct FontSet {
  FcConfig* config;
  PangoFontMap* map = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);
  PangoContext* context = pango_font_map_create_context(map);

  explicit FontSet(FcConfig* fonts) : config(fonts) {
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map), config);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options);
    cairo_font_options_destroy(options);
    // So that lines break alike at every scale.
    pango_context_set_round_glyph_positions(context, FALSE);
  }

  ~FontSet() {
    // A map does not let go of its configuration by itself.
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map), nullptr);
    g_object_unref(context);
    g_object_unref(map);
    FcConfigDestroy(config);
  }
};

/// The libraries keep fonts in global data, which is freed only at exit.
struct Library {
  std::optional<FontSet> game;
  std::optional<FontSet> device;

  Library() {
    FcConfig* config = readGameFonts();
    FcConfigSetCurrent(config);  // otherwise Pango reads that of the system
    game.emplace(config);
  }

  ~Library() {
    awaitSearches();
    device.reset();
    game.reset();
    pango_cairo_font_map_set_default(nullptr);
#ifdef __SANITIZE_ADDRESS__  // avoids leak reports; otherwise a Pango thread may still use the
                             // fonts
    FcFini();
#endif
  }
};

Library& fontLibrary() {
  static Library fontLibrary;
  return fontLibrary;
}

}  // namespace

bool Fonts::covers(const Text& font, const Text& text) {
  FcPattern* wanted = FcPatternCreate();
  FcPatternAddString(wanted, FC_FAMILY, asFontconfig(font));
  FcObjectSet* asked = FcObjectSetBuild(FC_CHARSET, nullptr);
  FcFontSet* found = FcFontList(fontLibrary().game->config, wanted, asked);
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
  return fontLibrary().game->context;
}

_PangoContext* Fonts::deviceContext() {
  std::optional<FontSet>& device = fontLibrary().device;
  if (!device) device.emplace(readDeviceFonts());
  return device->context;
}

}  // namespace bg
