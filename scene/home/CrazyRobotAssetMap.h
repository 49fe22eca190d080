#pragma once
// The models of the crazy robots, by the ids that CrazyRobot::GetRobot takes.

#include "assets/bundles/AssetBundleLocator.h"

namespace CrazyRobotAssetMap {

enum class AssetType { Home = 0, UI = 1 };  // in the city, in its window

// Both are empty for an unknown robot.
std::string GetAssetName(int32_t id, AssetType type);
AssetBundleLocator GetAssetBundleName(int32_t id);

}  // namespace CrazyRobotAssetMap
