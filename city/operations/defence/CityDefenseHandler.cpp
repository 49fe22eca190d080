/*
 * Works out the wall's current defence from the stored value and the start and end of the fire,
 * and sends the commands for repairing the wall and putting the fire out. Reading the defence
 * writes nothing back, so asking again doesn't burn more. The replies to both commands update the
 * shared world info first and then raise OnCityDefenseInfoChanged, so listeners that ask again get
 * the new state.
 */
#include "city/operations/defence/CityDefenseHandler.h"

#include "alliance/core/AllianceSystem.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingPara.h"
#include "city/buildings/control/BuildingCommands.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/operations/defence/CityDefenseView.h"
#include "engine/math/Round.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// Returned by reference: the reply handlers below write through it into the player's own record.
CurPlayerWorldInfo& Wall() { return Systems().Player()->WorldInfoDataProvider.WorldInfo; }

// K3 on plain ground, K1 on any other.
float BurnPerHour() {
    const WorldFire2Model& fire = Tuning().WorldFire2;
    return float(Wall().GridType != 0 ? fire.K1 : fire.K3);
}

bool IsOnHostileGround() {
    const Ptr<AllianceSystem> alliance = Systems().Alliance();
    return alliance->TerritoryDataProvider.IsActiviedNegativeEffect();
}

}  // namespace

int32_t BuildOperationCityDefenseHandler::GetCurrentDefenseValue() const {
    const int32_t start = Wall().CityStartFireStamp, end = Wall().CityFireStamp, now = Panels::Now();
    const int32_t stored = Wall().CityDefValue.Value();
    // Without a running fire, the stored value is used as it stands, but not below 0.
    if (start < 1 || start >= end || now >= end) return std::max(stored, 0);
    float rate = BurnPerHour();
    if (IsOnHostileGround())
        rate *= 1 + Panels::Effects().SumAllEffect(AttributeType::CityDefenseFireSpeed).FloatValue();
    // With 1000 stored and a rate of 360 per hour, 100 seconds burn 10 points, plus the first one:
    // 989 are left.
    return std::max(stored - Truncate32(rate * float(now - start) / 3600 + 1), 0);  // the first point is lost at once
}

int32_t BuildOperationCityDefenseHandler::GetTotalDefenseValue() const {
    // The wall with the highest level gives the base value, to which the effects are then applied.
    const Ptr<BuildingModel> wall = City().getMaxLvBuildByType(EnumBuildingType::WALL);
    return wall ? Panels::Effects().GetAttributeValue(AttributeType::CityDefenseMaxValue,
                                                      int32_t(wall->Para(BuildingPara::WallDefence)))
                : 0;
}

int32_t BuildOperationCityDefenseHandler::FireTimeStamp() const { return Wall().CityFireStamp; }

int32_t BuildOperationCityDefenseHandler::BurnPerMinute() const {
    const float rate = BurnPerHour() / 60;
    // Cut down to a whole number at the very end, so the effect still works on the fraction. On
    // ground that isn't hostile, 90 per hour is 1.5 per minute and returns 1.
    return Truncate32(
        IsOnHostileGround() ? Panels::Effects().GetAttributeValue(AttributeType::CityDefenseFireSpeed, rate) : rate);
}

int32_t BuildOperationCityDefenseHandler::RepairCooldown() const {
    // The interval is in minutes, the times in seconds. After a repair at 1000 with an interval of
    // 30, asking at 2500 gives 300.
    return Wall().LastCityDefTime + Tuning().CityDefInterval * 60 - Panels::Now();
}

void BuildOperationCityDefenseHandler::ShowCityDefenseView() { UIManager::CreateActionBarView<CityDefenseView>(); }

void BuildOperationCityDefenseHandler::SendCityDefenseIncreaseCmd() {
    auto onRepaired = [this](const SFSObject& reply) {
        // The new value counts from now. With the old start, the time before the repair would be
        // subtracted from it as well.
        if (reply.ContainsKey("cityDefValue")) Wall().CityStartFireStamp = Panels::Now();
        Wall().UpdateFrom(reply);
        OnCityDefenseInfoChanged.OnNext();
    };
    CityDefenseIncreaseCmd().Waiting().Send({&OptSystem, onRepaired});
}

void BuildOperationCityDefenseHandler::SendCityDefenseExtinguishCmd() {
    auto onPutOut = [this](const SFSObject& reply) {
        Me().UpdateRemainGold(reply);
        reply.Take("cityDef", Wall().CityDefValue);  // elsewhere it is "cityDefValue"
        Wall().UpdateFrom(reply);                    // live servers may send the time of the last repair, too
        // Equal stamps mean no fire to GetCurrentDefenseValue. They are set after UpdateFrom, so
        // nothing in the reply can replace them.
        Wall().CityFireStamp = Wall().CityStartFireStamp = Panels::Now();
        Systems().WorldMap()->DataController().SendGetPlayerCurrentPosDataCommond();  // it burns on the map, too
        OnCityDefenseInfoChanged.OnNext();
    };
    CityDefenseExtinguishCmd().Waiting().Send({&OptSystem, onPutOut});
}
