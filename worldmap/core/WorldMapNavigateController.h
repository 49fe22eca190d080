#pragma once
// Moves the view over the world map. The map shows one battle field at a time: the tiles of one game server. A curtain
// of clouds covers the switch to another one. If the map isn't shown at all, the scene changes, and the view starts at
// EnterLogicPosition.

#include "engine/reactive/ReactiveProperty.h"
#include "engine/time/Routine.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapNavigateController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    int32_t CurrentLookAtBattleFieldId = -1;  // the server's id; -1 while the map isn't shown
    RapidVector2Int EnterLogicPosition;       // where the view starts when the map is next entered
    ReactiveProperty<bool> WorldMapNavigatorBusyIndicatorVisible;

    // Uses the shown battle field if none is given. While the view switches to another one, further calls are ignored,
    // and their callbacks never run. `autoClick` counts only on the shown battle field, and `x, y` only while the map
    // is open, as a closed one opens at EnterLogicPosition.
    void NavigateToLogicPosition(int32_t battleFieldId, int32_t x, int32_t y, bool autoClick, Callback<> callback);
    void NavigateToLogicPosition(int32_t x, int32_t y, bool autoClick, Callback<> callback);
    // Enters the world and taps the place, also from another scene or battle field.
    void EnterAndTap(int32_t battleFieldId, RapidVector2Int place);
    // If the position is beyond the map's edge, switches to the neighbouring server there, if there is one.
    void DetectBattleFieldJump(int32_t logicX, int32_t logicY);
    bool IsNavigating() const { return mIsNavigating; }
    void BlockNavigating();
    void UnblockNavigating();
    bool IsLookAtCurrentBattleField() const;  // the one on which his city stands
    bool IsLookAtHomeBattleField() const;
    bool IsLookingElsewhere() const;  // the map is open, and shows another kingdom than the one where his city stands
    // Despite its name it takes a server's id, and tells whether there is such a battle field.
    bool CheckPosValid(int32_t serverId) const;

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

    bool mIsNavigating = false;
    Routine mTapping;
};
