#pragma once
// The decoration that its troops' weapons give a city on the map.

#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

class CityTileModel;

class TroopsWeaponEffectNode : public UIItem {
public:
    TroopsWeaponEffectNode() { SetAsset("bigmapview/prefab/hud/troopsweaponeffectnode.assetbundle"); }

    void SetModel(const CityTileModel& city) { Unbuilt(); }
    void EndUse() { Unbuilt(); }
};
