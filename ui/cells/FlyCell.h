#pragma once
// Collected resources fly from a building, or from the middle of the screen, to where the top bar counts them. Without
// that bar nothing flies.

#include "config/types/ResourceType.h"
#include "engine/core/Callback.h"
#include "engine/math/Vector.h"

class BuildingEntity;
class Camera;
class GameUI_ResBarItem;

namespace FlyCell {

// One icon; the next ones of a row have higher numbers, and fly longer and farther aside.
void FlyResource(const BuildingEntity& building, EnumWorldResourceType type, int32_t idx);
void FlyResource(EnumWorldResourceType type, int32_t idx);  // from the middle of the screen
// From a place in the tower defence; the callback runs when it has arrived.
void TDFlyResource(Ptr<Camera> battleCamera, const Vector3& startPos, EnumWorldResourceType type, int32_t idx,
                   Callback<> call = nullptr);
// The amount rises, and below it what a bonus has added, if anything.
void FlyOutputText(const BuildingEntity& building, int64_t number, int64_t extraNumber);
void FlyOutputTextOnBar(EnumWorldResourceType type, int64_t number, int64_t extraNumber);
void Hide();  // what flies now: a page has opened over the scene

Vector3 GetEndPointWithResType(const GameUI_ResBarItem& bar, EnumWorldResourceType type);  // in the world

}  // namespace FlyCell
