#pragma once
// The wall's defence. The server stores it; between two updates, the client computes how much the fire has burnt.

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/reactive/Subject.h"

class BuildOperationCityDefenseHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    Subject<> OnCityDefenseInfoChanged;  // after a repair, or when the fire was put out

    int32_t GetCurrentDefenseValue() const;
    int32_t GetTotalDefenseValue() const;  // 0 without a wall
    int32_t FireTimeStamp() const;         // when the fire ends, in world seconds
    int32_t BurnPerMinute() const;         // as shown to the player
    int32_t RepairCooldown() const;        // seconds; below 0 when it has ended

    void ShowCityDefenseView();
    void SendCityDefenseIncreaseCmd();
    void SendCityDefenseExtinguishCmd();
};
