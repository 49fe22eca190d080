#include "worldmap/kingdom/WorldMapCrossServerController.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/throne/ThroneActivities.h"
#include "engine/core/Slot.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

void WorldMapCrossServerController::SendCrossCompleteCommand() {
    Ptr<PlayerSystem> player = Systems().Player();
    if (!player.WasSet() || !player->DataConfig.Switch.ItemSwitch.CrossLoadingSwitch) return;
    if (Systems().Session()->User().CrossServerState != UserSession::EnumCrossServerState::CrossFight) return;
    if (!UserDefaultSecured::GetBoolForKeyWithUserId(CrossKingdom)) return;
    Command("cross.loading.complete.success").Send([](const SFSObject&) {
        UserDefaultSecured::SetBoolForKeyWithUserId(CrossKingdom, false);
        UserDefaultSecured::Flush();
    });
}

bool& WorldMapCrossServerController::IsJustNowCrossedServer() {
    static Slot<bool> hasCrossed;
    return *hasCrossed;
}

bool WorldMapCrossServerController::IsCrossServerActivityOpen(EnumActivityEventType type) const {
    using enum EnumActivityEventType;
    if (type == kEventTypeColosseoSub || type == KEventTypeFourKing)
        return Systems().Activity() && Systems().Activity()->DataProvider().IsActivityStateOpen(type);
    const auto raid = GetActivity<Throne::ActivityCrossKillThrone>();
    return type == kEventTypeMoreKill && raid && raid->IsOpen();
}
