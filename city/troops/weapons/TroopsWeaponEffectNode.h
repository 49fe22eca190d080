#pragma once
// The decoration that its troops' weapons give a city on the map.

#include "player/decorations/views/BadgeHudItems.h"

class CityTileModel;

class TroopsWeaponEffectNode : public IndividuationBadgeNodeItem {
public:
    TroopsWeaponEffectNode() { SetAsset("troopsweapon/prefab/troopsweaponeffectnode.assetbundle"); }
    void SetModel(const CityTileModel& city);

private:
    void OnBind(Binder& node) override { node("mNodeSignet", mBadgeNode); }
};
