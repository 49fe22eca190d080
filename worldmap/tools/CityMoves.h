/*
 * Declares two controllers of WorldMapSystem, one with the calls for moving a city and for cities
 * announced by a push, the other for a city that was razed. The move takes tile coordinates, while
 * the lookup of an announced city takes a 64-bit location id, so callers have to convert between
 * the two.
 */
#pragma once
// A city moves to another place, or is razed.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class PushWorldMoveModel : public Counted {};  // a city is about to arrive
enum class EnumGoToWorldType { None = 0, ArenaMoveCity = 8 };

class WorldMapMoveCityController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void MoveCityInCurrentBattleField(RapidVector2Int logicPosition, EnumGoToWorldType alMoveType) { Unbuilt(); }
    Ref<PushWorldMoveModel> IsCityTileInMoveInModels(int64_t locationId) { return Unbuilt(); }
    void RemovePushWorldMoveModel(const Ref<PushWorldMoveModel>& model) { Unbuilt(); }
    void ProcessPushWorldMove(const SFSObject& push) { Unbuilt(); }
};

class WorldMapCrashController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void CheckAndShowCrashView() { Unbuilt(); }
    void ReceivePushWorldUserCrash(const SFSObject& push) { Unbuilt(); }
};
