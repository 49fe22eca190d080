// The server's pushes about the kingdom. Most are announced to all players. Alliances and single players have texts of
// their own, even where the English ones are the same.

#include "app/localization/Lang.h"
#include "config/combat/HeroSkillTables.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {

std::string NameIn(const SFSObject& push, const char* key) { return AsTyped(push.EnsureGetUtfString(key)); }

template <class... Args>
void Announce(const char* key, const Args&... args) {
    UIManager::CreateAnnounceToast(Lang::GetString(key, args...));
}

// Under the newer rules several kingdoms fight for a throne, so the text begins with the kingdom's number.
template <class... Args>
void AnnounceOfThrone(const SFSObject& push, const char* key, const Args&... args) {
    std::string text = Lang::GetString(key, args...);
    if (Tuning().Switch.ItemSwitch.BigThroneOptimization)
        text = Lang::GetString(Lang::Kingdom, Format("#{0}", push.EnsureGetInt("sid"))) + "  " + text;
    UIManager::CreateAnnounceToast(text);
}

KingdomManagerBuffInfo& Granted() { return *GameEffects().GetKingdomManagerBuffInfo(); }

bool IsOwnKingdom(const SFSObject& push) { return push.EnsureGetInt("serverId") == User().SelfServerId; }

}  // namespace

void WorldMapThroneController::ParsePushInit(const SFSObject& data) {
    if (!data.ContainsKey("small_throne")) return;
    mSmallThrones.ParseFrom(data.GetSFSObject("small_throne"));
}

// The client only shows it: the game server lets more fields of that resource grow for a day.
void WorldMapThroneController::ReceivePushKingdomRes(const SFSObject& push) {
    Granted().ResType = push.EnsureGetInt("resType");
    Granted().ActiveResEndTime = TimeHelper::GetWorldTimestampInSec() + TimeHelper::ONE_DAY;
    Publish();
}

void WorldMapThroneController::ReceivePushKingdomBuff(const SFSObject& push) {
    if (KindomOfficerModel.IsWhereHeIs) push.Take("king_buff_config", KindomOfficerModel.KingBuffs);
    if (push.ContainsKey("king_buff")) {
        Granted().UpdateActiveBuff(push.GetSFSArray("king_buff"));
        Publish();
    }
    // Live servers may send a text with it. Ours announces decrees with "push.cross.kingdom.buff".
    if (const std::string key = push.EnsureGetUtfString("i18n"); !key.empty() && push.ContainsKey("kingName"))
        Announce(key.c_str(), NameIn(push, "kingName"));
}

void WorldMapThroneController::ReceivePushKingdomBuffNew(const SFSObject& push) {
    const auto row = Kingdom_Thron_BuffConfig::GetDataById(push.EnsureGetInt("b_i"));
    const auto office = OfficeConfig::GetDataById(push.EnsureGetInt("i"));
    const std::string buff = row ? Lang::GetString(row->Name) : "", name = NameIn(push, "n");
    // "{0} {1} has decreed {2} for {3} {3:hour|hours}"
    if (push.ContainsKey("t"))
        Announce("throneopt_13", office ? Lang::GetString(office->Name) : "", name, buff,
                 push.EnsureGetInt("t") / TimeHelper::ONE_HOUR);
    else
        Announce("throneopt_14", NameIn(push, "k_n"), name, buff);  // "{0} has granted {1} the decree {2}"
}

void WorldMapThroneController::ReceivePushKingdomBanner(const SFSObject& push) {
    Announce("110102", NameIn(push, "kingName"));  // "King {0} has given the kingdom a new flag"
}

void WorldMapThroneController::ReceivePushKingdomKing(const SFSObject& push) {
    const std::string king = NameIn(push, "kingName"), alliance = NameIn(push, "allianceName");
    if (!IsOwnKingdom(push))
        Announce("110012", king, NameIn(push, "kingdomName"));  // "{0} is the new king of {1}"
    else if (alliance.empty())
        Announce("110010", king);  // "The throne is won. Long live King {0}!"
    else
        Announce("110009", alliance, king);  // "{0} has won the throne. Long live King {1}!"
}

void WorldMapThroneController::ReceivePushKingdomName(const SFSObject& push) {
    const std::string king = NameIn(push, "kingName"), name = NameIn(push, "name");
    if (IsOwnKingdom(push))
        Announce("110011", king, name);  // "King {0} has renamed the kingdom: {1}"
    else
        // "King {0} has renamed {1}: {2}"
        Announce("110013", king, Format("Kingdom#{0}", push.EnsureGetInt("serverId")), name);
}

void WorldMapThroneController::ReceivePushKingdomThroneOwner(const SFSObject& push) {
    const std::string alliance = NameIn(push, "allianceName");
    if (alliance.empty())
        AnnounceOfThrone(push, "110006", NameIn(push, "name"));  // "{0} has taken the throne!"
    else
        AnnounceOfThrone(push, "110005", alliance);  // "{0} has taken the throne!"
}

void WorldMapThroneController::ReceivePushKingdomThroneOwnerCountDown(const SFSObject& push) {
    const std::string alliance = NameIn(push, "allianceName");
    const int64_t milliseconds = push.EnsureGetLong("countdown"),
                  minutes = milliseconds > 0 ? milliseconds / 60'000 : milliseconds;
    if (alliance.empty())
        AnnounceOfThrone(push, "110008", NameIn(push, "name"), minutes);  // "{0} holds the throne. In {1}..."
    else
        AnnounceOfThrone(push, "110007", alliance, minutes);  // "{0} holds the throne. In {1}..."
}

// Live servers may send this.
void WorldMapThroneController::ReceivePushKingdomThronePic(const SFSObject& push) {
    Announce("110103", NameIn(push, "kingName"));  // "King {0} has redecorated the throne"
}

void WorldMapThroneController::ReceivePushKingdomWinner(const SFSObject& push) {
    const std::string alliance = NameIn(push, "allianceName"), name = NameIn(push, "name");
    CurrentPlayerModel& me = Me();
    if (mParentSystem.DataRef().IsSelfInAlliance() && push.EnsureGetUtfString("allianceId") == me.AllianceId.Value())
        me.RelinquishEndTime = push.EnsureGetLong("relinquishEndTime");
    if (!alliance.empty())
        Announce("110096", alliance);  // "{0} has won the war for the throne!"
    else if (!name.empty())
        Announce("110097", name);  // "{0} has won the war for the throne!"
}

void WorldMapThroneController::ReceivePushSmallThroneFightComing(const SFSObject& push) {
    if (!push.ContainsKey("pid")) return;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(push.EnsureGetLong("pid"));
    // "The fight for the {1} at {0} begins soon!"
    Announce("161898", Format("{0}:{1}", place.x, place.y), Lang::GetString("sub_base"));
}
