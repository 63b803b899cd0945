#pragma once

#include "runtime/data/record.h"

namespace bg {

/// The data of AppEvent::SEND_INVITATION.
struct SentInvitation {
  Text recipient;  ///< the friend's social id
  Text userpic;
  Text message;
  Text matchString;  ///< the only key to the private table
};
FIELDS(SentInvitation, recipient, userpic, message, matchString)

/// The data of BGLoaderEvent::INVITATION_RECIEVED.
struct ReceivedInvitation {
  std::int32_t invitor = 0;  ///< the user id; 0 when no invitation is open
  Text invitorSiteUserId;
  Text invitorImage;
  Text matchString;
};
FIELDS(ReceivedInvitation, invitor, invitorSiteUserId, invitorImage, matchString)

}  // namespace bg
