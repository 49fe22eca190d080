/*
 * Asks the server for the offices of the kingdom being looked at and passes the reply on, first to
 * the throne controller, then to the kingdom's resource buff and last to the caller's callback,
 * which therefore finds both up to date.
 */
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "net/Command.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapThroneController.h"

void WorldMapThroneController::RequestKindomOfficers(Callback<SFSObject> onReceived) {
    const auto onReply = [this, onReceived](const SFSObject& reply) {
        ReceiveKindomOfficers(reply);
        Systems().BuffComputation()->GetGameEffectGeneralProvider().GetKingdomManagerBuffInfo()->UpdateResBuff(reply);
        onReceived(reply);
    };
    Command command("kingdom.officers");
    // Without a positive id the request has no "serverId" and names only the point.
    if (const int32_t server = ParentSystem.NavigateController().CurrentLookAtBattleFieldId; server > 0)
        command.PutInt("serverId", server);
    command.PutInt("pointId", static_cast<int32_t>(WorldMapSpec::LogicPositionToLocationId({600, 600})));
    command.Send({this, onReply});
}
