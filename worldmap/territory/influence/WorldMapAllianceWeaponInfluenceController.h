#pragma once
// What alliances' super weapons do to the tiles around them.

#include "config/types/GameEffect.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/territory/influence/InfluenceStorage.h"

class AllianceWeaponTileModel;
class BaseTileModel;

class WorldMapAllianceWeaponInfluenceController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr GameEffect SpaceDisturbance{1920};  // others can't put cities or monsters there

    void AddWeaonModel(Ptr<BaseTileModel> model);
    void OnTileModelDelete(Ptr<BaseTileModel> model);

    RefList<AllianceWeaponTileModel> GetInfluenceAllianceWeapons(int64_t locationId) const;  // in the order they came
    int32_t GetTileEffectValueToPlayerSelf(GameEffect effect, int64_t locationId) const;     // of his own alliance's
    bool IsTileInSpaceDisturbance(int64_t locationId) const;                                 // of another's
    bool IsTileContainAllianceWeaponEffect(int64_t locationId, GameEffect effect) const;     // of his own alliance's

private:
    void OnSendToBack() override;

    InfluenceStorage<StorageCell> mInfluenceStorage;
};
