/*
 * Enters the world, asks for tiles as the view moves, and hands each block of a reply to the
 * controller in charge of it. Entering sends one command, whose reply or failure ends by opening
 * the map. From then on ProcessLogicCenterChanged compares the view's centre with mRequestContext
 * and requests tiles once it has moved far enough. The context holds the time and centre of the
 * last request; setting it to Nowhere makes the next comparison ask again. Replies to tile
 * requests count only while he still looks at the battle field they were sent for.
 */
#include "worldmap/core/WorldMapDataController.h"

#include <cmath>

#include "app/localization/Lang.h"
#include "config/combat/MonsterTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Log.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "worldmap/arena/WorldMapAllianceArenaController.h"
#include "worldmap/core/WorldMapCommands.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/tiles/WorldMapTileController.h"

using CityState = CurPlayerWorldInfo::EnumPlayerWorldMapCityState;

// Callbacks of the command keep a copy of it, since the reply comes long after RequestEnterWorld
// has returned.
struct WorldMapDataController::EnterRequest {
    bool needsPlace;  // his city has no place in the world yet, and gets one first
    RapidVector2Int position;
    Callback<> preResponse, entered, failed;
};

// The time goes out with later requests as "timeStamp", and the centre is what the next move of
// the view is measured from.
void WorldMapDataController::WorldMapDataRequestContext::Update(RapidVector2Int logicCenter) {
    LastRequestTimeStamp = TimeHelper::GetWorldTimestampInSec();
    LastRequestLogicCenter = logicCenter;
}

// ---- entering ----

void WorldMapDataController::RequestEnterWorld(int32_t battleFieldId, RapidVector2Int position, Callback<> preResponse,
                                               Callback<> enterCallback, Callback<> timeoutCallback) {
    LastEnterWorldRequestTime = Clock::RealTime();
    // Marks the map as waiting. It becomes true again when the entering has succeeded or failed,
    // and onState below reads it to tell whether anybody has dealt with the reply.
    if (mParentSystem.TargetLayer) mParentSystem.TargetLayer->IsEnterBigMap = false;
    Ptr<CurPlayerWorldInfo> info = mParentSystem.DataRef().CurrentPlayerWorldInfo();
    const EnterRequest request{info && info->WorldMapCityState == CityState::None, position, std::move(preResponse),
                               std::move(enterCallback), std::move(timeoutCallback)};

    const Ref<SFSCommand> command = MakeEnterCommand(request, battleFieldId);
    // Each entering makes the ones before it stale. If number 4 is under way when 5 is sent, the
    // checker of 4 compares 4 with 5, and the old command no longer counts as alive.
    ++mLastEnterNumber;
    command->AliveChecker = {this, [this, number = mLastEnterNumber] { return number == mLastEnterNumber; }};
    command->OnResponse = {this, [this, request](const SFSObject& reply) { OnEntered(request, reply); }};
    const auto onTimeout = [this, request] {
        LoadingEvent::Trace(request.needsPlace ? "OnTimeOut.worldAssign)" : "OnTimeout.worldEnter)");
        OnEnterFailed(request);
    };
    const auto onError = [this, request] {
        LoadingEvent::Trace(request.needsPlace ? "OnError.worldAssign)" : "OnError.worldEnter)");
        OnEnterFailed(request);
    };
    // A refusal without a reason runs neither: only the state tells that the map waits in vain.
    const auto onState = [this, onError, number = mLastEnterNumber](EnumCommandState state) {
        const Ptr<BigMapLayer> map = mParentSystem.TargetLayer;
        // This counts on the reply's own handler having run before the state is told. That handler
        // leaves IsEnterBigMap true, so a reply already dealt with doesn't fail here a second
        // time.
        if (state == EnumCommandState::Response && number == mLastEnterNumber && map && !map->IsEnterBigMap) onError();
    };
    command->OnTimeout = {this, onTimeout};
    command->OnErrorResponse = {this, onError};
    command->CommandStateListener = {this, onState};
    command->Send();
}

Ref<SFSCommand> WorldMapDataController::MakeEnterCommand(const EnterRequest& request, int32_t battleFieldId) {
    if (request.needsPlace) {
        LoadingEvent::Trace("send(world.assign)");
        return Make<WorldAssignCommand>();
    }
    LoadingEvent::Trace("send(world.enter)");
    const Ref<WorldEnterCommand> enter = Make<WorldEnterCommand>(mParentSystem);
    enter->BattleFieldId = battleFieldId;
    enter->LogicPosition = request.position;
    enter->LastUpdateTimestamp = mRequestContext.LastRequestTimeStamp;
    return enter;
}

void WorldMapDataController::OnEntered(const EnterRequest& request, const SFSObject& reply) {
    LoadingEvent::Trace(request.needsPlace ? "OnRecv.worldAssign)" : "recv.worldEnter)");
    // Runs for every reply, even one that then turns out to be damaged, so both preResponse and
    // failed can be called for one request.
    request.preResponse();
    // A damaged reply counts as none: else he would stay behind the clouds.
    if (!Guard("entering the world", [&] { ProcessEnterWorldResponse(reply); })) return OnEnterFailed(request);
    // "world.assign" carries no position, and the reply has just moved the view to his new city.
    // If he wanted to see another place, the view goes there now; a default position means that he
    // named none.
    if (request.needsPlace && mParentSystem.TargetLayer && request.position != RapidVector2Int())
        mParentSystem.TargetLayer->NavigateToLogicPosition(request.position.x, request.position.y);
    request.entered();
}

void WorldMapDataController::OnEnterFailed(const EnterRequest& request) {
    Log::Error(request.needsPlace ? "WorldEnter timed out - State.None" : "WorldEnter timed out");
    const int32_t failedNumber = mLastEnterNumber;
    // The callback may start another entering, which raises mLastEnterNumber. In that case the
    // rest must not touch the map, as it now waits for the newer request.
    request.failed();
    if (mLastEnterNumber != failedNumber) return;  // he is on his way back, behind the clouds
    // Without a place in the world he has no city to look at, so the view goes to the relic at the
    // centre.
    const RapidVector2Int place = request.needsPlace
                                      ? RapidVector2Int{WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y}
                                      : request.position;
    if (Ref<BigMapLayer> map = mParentSystem.TargetLayer) {
        map->NavigateToLogicPosition(place.x, place.y);
        mRequestContext.Update(mRequestContext.Nowhere);  // asks for what he sees there, even where he was last
        // Opens the map although nothing came, and keeps onState from running the failure again.
        map->IsEnterBigMap = true;
    }
    // "The server can't be reached. Please try again."
    if (request.needsPlace)
        Systems().Login()->ShowLoginErrorTips(Lang::GetString("E100085"), EnumErrorAlertStyle::QuitAndFeedBack,
                                              "World.Assign.Timeout");
}

void WorldMapDataController::ProcessEnterWorldResponse(const SFSObject& data) {
    if (NetTiming::IsStarted(EnumNetTimingType::CrossServerTotal))
        NetTiming::End(EnumNetTimingType::CrossServerTotal);
    else
        NetTiming::Clear(EnumNetTimingType::CrossServerTotal);  // no crossing: forget how long the last one took
    // The result is ignored: a reply without "world" still lets him in, and the tiles come with
    // later requests.
    ParseWorldBlocks(data);
    LastEnterWorldResponseTime = Clock::RealTime();

    // Used unless the reply names the place of his city.
    RapidVector2Int center = mParentSystem.NavigateController().EnterLogicPosition;
    if (data.ContainsKey("pointId")) {  // where his own city stands; the tiles there are still to be requested
        const int64_t locationId = data.EnsureGetLong("pointId");
        mParentSystem.DataRef().SetSelfLocationId(locationId);
        center = WorldMapSpec::LocationIdToLogicPosition(locationId);
        mRequestContext.Update(mRequestContext.Nowhere);
        // Nowhere has just become the last centre, so this counts as a long move and sends the
        // request without being forced. It also puts the real centre into the context.
        ProcessLogicCenterChanged({static_cast<float>(center.x), static_cast<float>(center.y)}, /*forceRefresh=*/false);
    } else {
        // The reply already held the tiles around this place, so none are requested until the view
        // moves on.
        mRequestContext.Update(center);
    }
    if (Ref<BigMapLayer> map = mParentSystem.TargetLayer) {
        map->NavigateToLogicPosition(center.x, center.y);
        map->IsEnterBigMap = true;
        map->IsEnterBigMapNew.SetValue(true);
    }
}

// The data in both the login and the reply to entering.
bool WorldMapDataController::ParseWorldBlocks(const SFSObject& data) {
    mParentSystem.ThroneController().ParsePushInit(data);
    mParentSystem.AllianceArenaController().ParsePushInit(data);
    mParentSystem.CrossServerController().ParsePushInit(data);
    mParentSystem.SinglePVPCloudController().ParsePushInit(data);
    mParentSystem.DataRef().SyncFriendData(data);
    const SFSObject world = data.GetSFSObject("world");
    // The blocks above have been taken by now. False says only that there was nothing about tiles,
    // marches and enemies.
    if (!world) return false;
    mParentSystem.TileController().ParseTileData(world);
    ParseMarches(world);
    mParentSystem.EnemyController().ParsePushInit(world);
    return true;
}

void WorldMapDataController::ParseMarches(const SFSObject& data) {
    // Each march is guarded by itself, so a damaged one is skipped and those after it are still
    // read.
    for (const SFSObject& march : data.GetSFSArray("m").Objects())
        Guard("a march",
              [&] { mParentSystem.MarchController().ProcessWorldMarchPush(EnumMarchDataSource::PushInit, march); });
}

bool WorldMapDataController::ParsePushInit(const SFSObject& data) {
    // Pushes about marches that ended while the line was lost never came. Without any march "m" may be missing.
    if (const SFSObject world = data.GetSFSObject("world"))
        mParentSystem.MarchController().DropAllBut(world.GetSFSArray("m"));
    if (!ParseWorldBlocks(data)) return false;
    // The login's tiles needn't be those he will look at, so the first centre he sees is asked
    // for.
    mRequestContext.Update(mRequestContext.Nowhere);
    return true;
}

// ---- what is seen ----

void WorldMapDataController::OnWorldGetResponse(const SFSObject& data) {
    // Here tiles and marches lie at the top level, not under "world". Marches that the reply
    // doesn't name are kept, because it speaks only of the part of the map that was asked for.
    mParentSystem.TileController().ParseTileData(data);
    mParentSystem.DataRef().SyncFriendData(data);
    ParseMarches(data);
}

// Ignores replies that come after he has switched to another battle field or left the map: they belong to the old one.
void WorldMapDataController::RequestTiles(const Ref<WorldGetTileDataCommand>& command, Callback<> onAnswered) {
    // The field is fixed at sending. The reply compares it with the one he looks at by then.
    const int32_t field = mParentSystem.NavigateController().CurrentLookAtBattleFieldId;
    command->BattleFieldId = field;
    command->OnResponse = {this, [this, field, onAnswered](const SFSObject& reply) {
                               if (field == mParentSystem.NavigateController().CurrentLookAtBattleFieldId)
                                   OnWorldGetResponse(reply);
                               // Runs even if the reply was ignored, so that whoever waits for it
                               // can go on. Callers with nothing to do pass nullptr.
                               onAnswered();
                           }};
    command->Send();
}

bool WorldMapDataController::IsMapShown() const {
    return mParentSystem.TargetLayer && Scenes().CurrentSceneType() == SceneType::BigMap;
}

void WorldMapDataController::ProcessLogicCenterChanged(Vector2 localCenter, bool forceRefresh) {
    const RapidVector2Int center{Round32(localCenter.x), Round32(localCenter.y)};
    // Both are copies taken before the context is updated below, so the later test for a jump
    // still measures from the old centre.
    const RapidVector2Int lastCenter = mRequestContext.LastRequestLogicCenter, moved = center - lastCenter;
    const auto hasMovedBeyond = [moved](int32_t thresholds) {
        constexpr RapidVector2Int threshold = WorldMapSpec::WORLD_GET_BOUND_THETHOLD;
        // The tiles' axes run diagonally over the screen. A move by (5, 5) gives 0 across and 10
        // along it; a move by (5, -5) gives 10 across and 0 along. Each direction has its own
        // threshold.
        const int32_t acrossScreen = std::abs(moved.x - moved.y), alongScreen = std::abs(moved.x + moved.y);
        return acrossScreen > thresholds * threshold.x || alongScreen > thresholds * threshold.y;
    };
    // A move of exactly the threshold isn't enough yet.
    if (!forceRefresh && !hasMovedBeyond(1)) return;

    // The server gets the last centre, too, also if there was none yet (Nowhere).
    Ref<WorldGetCommand> command = Make<WorldGetCommand>(mParentSystem, lastCenter);
    command->LogicPosition = center;
    command->LastUpdateTimestamp = mRequestContext.LastRequestTimeStamp;
    // RequestTiles sets OnResponse itself, and a failed request must hide the indicator as well,
    // so this listens to the state.
    command->CommandStateListener = {
        this, [this](EnumCommandState state) {
            if (state >= EnumCommandState::Response)  // it has ended, in whatever way
                mParentSystem.NavigateController().WorldMapNavigatorBusyIndicatorVisible.SetValue(false);
        }};
    // Updated at sending, not at the reply. Otherwise each small move during the wait would ask
    // for the same tiles again.
    mRequestContext.Update(center);
    // After a jump the map has nothing but bare ground yet, so he sees that it loads.
    constexpr int32_t thresholdsOfAJump = 4;
    if (hasMovedBeyond(thresholdsOfAJump))
        mParentSystem.NavigateController().WorldMapNavigatorBusyIndicatorVisible.SetValue(true);
    RequestTiles(command, nullptr);
}

void WorldMapDataController::ProcessResume() {
    if (!IsMapShown()) return;
    // Without the place and the time of the last request, the server sends everything again.
    Ref<WorldGetCommand> command = Make<WorldGetCommand>(mParentSystem, RapidVector2Int(), "resume");
    command->LogicPosition = mParentSystem.TargetLayer->CurrentViewportCenterLogicPos;
    // Moves of the view after this are measured from here, so the next one doesn't repeat the
    // request at once.
    mRequestContext.Update(command->LogicPosition);
    RequestTiles(command, nullptr);
}

void WorldMapDataController::EnterAgain() {
    if (!IsMapShown()) return;
    const int32_t field = mParentSystem.NavigateController().CurrentLookAtBattleFieldId;
    // Sent without RequestEnterWorld, so the map isn't marked as waiting, no clouds or callbacks
    // are involved, and an entering under way keeps its number.
    const Ref<WorldEnterCommand> enter = Make<WorldEnterCommand>(mParentSystem);
    enter->BattleFieldId = field;
    enter->LogicPosition = mParentSystem.TargetLayer->CurrentViewportCenterLogicPos;
    enter->OnResponse = {this, [this, field](const SFSObject& reply) {  // the view stays where it is
                             if (field == mParentSystem.NavigateController().CurrentLookAtBattleFieldId)
                                 ParseWorldBlocks(reply);
                         }};
    enter->OnErrorResponse = [](const std::string&) {};  // he has pressed nothing
    enter->Send();
    // Doesn't wait for the reply above: it asks for all tiles around the view by itself.
    ProcessResume();
}

void WorldMapDataController::SendGetSingleTileDataCommand(RapidVector2Int position, Callback<> onReceiveCommand) {
    // If the map isn't shown, or he looks at another battle field than his current one, nothing is
    // sent and onReceiveCommand never runs. Callers must not wait for it.
    if (!IsMapShown() || !mParentSystem.NavigateController().IsLookAtCurrentBattleField()) return;
    Ref<WorldGetSingleTileCommand> command = Make<WorldGetSingleTileCommand>(mParentSystem);
    command->LogicPosition = position;
    // The context isn't updated afterwards, since one fresh tile says nothing about the rest of
    // the view.
    command->LastUpdateTimestamp = mRequestContext.LastRequestTimeStamp;
    RequestTiles(command, std::move(onReceiveCommand));
}

void WorldMapDataController::SendGetPlayerCurrentPosDataCommond() {
    SendGetSingleTileDataCommand(mParentSystem.GetHomePosition());
}

// The reply goes to the caller as it is; nothing of it is kept here.
void WorldMapDataController::RequestMarkers(Callback<SFSObject> onReply) {
    Command("world.al.leader.pt").Send(std::move(onReply));
}

// ---- rallies and hunts ----

void WorldMapDataController::RequestAllianceWars() {
    // A push requests it, too, so a refusal isn't shown.
    Command("alliance.team.ls")
        .Loading()
        .OnError([](const std::string&) {})
        .Send({this, &WorldMapDataController::ReceiveAllianceWarsResponse});
}

void WorldMapDataController::ReceiveAllianceWarsResponse(const SFSObject& data) {
    // A reply without "list" leaves the known teams as they are, while an empty list is still
    // passed on.
    if (data.ContainsKey("list"))
        mParentSystem.MassMarchController().ProcessAllianceWarTeams(data.GetSFSArray("list"),
                                                                    data.GetSFSArray("f_list"));
}

int32_t WorldMapDataController::GetMonsterCrusadeAppend(int32_t monsterID) const {
    const auto row = Field_Monster_FancyConfig::GetDataById(monsterID);
    // An unknown monster counts like one that nothing raises.
    if (!row) return 1;
    const auto raisedBy = [](AttributeType type) { return Systems().BuffComputation()->GetAttributeValue(type, 1); };
    // The values count up from 1 and must match the Type column of the table: Elite is 2, Festive
    // is 7. A new rank put in between would shift all those after it.
    enum Rank { Common = 1, Elite, Veteran, Champion, Warlord, Legend, Festive };
    switch (row->Type) {
        case Common: return raisedBy(AttributeType::CRUSADE_APPEND1);
        case Elite:
        // Festive monsters share the attribute of the elite ones: Types 2 and 7 both read
        // CRUSADE_APPEND2.
        case Festive: return raisedBy(AttributeType::CRUSADE_APPEND2);
        case Veteran: return raisedBy(AttributeType::CRUSADE_APPEND3);
        case Champion: return raisedBy(AttributeType::CRUSADE_APPEND4);
        default: return 1;  // warlords and legends, whatever he has
    }
}
