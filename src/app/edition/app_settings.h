#pragma once

#include "runtime/core/per_world.h"
#include "runtime/data/record.h"

namespace bg {

/// The settings of a build: server addresses, application ids and keys. All but the first three
/// come from settings.json.
struct BuildSettings {
  static constexpr const char* ENVIRONMENT = "PROD";
  static constexpr const char* APP_TITLE = "Backgammon PROD";
  static constexpr const char* APP_VERSION = "1.84.11";

  BuildSettings();

  Text FB_APP_ID;
  Text ROOT_URL;     ///< of the static content
  Text SERVICE_URL;  ///< of the game server's API
  Text ERROR_URL;    ///< receives error reports
  Text MIRVO_URL;    ///< of the messenger platform
  Text MIRVO_SHARE_URL;
  Text GOOGLE_PUBLIC_KEY;  ///< of the store's billing
  Text MV_APP_ID;
  Text MV_IOS_BUNDLE_ID;
  Text MV_ANDROIDPHONE_BUNDLE_ID;
  Text MV_ANDROIDTABLET_BUNDLE_ID;
  Text IOS_APP_ID;
  Text DEFAULT_SIGNALR_SERVER_URL;  ///< of the tournament hub, unless the configuration has one
};
FIELDS(BuildSettings, FB_APP_ID, ROOT_URL, SERVICE_URL, ERROR_URL, MIRVO_URL, MIRVO_SHARE_URL,
       GOOGLE_PUBLIC_KEY, MV_APP_ID, MV_IOS_BUNDLE_ID, MV_ANDROIDPHONE_BUNDLE_ID,
       MV_ANDROIDTABLET_BUNDLE_ID, IOS_APP_ID, DEFAULT_SIGNALR_SERVER_URL)

/// `AppSettings->SERVICE_URL`
inline const PerWorld<BuildSettings> AppSettings;

/// Fills a record from settings.json. Throws an Error that names the first missing setting.
void readSettings(const RecordType& type, void* record);

}  // namespace bg
