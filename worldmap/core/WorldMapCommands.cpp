/*
 * Fills the bodies of the requests for tiles: what they all send, then what only "world.get" for a
 * whole view adds.
 */
#include "worldmap/core/WorldMapCommands.h"

#include <algorithm>

#include "login/session/SessionSystem.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"

void WorldGetTileDataCommand::OnConstructBody(SFSObject& body) {
    WorldMapDataRefController& data = mOwnerSystem.DataRef();
    Ptr<UserSession> session = data.CurrentUserSession();
    // Without a chosen field it is the server he is on. A -1 from either source means his home:
    // with no field and CurrentServerId -1, SelfServerId is sent.
    int32_t serverId = BattleFieldId.value_or(session->CurrentServerId);
    if (serverId == -1) serverId = session->SelfServerId;
    body.PutInt("planet", WorldMapSpec::GetPlantId());
    body.PutInt("x", std::clamp(LogicPosition.x, 0, WorldMapSpec::Tile_COUNT_X));
    body.PutInt("y", std::clamp(LogicPosition.y, 0, WorldMapSpec::Tile_COUNT_Y));
    body.PutInt("timeStamp", LastUpdateTimestamp);
    body.PutInt("type", static_cast<int32_t>(DataRequireType));
    body.PutBool("new_format", data.WorldGetSwitch());
    if (IsGuide) body.PutInt("guide", 1);
    if (!MatchingId.empty()) body.PutUtfString("extendMarchUuid", MatchingId);
    body.PutInt("serverId", serverId);
}

void WorldGetCommand::OnConstructBody(SFSObject& body) {
    WorldGetTileDataCommand::OnConstructBody(body);
    // A default position means that there was no earlier query. ProcessResume passes one, so "lp"
    // is left out.
    if (mLastQueryPosition != RapidVector2Int())
        body.PutLong("lp", WorldMapSpec::LogicPositionToLocationId(mLastQueryPosition));
    if (!mReason.empty()) body.PutUtfString("reason", mReason);
}
