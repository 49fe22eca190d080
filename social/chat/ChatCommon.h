#pragma once
// Shortcuts that most sources of the chat use. No header includes it.

#include "app/localization/Lang.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"

namespace Chat {

inline const CurrentPlayerModel& Me() { return Systems().Player()->PlayerInfo; }

}  // namespace Chat
