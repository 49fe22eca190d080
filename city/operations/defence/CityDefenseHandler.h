#pragma once
// The wall's defence. The server keeps its value; between its words the client counts what the fire takes.

#include "city/operations/BuildOperationBaseHandler.h"
#include "engine/reactive/Subject.h"

class BuildOperationCityDefenseHandler : public BuildOperationBaseHandler {
public:
    using BuildOperationBaseHandler::BuildOperationBaseHandler;

    Subject<> OnCityDefenseInfoChanged;  // by a repair, or because the fire was put out

    int32_t GetCurrentDefenseValue() const;
    int32_t GetTotalDefenseValue() const;  // 0 without a wall
    int32_t FireTimeStamp() const;         // when the fire ends, in world seconds
    int32_t BurnPerMinute() const;         // as the player is told
    int32_t RepairCooldown() const;        // seconds; below 0 once it is over

    void ShowCityDefenseView();
    void SendCityDefenseIncreaseCmd();
    void SendCityDefenseExtinguishCmd();
};
