#pragma once

#include <string_view>

namespace bg {

/// The ids of the platform's native extensions. Each use of one is announced on the app bus, so
/// that the crash diary shows which one ran last.
namespace ANEsEnum {

inline constexpr const char* GO_VIRAL = "GoViral";
inline constexpr const char* PUSH_NOTIFICATION = "PushNotification";
inline constexpr const char* APPSFLYER = "AppsFlyer";
inline constexpr const char* NETWORK_INFO = "NetworkInfo";
inline constexpr const char* SUPERSONIC = "Supersonic";
inline constexpr const char* TRIALPAY = "Trialpay";
inline constexpr const char* CAN_OPEN_URL = "CanOpenURL";
inline constexpr const char* ADVERTISING = "Advertising";
inline constexpr const char* PRODUCT_STORE = "ProductStore";
inline constexpr const char* ANDROID_AIB = "AndroidAIB";

}  // namespace ANEsEnum

/// Raises AppEvent::ANE_CREATED with {id}.
void extensionCreated(const char* id);
/// Raises AppEvent::ANE_USED with {id, action}.
void extensionUsed(const char* id, std::string_view action);

}  // namespace bg
