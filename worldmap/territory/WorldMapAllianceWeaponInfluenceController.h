/*
 * A map controller and a checker for one tile that hand their work to Unbuilt(), apart from Has,
 * which tests the flags in EffectType.
 */
#pragma once
// What alliances' super weapons do to the tiles around them.

#include "config/types/GameEffect.h"
#include "engine/core/Unbuilt.h"
#include "worldmap/core/TileModels.h"
#include "worldmap/core/WorldMapSystem.h"

// Powers of two, so one int32_t can hold several: Positive and BattleMask together are 1 + 4 = 5.
enum class EnumAllianceWeaponEffectType { None = 0, Positive = 1, Negative = 2, BattleMask = 4, Protected = 8 };

class WorldMapAllianceWeaponInfluenceController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddWeaonModel(Ptr<BaseTileModel> model) { Unbuilt(); }
    void OnTileModelDelete(Ptr<BaseTileModel> model) { Unbuilt(); }
    float GetTileEffectValueToPlayerSelf(GameEffect effect, int64_t locationId) const { return Unbuilt(); }
    bool IsTileContainAllianceWeaponEffect(const HaveOwnerTileModel& model, GameEffect effect) const {
        return Unbuilt();
    }
};

class AllianceWeaponEffectCheckHolder {
public:
    explicit AllianceWeaponEffectCheckHolder(Ref<HaveOwnerTileModel> model) {}

    void AddCheckEffect(GameEffect effect) { Unbuilt(); }
    void DoCheck() { Unbuilt(); }
    // With EffectType 5, Positive gives 5 & 1 = 1, so true, and Negative 5 & 2 = 0, so false. None
    // is 0 and gives false for any EffectType.
    bool Has(EnumAllianceWeaponEffectType flag) const { return EffectType & static_cast<int32_t>(flag); }
    int32_t EffectType = 0;
};
