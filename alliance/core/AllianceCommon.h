#pragma once
// Short forms for what the sources of all alliance folders need constantly. Include it only in sources.

#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/AwayRefusals.h"
#include "player/models/PlayerModel.h"

struct AllianceCostModel;

namespace Alliances {

inline AllianceSystem& System() { return *Systems().Alliance(); }
inline AllianceModel& Mine() { return *System().AllianceMgr.MyAlliance; }
inline bool May(EnumAllianceAuthority right) { return System().Authority.HaveAuthority(right); }
const AllianceCostModel& Costs();
bool IsCrossServer();

// Calls it when he is in no alliance: at once, and whenever he has left one.
Disposable WhenWithoutAlliance(const Callback<>& purge);

// Both tell the player the reason if they refuse.
bool IsRefusedAsMigrated();  // his alliance comes from another server
inline bool IsRefusedAwayFromHome() { return IsRefusedOnOtherServers() || IsRefusedAsMigrated(); }

// Posts a line in the name of the game in the alliance's chat. All read it in the sender's language: `dialog` (mostly
// the text's key) and the parameters only go to the server.
void PostNotice(const std::string& text, const std::string& dialog, const std::vector<std::string>& params = {});
std::string NoticeOf(const std::string& text);  // as it stands there: "Farewell! (System)"

}  // namespace Alliances
