#pragma once
// Helpers: conversion between places in the world, on the screen and in windows; names and numbers.

#include "engine/world/Camera.h"
#include "engine/world/Collider.h"

namespace TD {

constexpr int32_t NoId = INT32_MIN;  // no seat, no tower, no step

namespace NumberExtension {
std::string ToLargeNum(double value);  // 999, 1.2K, 34.5M ... 678.9AA; further digits are cut
}

namespace Tool {
std::string GetAssetName(std::string_view path);  // without folders and ending
bool IsHitUI(Vector2 screenPoint);
std::vector<RayHit> ScreenHitWorldObjs(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers = Raycast::AllLayers);
Vector2 WorldToUGUIPoint(Ptr<Node> rect, const Vector3& place, Ptr<Camera> worldCamera);
Vector2 UGUIToScreenPoint(Ptr<Node> rect, Vector2 local = {});
std::string ConvertHMSTime(int64_t seconds, bool showDay = true);  // 00:01:05, 1d 00:01:05

// ---- not used by the game yet ----
Vector2 ScreenPointToUGUI(Ptr<Node> rect, Vector2 screenPoint);
Vector3 ScreenToWorldPoint(Vector2 screenPoint, float distance, Ptr<Camera> worldCamera);
RayHit MouseHitWorldObj(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers);  // the nearest
inline Vector3 ScreenHitWorldPos(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers) {
    return MouseHitWorldObj(screenPoint, camera, layers).point;
}
bool IsParent(Ptr<Node> parent, Ptr<Node> child);  // also true for a node further up

void SetObjectVisible(Ptr<Node> object, bool visible);  // its renderers; it stays active
void SetObjectAlpha(Ptr<Node> object, float alpha);

inline bool IsEqual(float a, float b) { return std::abs(a - b) <= 0.001f; }
inline bool IsEqual(const Vector3& a, const Vector3& b) {
    return IsEqual(a.x, b.x) && IsEqual(a.y, b.y) && IsEqual(a.z, b.z);
}
inline float GetDistanceSqr(const Vector3& a, const Vector3& b) { return (a - b).SquaredLength(); }
inline bool NoGreaterThan(const Vector3& a, const Vector3& b, float dis) { return GetDistanceSqr(a, b) <= dis * dis; }
Vector3 ConvertToRelatedCoord(float yaw, float h, float v);  // (h, 0, v), turned by that many degrees
float DistanceWithBound(const Vector3& a, float boundA, const Vector3& b, float boundB);  // from edge to edge
float bezierat(float a, float b, float c, float d, float t);  // a coordinate of a cubic curve

// Days are dropped.
inline std::string sec_to_hms(int64_t seconds) { return ConvertHMSTime(seconds, /*showDay=*/false); }
std::string ConvertFloatString(float num, int32_t decimals);  // halves go to the even neighbour

// A part that isn't a number is an error in the log. splitStringToIntArray reads it as 0; the others skip
// it and everything after it.
std::vector<int32_t> splitStringToIntArray(std::string_view text, char separator);
std::vector<int32_t> ParseInts(std::string_view text, char separator);
std::vector<std::string> ParseStrings(std::string_view text, char separator);  // none in an empty text
std::vector<float> ParseFloats(std::string_view text, char separator);
Vector3 ParseVector3(std::string_view text, char separator);  // zero unless there are three
}  // namespace Tool

}  // namespace TD
