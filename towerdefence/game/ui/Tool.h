#pragma once
// Between world, screen and windows; names and numbers.

#include "engine/world/Camera.h"
#include "engine/world/Collider.h"

namespace TD {

constexpr int32_t NoId = INT32_MIN;  // no seat, no tower, no step

namespace Tool {
std::string GetAssetName(std::string_view path);  // without folders and ending
bool IsHitUI(Vector2 screenPoint);
std::vector<RayHit> ScreenHitWorldObjs(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers = Raycast::AllLayers);
Vector2 WorldToUGUIPoint(Ptr<Node> rect, const Vector3& place, Ptr<Camera> worldCamera);
std::string ConvertHMSTime(int32_t seconds);  // 00:01:05, 1d 00:01:05
}  // namespace Tool

namespace NumberExtension {
std::string ToLargeNum(double value);  // 999, 1.2K, 34.5M ... 678.9AA; further digits are cut
}

}  // namespace TD
