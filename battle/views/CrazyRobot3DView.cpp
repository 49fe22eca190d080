/*
 * Shows the model that belongs to a robot's id, and clears the image when the id has no asset
 * name.
 */
#include "battle/views/CrazyRobot3DView.h"

#include "engine/text/Parse.h"
#include "scene/home/CrazyRobotAssetMap.h"

void CrazyRobot3DView::ShowRobot(const std::string& robotId) {
    const int32_t id = NumberOrZero(robotId);
    const std::string asset = CrazyRobotAssetMap::GetAssetName(id, CrazyRobotAssetMap::AssetType::UI);
    if (asset.empty()) return Clear();
    ShowModel({CrazyRobotAssetMap::GetAssetBundleName(id), asset});
}
