/*
 * Translates a crazy robot's id into the name of its model and the bundle that holds it. Both
 * lookups go through one table, so an id is known to both or to neither, and a new robot needs
 * just one row.
 */
#include "scene/home/CrazyRobotAssetMap.h"

namespace {

// Live servers may have all of these robots. content/ has the models of 10100, 10200, 10300 and 10600.
const struct Robot {
    int32_t id;
    const char *bundle, *asset;
} robots[] = {
    {10100, "WorldMapLargeMonster/res.assetbundle", "CR_KuangReJunShiJia"},
    {10200, "FengKuangBiLei/res.assetbundle", "CR_FengKuangBiLei"},
    {10300, "TuXiZhe/res.assetbundle", "CR_TuXiZhe"},
    {10400, "WorldMapFieldMonsters/res.assetbundle", "CR_YaZi"},
    {10500, "LongShenWan/res.assetbundle", "CR_LongShenWan"},
    {10600, "JiDongMoHuang/res.assetbundle", "CR_JiDongMoHuang"},
    {10700, "FuChouZhe/res.assetbundle", "CR_FuChouZhe"},
    {10800, "WeiLaiZhanShi/res.assetbundle", "CR_WeiLaiZhanShi"},
    {10900, "Muxingwangzhe/res.assetbundle", "CR_Muxingwangzhe"},
    {11000, "ShengDanKongLong/res.assetbundle", "CR_ShengDanKongLong"},
    {11100, "RobotDog/res.assetbundle", "CR_RobotDog"},
    {11200, "NanGuaJiQiRen/res.assetbundle", "CR_NanGuaJiQiRen"},
    {11300, "ShengDanJiQiRen/res.assetbundle", "CR_ShengDanJiQiRen"},
};

// Points into the constant table, so the result stays valid and nobody frees it. Null means an
// unknown id.
const Robot* Find(int32_t id) {
    for (const Robot& each : robots)
        if (each.id == id) return &each;
    return nullptr;
}

}  // namespace

std::string CrazyRobotAssetMap::GetAssetName(int32_t id, AssetType type) {
    const Robot* robot = Find(id);
    if (!robot) return "";
    // The prefix picks the variant: 10200 gives "ui_CR_FengKuangBiLei" for UI and
    // "home_CR_FengKuangBiLei" for Home.
    return (type == AssetType::UI ? "ui_" : "home_") + std::string(robot->asset);
}

AssetBundleLocator CrazyRobotAssetMap::GetAssetBundleName(int32_t id) {
    const Robot* robot = Find(id);
    return robot ? AssetBundleLocator::CreateWithFix(robot->bundle) : AssetBundleLocator();
}
