/*
 * Builds the links that open the messenger app and the game, and reads the token out of the link
 * that answers a sign-in. The game's own scheme contains its app id, which is how an answer to
 * this app is recognised.
 */
#include "messenger/mirvo/mirvo_links.h"

#include "app/edition/app_settings.h"
#include "app/edition/environment.h"
#include "runtime/network/url.h"

namespace bg {

namespace {

Text ownLink(const char* path) {
  return "mv" + AppSettings->MV_APP_ID + "://" + path;
}

}  // namespace

Text MirvoLinks::signIn() {
  const std::string query =
      "auth/?app-id=" + AppSettings->MV_APP_ID + "&scope=" + PERMISSION_ALL + "&identifier=";
  // The identifier names the app's bundle, and on Android it differs between tablet and phone.
  if (!Environment::isAndroidDevice()) return "mirvo://" + query + AppSettings->MV_IOS_BUNDLE_ID;
  const Text& identifier = Environment::isAndroidTablet() ? AppSettings->MV_ANDROIDTABLET_BUNDLE_ID
                                                          : AppSettings->MV_ANDROIDPHONE_BUNDLE_ID;
  return "intent://" + query + identifier +
         "#Intent;scheme=mirvo;action=android.intent.action.VIEW;"
         "category=android.intent.category.BROWSABLE;launchFlags=0x10000000;end";
}

Text MirvoLinks::openApp() {
  return ownLink("open-app");
}

std::optional<Text> MirvoLinks::tokenIn(const Text& link) {
  constexpr std::string_view KEY = "token=";
  if (!link.starts_with(ownLink("auth-result?authorized"))) return std::nullopt;
  const std::size_t key = link.find(KEY);
  if (key == Text::npos) return "";
  const std::size_t start = key + KEY.size();
  // "token=abc,x=1" gives "abc". Without a comma the length is huge, and substr stops at the end
  // of the link.
  Text token = link.substr(start, link.find(',', start) - start);
  if (Environment::isAndroidDevice()) token = decodeUrlPart(token);
  // A missing token can arrive spelled out as a word, which must not pass for a real one.
  return token == "null" || token == "(null)" ? "" : token;
}

}  // namespace bg
