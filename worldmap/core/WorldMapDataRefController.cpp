#include "worldmap/core/WorldMapDataRefController.h"

#include "city/buildings/BuildingSystem.h"
#include "login/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/WorldInfoDataProvider.h"

namespace {
constexpr int32_t lastLevelWithoutWorld = 3;
}

Ptr<UserSession> WorldMapDataRefController::CurrentUserSession() const {
    Ptr<SessionSystem> session = Systems().Session();
    return session.WasSet() ? &session->User() : nullptr;
}

Ptr<CurPlayerWorldInfo> WorldMapDataRefController::CurrentPlayerWorldInfo() const {
    Ptr<PlayerSystem> player = Systems().Player();
    return player.WasSet() ? &player->WorldInfoDataProvider.WorldInfo : nullptr;
}

int64_t WorldMapDataRefController::SelfLocationId() const {
    Ptr<CurPlayerWorldInfo> info = CurrentPlayerWorldInfo();
    return info ? info->SelfLocationId : 0;
}

void WorldMapDataRefController::SetSelfLocationId(int64_t locationId) {
    if (Ptr<CurPlayerWorldInfo> info = CurrentPlayerWorldInfo()) info->SelfLocationId = locationId;
}

bool WorldMapDataRefController::WorldGetSwitch() const {
    Ptr<PlayerSystem> player = Systems().Player();
    return player.WasSet() && player->DataConfig.Switch.ClientSwitches.WorldGetSwitch;
}

int32_t WorldMapDataRefController::GetMainCityLevel() const {
    return Systems().Building()->DataProvider().GetMaxLvOfBuildByType(EnumBuildingType::MAIN);
}

bool WorldMapDataRefController::IsSelfPassGoToWorldMapLimit() const {
    return GetMainCityLevel() > lastLevelWithoutWorld;
}
