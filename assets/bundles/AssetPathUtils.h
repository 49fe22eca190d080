#pragma once
// Bundles of models and effects that several scenes share.

#include "assets/bundles/AssetBundleLocator.h"
#include "config/types/ArmyType.h"

namespace AssetPathUtils {

// Models of the planes that have an animation on the world map. "ZhanZhengZhiShengJi" is a war helicopter, "BingLong"
// an ice dragon, "ZhuQueFeiJi" a vermilion bird, "XueQiaoQuan" a team of sled dogs.
constexpr const char* plane_shadow_air_ship_name = "HomeBuilding_9990025_1_ShadowAirship";
constexpr const char* plane_pegasus_name = "HomeBuilding_9990025_1_Pegasus";
constexpr const char* plane_ZhanZhengZhiShengJi_name = "HomeBuilding_9990025_1_ZhanZhengZhiShengJi";
constexpr const char* plane_IceDragon_name = "HomeBuilding_9990025_1_BingLong";
constexpr const char* plane_zhuque_name = "HomeBuilding_9990025_1_ZhuQueFeiJi";
constexpr const char* plane_xueqiaoquan_name = "HomeBuilding_9990025_1_XueQiaoQuan";

struct AssetName {
    AssetBundleLocator Bundle;
    std::string Name;
};
struct AttackEffects {
    AssetBundleLocator Fly, Hit;
};

AssetBundleLocator GetAirPlaneAbFullPath(const std::string& assetName);  // of a plane's model
AssetBundleLocator GetAirForceShadowPath();                              // of the players' planes
AssetBundleLocator GetAirPlaneShadowPath();                              // of a scout's helicopter
AssetBundleLocator GetBigMapCollectCarPath();  // of the trucks that bring in what was gathered
AssetBundleLocator ChangeBigMapAsset(const AssetBundleLocator& locator);  // the world map's version of it
AssetName GetHomeMatrixResInfo(ArmyType armyType);        // a troop's model in the city; empty for what is no troop
AttackEffects GetBigMapSoldierButtle(ArmyType armyType);  // its shots on the world map; likewise
AttackEffects GetBigMapPlaneButtle();
AttackEffects GetBigMapTurkleyButtle();  // of the turkeys that attack in an event

}  // namespace AssetPathUtils
