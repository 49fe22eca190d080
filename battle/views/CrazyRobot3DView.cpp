#include "battle/views/CrazyRobot3DView.h"

#include "engine/text/Parse.h"
#include "scene/home/CrazyRobotAssetMap.h"

void CrazyRobot3DView::ShowRobot(const std::string& robotId) {
    const int32_t id = ParseNumber<int32_t>(robotId).value_or(0);
    const std::string asset = CrazyRobotAssetMap::GetAssetName(id, CrazyRobotAssetMap::AssetType::UI);
    if (asset.empty()) return Clear();
    ShowModel({CrazyRobotAssetMap::GetAssetBundleName(id), asset});
}
