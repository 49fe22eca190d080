#pragma once
// Moves the view over the world map. The map shows one battle field at a time, the tiles of one game server. To a place on
// another one the way leads through clouds; when the map isn't shown at all, through a change of scene.

#include "engine/reactive/ReactiveProperty.h"
#include "engine/time/Routine.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapNavigateController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    int32_t CurrentLookAtBattleFieldId = -1;  // the server's id; -1 while the map isn't shown
    RapidVector2Int EnterLogicPosition;       // where the next entering is aimed
    ReactiveProperty<bool> WorldMapNavigatorBusyIndicatorVisible;

    // On the battle field that is shown, where none is named. While the view is on its way to another one, nobody else
    // moves it: the callback never runs.
    void NavigateToLogicPosition(int32_t battleFieldId, int32_t x, int32_t y, bool autoClick, Callback<> callback);
    void NavigateToLogicPosition(int32_t x, int32_t y, bool autoClick, Callback<> callback);
    // Beyond the edge of the map lies the one of a neighbouring server, if there is any.
    void DetectBattleFieldJump(int32_t logicX, int32_t logicY);
    bool IsNavigating() const { return navigating; }
    void BlockNavigating();
    void UnblockNavigating();
    bool IsLookAtCurrentBattleField() const;  // the one on which his city stands
    bool IsLookAtHomeBattleField() const;
    bool CheckPosValid(int32_t serverId) const;  // there is such a battle field

protected:
    void OnSendToBack() override;

private:
    struct Journey;
    void GoToOtherBattleField(const Journey& journey);
    void EnterOtherBattleField(const Journey& journey);
    void Return(const Journey& journey);
    void Arrive(RapidVector2Int position, const Callback<>& callback);
    void EnableCamera(bool enable);
    Routine TapAfterAWhile(RapidVector2Int logic);

    bool navigating = false;
    Routine tapping;
};
