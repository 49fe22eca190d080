#pragma once
// Finds the current scene's cameras, light and scenery by name, and has small helpers for scenes. Missing objects are
// skipped. Only tests use SceneHelper and TileHelper.

#include "engine/world/Camera.h"

namespace SceneHelper {

void SetMainCameraEnable(bool enable);
void SetMiniMapCameraEnable(bool enable);
void SetMainLightEnable(bool enable);
void SetSceneStaticItemsEnable(bool enable);
void SetWindowEnable(bool enable);
// Pixels of the main camera, whichever is given; z stays the world's.
Vector3 ConvertWorldToScreen(Ptr<Camera> camera, const Vector3& worldpos);

}  // namespace SceneHelper

namespace TileHelper {

// Places near the origin, each a step from the last one.
std::vector<Vector2> CreateTileAroundOffsetEnumrator(int32_t min, int32_t max);

}  // namespace TileHelper

namespace RenderTextureHelper {

// What the camera sees from now on; the caller destroys it.
Ref<RenderTexture> GenerateCameraRenderTexture(Ptr<Camera> camera, int32_t width, int32_t height);
// What the camera sees now.
Ref<Texture> GenerateCameraTexture2D(Ptr<Camera> camera, int32_t width, int32_t height);

}  // namespace RenderTextureHelper
