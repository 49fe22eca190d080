#include "worldmap/core/WorldMapDataController.h"

#include <cmath>

#include "app/localization/Lang.h"
#include "engine/core/Log.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "net/NetTiming.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapCommands.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/scene/BigMapLayer.h"

using CityState = CurPlayerWorldInfo::EnumPlayerWorldMapCityState;

struct WorldMapDataController::Entering {
    bool assigns;  // the city gets its place first
    RapidVector2Int position;
    Callback<> preResponse, entered, timedOut;
};

void WorldMapDataController::WorldMapDataRequestContext::Update(RapidVector2Int logicCenter) {
    LastRequestTimeStamp = TimeHelper::GetWorldTimestampInSec();
    LastRequestLogicCenter = logicCenter;
}

void WorldMapDataController::RequestEnterWorld(int32_t battleFieldId, RapidVector2Int position, Callback<> preResponse,
                                               Callback<> enterCallback, Callback<> timeoutCallback) {
    LastEnterWorldRequestTime = Clock::RealTime();
    if (ParentSystem.TargetLayer) ParentSystem.TargetLayer->IsEnterBigMap = false;
    Ptr<CurPlayerWorldInfo> info = ParentSystem.DataRef().CurrentPlayerWorldInfo();
    const Entering request{info && info->WorldMapCityState == CityState::None, position, std::move(preResponse),
                           std::move(enterCallback), std::move(timeoutCallback)};

    Ref<SFSCommand> command;
    if (request.assigns) {
        LoadingEvent::Trace("send(world.assign)");
        command = Make<WorldAssignCommand>();
    } else {
        LoadingEvent::Trace("send(world.enter)");
        Ref<WorldEnterCommand> enter = Make<WorldEnterCommand>(ParentSystem);
        enter->BattleFieldId = battleFieldId;
        enter->LogicPosition = position;
        enter->LastUpdateTimestamp = mRequestContext.LastRequestTimeStamp;
        command = enter;
    }
    command->AliveChecker = {this, [this, number = ++entering] { return entering == number; }};
    command->OnResponse = {this, [this, request](const SFSObject& reply) { OnEntered(request, reply); }};
    command->OnTimeout = {this, [this, request] {
                              LoadingEvent::Trace(request.assigns ? "OnTimeOut.worldAssign)" : "OnTimeout.worldEnter)");
                              OnEnterTimeout(request);
                          }};
    command->OnErrorResponse = {
        this, [this, request] {
            LoadingEvent::Trace(request.assigns ? "OnError.worldAssign)" : "OnError.worldEnter)");
            Ref<WorldMapNavigateController> navigation = &ParentSystem.NavigateController();
            UIManager::PlayExitTransactionAnimWithAutoClose(
                {navigation, &WorldMapNavigateController::UnblockNavigating});
            OnEnterTimeout(request);
        }};
    command->Send();
}

void WorldMapDataController::OnEntered(const Entering& request, const SFSObject& reply) {
    LoadingEvent::Trace(request.assigns ? "OnRecv.worldAssign)" : "recv.worldEnter)");
    request.preResponse();
    ProcessEnterWorldResponse(reply);
    if (request.assigns && ParentSystem.TargetLayer && request.position != RapidVector2Int())
        ParentSystem.TargetLayer->NavigateToLogicPosition(request.position.x, request.position.y);
    request.entered();
}

void WorldMapDataController::OnEnterTimeout(const Entering& request) {
    request.timedOut();
    const RapidVector2Int place = request.assigns
                                      ? RapidVector2Int{WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y}
                                      : request.position;
    if (Ref<BigMapLayer> map = ParentSystem.TargetLayer) {
        map->NavigateToLogicPosition(place.x, place.y);
        map->IsEnterBigMap = true;
    }
    if (request.assigns)
        Systems().Login()->ShowLoginErrorTips(Lang::GetString("E100085"), EnumErrorAlertStyle::QuitAndFeedBack,
                                              "World.Assign.Timeout");
    Log::Error(request.assigns ? "WorldEnter超时！！！！！！- State.None" : "WorldEnter超时！！！！！！");
}

void WorldMapDataController::ProcessEnterWorldResponse(const SFSObject& data) {
    if (NetTiming::IsStarted(EnumNetTimingType::CrossServerTotal))
        NetTiming::End(EnumNetTimingType::CrossServerTotal);
    else
        NetTiming::Clear(EnumNetTimingType::CrossServerTotal);
    LastEnterWorldResponseTime = Clock::RealTime();

    RapidVector2Int center = ParentSystem.NavigateController().EnterLogicPosition;
    if (data.ContainsKey("pointId")) {  // where his own city stands
        const int64_t locationId = data.EnsureGetLong("pointId");
        ParentSystem.DataRef().SetSelfLocationId(locationId);
        center = WorldMapSpec::LocationIdToLogicPosition(locationId);
        mRequestContext.Update(mRequestContext.Nowhere);
        ProcessLogicCenterChanged({static_cast<float>(center.x), static_cast<float>(center.y)}, false);
    } else {
        mRequestContext.Update(center);
    }
    if (Ref<BigMapLayer> map = ParentSystem.TargetLayer) {
        map->NavigateToLogicPosition(center.x, center.y);
        map->IsEnterBigMap = true;
        map->IsEnterBigMapNew.SetValue(true);
    }
}

bool WorldMapDataController::ParsePushInit(const SFSObject& data) {
    if (!data.GetSFSObject("world")) return false;
    mRequestContext.Update(mRequestContext.Nowhere);
    return true;
}

void WorldMapDataController::ProcessLogicCenterChanged(Vector2 localCenter, bool forceRefresh) {
    const RapidVector2Int center{Round32(localCenter.x), Round32(localCenter.y)};
    const RapidVector2Int last = mRequestContext.LastRequestLogicCenter, way = center - last;
    constexpr RapidVector2Int threshold = WorldMapSpec::WORLD_GET_BOUND_THETHOLD;
    if (!forceRefresh && std::abs(way.x - way.y) <= threshold.x && std::abs(way.x + way.y) <= threshold.y) return;

    Ref<WorldGetCommand> command = Make<WorldGetCommand>(ParentSystem, last);
    command->BattleFieldId = ParentSystem.NavigateController().CurrentLookAtBattleFieldId;
    command->LogicPosition = center;
    command->LastUpdateTimestamp = mRequestContext.LastRequestTimeStamp;
    auto notBusy = [this] { ParentSystem.NavigateController().WorldMapNavigatorBusyIndicatorVisible.SetValue(false); };
    command->OnResponse = {this, notBusy};
    command->OnTimeout = {this, notBusy};
    mRequestContext.Update(center);
    command->Send();
}

void WorldMapDataController::ProcessResume() {
    const Ref<BigMapLayer> map = ParentSystem.TargetLayer;
    if (!map || Systems().Scene()->SceneContext().CurrentSceneType() != SceneType::BigMap) return;
    Ref<WorldGetCommand> command = Make<WorldGetCommand>(ParentSystem, RapidVector2Int(), "resume");
    command->BattleFieldId = ParentSystem.NavigateController().CurrentLookAtBattleFieldId;
    command->LogicPosition = map->CurrentViewportCenterLogicPos;
    mRequestContext.Update(command->LogicPosition);
    command->Send();
}
