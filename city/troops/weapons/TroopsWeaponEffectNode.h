#pragma once
// The decoration of a city on the map that shows its troops' weapons.

#include "player/decorations/views/BadgeHudItems.h"

class CityTileModel;

class TroopsWeaponEffectNode : public IndividuationBadgeNodeItem {
public:
    TroopsWeaponEffectNode() { SetAsset("troopsweapon/prefab/troopsweaponeffectnode.assetbundle"); }
    void SetModel(const CityTileModel& city);

private:
    void OnBind(Binder& node) override { node("mNodeSignet", mBadge); }
};
