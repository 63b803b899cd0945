/*
 * Holds the vocabulary of the crash diary: the record that an entry is stored as, the names of the
 * actions and the formats of their details. An action and its format are separate constants, so
 * whoever tracks an event pairs them. The placeholders are filled by position, so the order of the
 * values matters as much as their number.
 */
#pragma once

#include "runtime/data/record.h"

#include <cstdint>

namespace bg {

/// One line of the crash diary.
struct CrashEntry {
  std::int32_t id = 0;  ///< counts the entries of a run
  Text time_stamp;
  Text action;
  Text info;
};
// Names the members again for the record code, so a field added to the struct has to be added here
// too.
FIELDS(CrashEntry, id, time_stamp, action, info)

namespace CrashAnalysisActionsEnum {
inline constexpr const char* APPLICATION_OPEN = "ApplicationOpen";
inline constexpr const char* APPLICATION_ACTIVATE = "ApplicationActivate";
inline constexpr const char* APPLICATION_DEACTIVATE = "ApplicationDeactivate";
inline constexpr const char* APPLICATION_RESET = "ApplicationReset";
inline constexpr const char* USER_LOGIN = "UserLogin";
inline constexpr const char* STATE_CHANGE = "StateChange";
inline constexpr const char* POPUP_OPEN = "PopupOpen";
inline constexpr const char* POPUP_CLOSED = "PopupClosed";
inline constexpr const char* ANE_CREATED = "ANECreated";
inline constexpr const char* ANE_USED = "ANEUsed";
inline constexpr const char* ANE_RESULT = "ANEResult";
inline constexpr const char* MEMORY = "Memory";
inline constexpr const char* FRAMERATE = "Framerate";
}  // namespace CrashAnalysisActionsEnum

/// The formats of an entry's "info".
namespace CrashAnalysisArgumentsEnum {
// With the values 17, 2.1, "tablet" and 5 this becomes "os 17, mirvo 2.1, device tablet, version
// 5".
inline constexpr const char* APPLICATION_OPEN = "os {0}, mirvo {1}, device {2}, version {3}";
inline constexpr const char* APPLICATION_RESET = "count {0}";
inline constexpr const char* USER_LOGIN = "guest {0}, userID {1}";
inline constexpr const char* STATE_CHANGE = "prev state {0}, current state {1}";
inline constexpr const char* ID = "id {0}";
inline constexpr const char* ANE_USED = "id {0} method {1}";
inline constexpr const char* ANE_RESULT = "id {0} method {1} result {2}";
inline constexpr const char* MEMORY =
    "gc runned {0}, free memory {1}, used by application {2}, used by vexel player {3}";
inline constexpr const char* FRAMERATE = "current {0}, average {1}";
}  // namespace CrashAnalysisArgumentsEnum

}  // namespace bg
