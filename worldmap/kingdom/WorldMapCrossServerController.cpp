#include "worldmap/kingdom/WorldMapCrossServerController.h"

#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/SessionSystem.h"
#include "net/SFSCommand.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace {
struct WorldCrossCompleteCommand : SFSCommand {
    WorldCrossCompleteCommand() : SFSCommand("cross.loading.complete.success") {}
    void OnConstructBody(SFSObject&) override {}
};
}  // namespace

void WorldMapCrossServerController::SendCrossCompleteCommand() {
    Ptr<PlayerSystem> player = Systems().Player();
    if (!player.WasSet() || !player->DataConfig.Switch.ItemSwitch.CrossLoadingSwitch) return;
    if (Systems().Session()->User().CrossServerState != UserSession::EnumCrossServerState::CrossFight) return;
    if (!UserDefaultSecured::GetBoolForKeyWithUserId(CrossKingdom)) return;
    Make<WorldCrossCompleteCommand>()->Send([](const SFSObject&) {
        UserDefaultSecured::SetBoolForKeyWithUserId(CrossKingdom, false);
        UserDefaultSecured::Flush();
    });
}
