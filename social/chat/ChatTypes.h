#pragma once
// The kinds of channels.

#include "engine/core/Enum.h"

namespace Chat {

NAMED_ENUM(EnumChannelType, _None = -1, Country = 0, Alliance, User, ChatRoom, SystemMail, BBS, Blog, AllianceNotify,
           Cross_Servers, Cross_Language, AllianceComments = 50)

}  // namespace Chat
