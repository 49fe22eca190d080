#pragma once
// The city's windows for towers. Each fills the screen, under the top bar.

#include <string>

#include "config/types/BuildingType.h"
#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class KelBaseSystem;
class TowerItemInfo;

struct TowerBuildingUpStarView {
    static void Open(Ptr<KelBaseSystem> owner, EnumBuildingType type, const std::string& buildingUid) { Unbuilt(); }
};

struct TowerBaseView {
    static void Open(Ptr<KelBaseSystem> owner, EnumBuildingType type, const std::string& buildingUid) { Unbuilt(); }
};

struct TowerBaseStarMainView {
    static void Open(Ptr<KelBaseSystem> owner, EnumBuildingType type, const std::string& buildingUid,
                     Ptr<TowerItemInfo> tower) {
        Unbuilt();
    }
};

struct TDShopView {
    static void Open(Ptr<KelBaseSystem> owner) { Unbuilt(); }
};
